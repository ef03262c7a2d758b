#pragma once

#include <gmock/gmock.h>

#include "games/test_lobby.h"
#include "match/connection/test_hub.h"
#include "match/gameplay/gameplay.h"
#include "match/matchmaking/table_exit.h"
#include "match/open_popups.h"
#include "rules/messages.h"
#include "statechart/fsm_domain.h"

namespace games {

// Notes which views stand open, and what with.
class OpenViews final : public foundation::IUiSystem {
 public:
  using View = foundation::UiViewDefinition;
  using Layer = foundation::UiCanvasLayerDefinition;
  using Views = foundation::UiViewList;

  void Open(const View& view, const Layer& layer, foundation::AnyUiData data) override;
  base::Routine OpenAsync(const View& view, const Layer& layer, foundation::AnyUiData data) override;
  void Close(const View& view, const Layer&) override { open.erase(view.UiViewName); }
  void CloseAllByLayer(const Layer& layer) override;

  base::Routine PreloadAsync(const View&, const Layer&) override { return {}; }
  base::Routine OpenMultipleAsync(Views, const Layer&) override { return {}; }
  void Preload(const View&, const Layer&) override {}
  void OpenMultipleCloseAllOthers(const Views&, const Layer&, const std::vector<foundation::AnyUiData>&) override {}
  void CloseAllByLayerExcept(const Layer&, const Views&) override {}
  void CloseAllExceptLayers(const foundation::UiLayerList&) override {}
  void CloseAll() override {}
  void Unload(const View&, const Layer&) override {}
  void UnloadAllByLayer(const Layer&) override {}
  void UnloadAll() override {}
  bool IsAnyOpen(const foundation::UiLayerList&) const override { return !open.empty(); }
  void SetLayerVisibility(const Layer&, bool) override {}
  bool BackButtonPressed() override { return false; }

  bool Has(const std::string& view) const { return open.contains(view); }
  template <class Data>
  Data& DataOf(const std::string& view) const {
    return *open.at(view).second.As<Data>();
  }

  std::map<std::string, std::pair<const Layer*, foundation::AnyUiData>> open;
};

// The match of a game without pictures, whose steps come from the test.
class GameplayTest : public LobbyTest {
 protected:
  using LobbyTest::LobbyTest;
  ~GameplayTest() override;

  void SetUp() override;

  // What the game binds for each match.
  virtual void InstallGame(base::Container& container) = 0;
  // The model is there; the chart comes next.
  virtual void OnMatchStarted() {}

  void StartMatch();
  void StopMatch();

  foundation::IMessageBus& Bus() { return scene.GetBus(); }
  void Apply(rules::CoreGameStep step) { match::GameStateChangedEvent(domain).Trigger(std::move(step)); }

  // The decisions that the service has heard of, as their numbers.
  std::vector<std::vector<int>> SentActions() const;

  // Also the real ones, for tests that look at them.
  bool showsViews = false;
  OpenViews views;
  match::NotedHub hub;
  std::unique_ptr<base::Container> match;
  statechart::FsmDomain domain;
  std::shared_ptr<statechart::IFsm> chart;
  std::shared_ptr<match::MatchModel> matchModel;
};

}  // namespace games
