#include "games/test_gameplay.h"

namespace games {
namespace {

class BrightScreen final : public interfaces::IFadeTransitionService {
 public:
  void StartTransition() override {}
  base::Task<> StartTransitionAsync() override { return base::Task<>::Done(); }
  void StopTransition() override {}
  int GetTransitionLengthInMs() const override { return 0; }
  void Reset() override {}
};

}  // namespace

void OpenViews::Open(const View& view, const Layer& layer, foundation::AnyUiData data) {
  open[view.UiViewName] = {&layer, std::move(data)};
}

base::Routine OpenViews::OpenAsync(const View& view, const Layer& layer, foundation::AnyUiData data) {
  Open(view, layer, std::move(data));
  return {};
}

void OpenViews::CloseAllByLayer(const Layer& layer) {
  std::erase_if(open, [&layer](const auto& entry) { return entry.second.first == &layer; });
}

GameplayTest::~GameplayTest() {
  StopMatch();
}

void GameplayTest::SetUp() {
  Start({}, {});
  StartMatch();
}

void GameplayTest::StartMatch() {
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
      [this](const statechart::FsmCreateArgs& args) { match->Get<match::IGameplayStateChart>().SetupStateChart(args); },
      &Get<statechart::IFsmCoroutineRunner>());
  chart->Start();
}

void GameplayTest::StopMatch() {
  if (chart) chart->Stop();
  if (match) match->Stop();
}

std::vector<std::vector<int>> GameplayTest::SentActions() const {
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

}  // namespace games
