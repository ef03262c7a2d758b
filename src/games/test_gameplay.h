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

  void Open(const View& view, const Layer& layer, foundation::AnyUiData data) override {
    open[view.UiViewName] = {&layer, std::move(data)};
  }
  base::Routine OpenAsync(const View& view, const Layer& layer, foundation::AnyUiData data) override {
    Open(view, layer, std::move(data));
    return {};
  }
  void Close(const View& view, const Layer&) override { open.erase(view.UiViewName); }
  void CloseAllByLayer(const Layer& layer) override {
    std::erase_if(open, [&layer](const auto& entry) { return entry.second.first == &layer; });
  }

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
  void SetLayerVisibility(const Layer&, bool) override {}
  bool BackButtonPressed() override { return false; }

  bool Has(const std::string& view) const { return open.contains(view); }
  template <class Data>
  Data& DataOf(const std::string& view) const {
    return *open.at(view).second.As<Data>();
  }

  std::map<std::string, std::pair<const Layer*, foundation::AnyUiData>> open;
};

class BrightScreen final : public interfaces::IFadeTransitionService {
 public:
  void StartTransition() override {}
  base::Task<> StartTransitionAsync() override { return base::Task<>::Done(); }
  void StopTransition() override {}
  int GetTransitionLengthInMs() const override { return 0; }
  void Reset() override {}
};

// The match of a game without pictures, whose steps come from the test.
class GameplayTest : public LobbyTest {
 protected:
  using LobbyTest::LobbyTest;
  ~GameplayTest() override { StopMatch(); }

  void SetUp() override {
    Start({}, {});
    StartMatch();
  }

  // What the game binds for each match.
  virtual void InstallGame(base::Container& container) = 0;
  // The model is there; the chart comes next.
  virtual void OnMatchStarted() {}

  void StartMatch() {
    match = std::make_unique<base::Container>(&scene.container);
    if (!showsViews) match->Instance<OpenViews, foundation::IUiSystem>(views);
    match->Single<BrightScreen, interfaces::IFadeTransitionService>();
    match->Single<match::MatchModel>();
    match->Single<match::TableExit>();
    InstallGame(*match);
    match->Single<match::OpenPopups>();
    match->Start();
    matchModel = match->Get<match::MatchModel>().shared_from_this();
    matchModel->HubConnection = &hub;
    OnMatchStarted();
    chart = domain.CreateFsm(
        [this](const statechart::FsmCreateArgs& args) {
          match->Get<match::IGameplayStateChart>().SetupStateChart(args);
        },
        &Get<statechart::IFsmCoroutineRunner>());
    chart->Start();
  }
  void StopMatch() {
    if (chart) chart->Stop();
    if (match) match->Stop();
  }

  foundation::IMessageBus& Bus() { return scene.GetBus(); }
  void Apply(rules::CoreGameStep step) { match::GameStateChangedEvent(domain).Trigger(std::move(step)); }

  // The decisions that the service has heard of, as their numbers.
  std::vector<std::vector<int>> SentActions() const {
    const std::string method = "ApplyPlayerMessage ";
    std::vector<std::vector<int>> sent;
    for (const std::string& told : hub.told) {
      if (!told.starts_with(method)) continue;
      const auto message = base::FromJson<rules::CoreGamePlayerMessage>(told.substr(method.size()));
      if (!message.Actions) continue;
      auto& actions = sent.emplace_back();
      for (const auto& bytes : *message.Actions) actions.push_back(rules::DecodeAction(bytes).Value);
    }
    return sent;
  }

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
