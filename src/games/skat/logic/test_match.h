#pragma once

#include <gmock/gmock.h>
#include <map>
#include <string>
#include <vector>

#include "games/skat/logic/install.h"
#include "games/skat/logic/skat_gameplay_state_chart.h"
#include "games/test_lobby.h"
#include "match/connection/test_hub.h"
#include "rules/recorded_match.h"
#include "statechart/fsm_domain.h"

namespace skat {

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

// The 32 cards as the messages move them, without any picture. A card whose face nobody here knows is -1.
class PaperTable final : public base::Owner {
 public:
  using Location = SimSkatCardLocation;

  explicit PaperTable(foundation::IMessageBus& bus) {
    using Messages = SkatCoreGameMessages;
    bus.Subscribe<Messages::RoundStarted>(*this, [this](const auto&) {
      places.clear();
      places[Location::Deck].assign(NumCards, NoCard);
    });
    bus.Subscribe<Messages::VisualizationMoveCard>(*this, [this](const auto& move) {
      if (move.Target == Location::Trick && places[Location::Trick].size() == NumCardsInTrick) ClearTrick();
      if (Take(move.Source, move.CardId)) places[move.Target].push_back(move.CardId);
    });
    bus.Subscribe<Messages::SetClearTrickLocation>(*this, [this](const auto& clear) { trickTarget = clear.Target; });
    bus.Subscribe<Messages::RoundEarlyExit>(*this, [this](const auto&) {
      places.clear();
      places[Location::Deck].assign(NumCards, NoCard);
    });
  }

  void ClearTrick() {
    for (const int card : std::exchange(places[Location::Trick], {})) places[trickTarget].push_back(card);
  }
  std::size_t Count() const {
    std::size_t count = 0;
    for (const auto& [location, cards] : places) count += cards.size();
    return count;
  }
  // Each place with its cards in order of their numbers.
  std::string ToText() const {
    std::string text;
    for (auto [location, cards] : places) {
      if (cards.empty()) continue;
      std::sort(cards.begin(), cards.end());
      text += fmt::format("{}: {}\n", base::NameOf(location), fmt::join(cards, " "));
    }
    return text;
  }

  std::map<Location, std::vector<int>> places;

 private:
  bool Take(Location source, int card) {
    // Who catches up with a Ramsch round finds the cards that were passed on at the seat that had them last.
    for (const Location seat : {Location::LocalPlayerSkat, Location::RemotePlayer1Skat, Location::RemotePlayer2Skat})
      if (source == Location::Skat && places[source].empty() && !places[seat].empty()) source = seat;
    auto& cards = places[source];
    auto found = std::find(cards.begin(), cards.end(), card);
    if (found == cards.end()) found = std::find(cards.begin(), cards.end(), NoCard);
    // What he has passed on himself has a face.
    if (found == cards.end() && !IsHand(source)) found = cards.begin();
    if (found == cards.end()) return false;
    cards.erase(found);
    return true;
  }
  static bool IsHand(Location place) { return place >= Location::Forehand && place <= Location::Rearhand; }

  Location trickTarget = Location::Unknown;
};

class BrightScreen final : public interfaces::IFadeTransitionService {
 public:
  void StartTransition() override {}
  base::Task<> StartTransitionAsync() override { return base::Task<>::Done(); }
  void StopTransition() override {}
  int GetTransitionLengthInMs() const override { return 0; }
  void Reset() override {}
};

// A match of Skat without pictures, whose steps come from the test.
class SkatMatchTest : public games::LobbyTest {
 protected:
  void SetUp() override {
    Start({}, {});
    StartMatch();
  }
  ~SkatMatchTest() override { StopMatch(); }

  void StartMatch() {
    match = std::make_unique<base::Container>(&scene.container);
    match->Instance<OpenViews, foundation::IUiSystem>(views);
    match->Single<BrightScreen, interfaces::IFadeTransitionService>();
    match->Single<platform::LocalHaptics, platform::IHaptics>();
    match->Single<match::MatchModel>();
    match->Single<match::TableExit>();
    InstallSkatMatch(*match);
    match->Start();
    matchModel = match->Get<match::MatchModel>().shared_from_this();
    matchModel->HubConnection = &hub;
    model = match->Get<SkatCoreGameModel>().shared_from_this();
    table = std::make_unique<PaperTable>(Bus());
    chart = domain.CreateFsm(
        [this](const statechart::FsmCreateArgs& args) { match->Get<SkatGameplayStateChart>().SetupStateChart(args); },
        &Get<statechart::IFsmCoroutineRunner>());
    chart->Start();
  }
  void StopMatch() {
    if (chart) chart->Stop();
    match->Stop();
  }

  foundation::IMessageBus& Bus() { return scene.GetBus(); }
  SkatLocalModel& Local() { return *model->Local; }

  void Apply(rules::CoreGameStep step) { match::GameStateChangedEvent(domain).Trigger(std::move(step)); }
  // A step with these messages, told to seat 0.
  template <class... Values>
  void Tell(Values... values) {
    rules::CoreGameStep step{.Index = nextStep++, .TargetPlayerIndex = 0, .MoveInstant = isInstant};
    step.WasRequestedByHuman = true;
    (step.Messages.push_back(
         SkatGameServerMessageUtils::GetSerializedMessage(SkatGameServerMessageUtils::MakeMessage(values))),
     ...);
    Apply(std::move(step));
  }

  // Seat 0 has its turn, with ten seconds to go.
  ActionTimeoutMessageValue Turn(SimSkatPhase phase, const std::vector<int>& legal) {
    ActionTimeoutMessageValue turn;
    turn.LastAppliedTimeStamp = backend.serverClock.UtcServer();
    turn.NextTimeStamp = turn.LastAppliedTimeStamp + std::chrono::seconds{10};
    turn.TimeoutTimeStamp = turn.NextTimeStamp;
    turn.CurrentPlayerIndices = {0};
    turn.Phase = phase;
    for (const int action : legal) turn.LegalActionsClientPrediction[std::to_string(action)] = {};
    return turn;
  }
  // Three players are at the table, and seat 0 is the first to speak.
  void StartRound() {
    GameStartActionMessageValue start;
    start.PlayerOrder = {"anna", "ben", "carla"};
    start.NumberOfRounds = start.NumberOfPlayers = NumPlayers;
    Tell(start, RoundStartStartedMessageValue{});
    hub.told.clear();
  }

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

  OpenViews views;
  match::NotedHub hub;
  std::unique_ptr<base::Container> match;
  statechart::FsmDomain domain;
  std::shared_ptr<statechart::IFsm> chart;
  std::shared_ptr<match::MatchModel> matchModel;
  std::shared_ptr<SkatCoreGameModel> model;
  std::unique_ptr<PaperTable> table;
  int nextStep = 0;
  bool isInstant = false;
};

}  // namespace skat
