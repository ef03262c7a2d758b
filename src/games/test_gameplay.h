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

// Notes which views are open, and with which data.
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

// Runs a match of a game without its views. The steps come from the test.
class GameplayTest : public LobbyTest {
 protected:
  using LobbyTest::LobbyTest;
  ~GameplayTest() override;

  void SetUp() override;

  // What the game binds for each match.
  virtual void InstallGame(base::Container& container) = 0;
  // Called when the model exists, before the chart starts.
  virtual void OnMatchStarted() {}

  void StartMatch();
  void StopMatch();

  foundation::IMessageBus& Bus() { return scene.GetBus(); }
  void Apply(rules::CoreGameStep step) { match::GameStateChangedEvent(domain).Trigger(std::move(step)); }

  // The decisions that were sent to the service, as their numbers.
  std::vector<std::vector<int>> SentActions() const;

  // Opens the real views instead, for tests that look at them.
  bool showsViews = false;
  OpenViews views;
  match::NotedHub hub;
  std::unique_ptr<base::Container> match;
  statechart::FsmDomain domain;
  std::shared_ptr<statechart::IFsm> chart;
  std::shared_ptr<match::MatchModel> matchModel;
};

}  // namespace games
