#pragma once

#include <fmt/ranges.h>
#include <gmock/gmock.h>
#include <map>
#include <string>
#include <vector>

#include "games/skat/logic/install.h"
#include "games/skat/logic/skat_gameplay_state_chart.h"
#include "games/test_gameplay.h"
#include "rules/recorded_match.h"

namespace skat {

// The 32 cards as the messages move them, without any views. A card with an unknown face is -1.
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
    // After instant steps in Ramsch, cards that were passed on lie at the seat that had them last.
    for (const Location seat : {Location::LocalPlayerSkat, Location::RemotePlayer1Skat, Location::RemotePlayer2Skat})
      if (source == Location::Skat && places[source].empty() && !places[seat].empty()) source = seat;
    auto& cards = places[source];
    auto found = std::find(cards.begin(), cards.end(), card);
    if (found == cards.end()) found = std::find(cards.begin(), cards.end(), NoCard);
    // Cards that the player has passed on have faces here, though the message names none.
    if (found == cards.end() && !IsHand(source)) found = cards.begin();
    if (found == cards.end()) return false;
    cards.erase(found);
    return true;
  }
  static bool IsHand(Location place) { return place >= Location::Forehand && place <= Location::Rearhand; }

  Location trickTarget = Location::Unknown;
};

// A match of Skat without pictures, whose steps come from the test.
class SkatMatchTest : public games::GameplayTest {
 protected:
  void InstallGame(base::Container& container) override { InstallSkatMatch(container); }
  void OnMatchStarted() override {
    model = match->Get<SkatCoreGameModel>().shared_from_this();
    table = std::make_unique<PaperTable>(Bus());
  }

  SkatLocalModel& Local() { return *model->Local; }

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
    start.ScoreInfo.GameScores = start.ScoreInfo.Points = {0, 0, 0};
    Tell(start, RoundStartStartedMessageValue{});
    hub.told.clear();
  }

  std::shared_ptr<SkatCoreGameModel> model;
  std::unique_ptr<PaperTable> table;
  int nextStep = 0;
  bool isInstant = false;
};

}  // namespace skat
