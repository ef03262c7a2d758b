#pragma once

#include <fmt/ranges.h>

#include "games/maumau/logic/install.h"
#include "games/maumau/logic/maumau_gameplay_state_chart.h"
#include "games/maumau/maumau_game.h"
#include "games/test_gameplay.h"
#include "rules/maumau/round.h"
#include "rules/recorded_match.h"

namespace maumau {

// All cards as the messages move them, without any views. A card with an unknown face is -1.
class PaperTable final : public base::Owner {
 public:
  using Location = SimMauMauCardLocation;

  explicit PaperTable(foundation::IMessageBus& bus) {
    using Messages = MauMauCoreGameMessages;
    bus.Subscribe<Messages::RoundStarted>(*this, [this](const auto&) {
      places.clear();
      places[Location::Draw].assign(NumCardsFullDeck, -1);
      sign = MauMauGameAction::NoAction;
    });
    bus.Subscribe<Messages::VisualizationMoveCard>(
        *this, [this](const auto& move) { Move(move.Source, move.Target, move.CardId); });
    bus.Subscribe<Messages::DealPlaceDiscardCard>(
        *this, [this](const auto& deal) { Move(Location::Draw, Location::Discard, deal.CardId); });
    bus.Subscribe<Messages::Reshuffle>(*this, [this](const auto& reshuffle) {
      for (const int card : std::exchange(places[Location::Discard], {}))
        places[card == reshuffle.TopDiscardCardId ? Location::Discard : Location::Draw].push_back(
            card == reshuffle.TopDiscardCardId ? card : -1);
    });
    bus.Subscribe<Messages::NumberOfCardsOnPlayerHandChanged>(
        *this, [this](const auto& message) { hands = message.NumOfCardsOnPlayerHands; });
    bus.Subscribe<Messages::UpdateTableGameActionIndicator>(*this,
                                                            [this](const auto& message) { sign = message.GameAction; });
    bus.Subscribe<Messages::ResetTableGameActionIndicator>(*this,
                                                           [this](const auto&) { sign = MauMauGameAction::NoAction; });
    bus.Subscribe<Messages::TurnDirectionChanged>(
        *this, [this](const auto& message) { isReverse = message.IsReverseTurnDirection; });
    bus.Subscribe<Messages::RoundOver>(*this, [this](const auto&) { isReverse = false; });
  }

  std::size_t Count() const {
    std::size_t count = 0;
    for (const auto& [location, cards] : places) count += cards.size();
    return count;
  }
  // Each place with its cards in order of their numbers, and the signs beside them.
  std::string ToText() const {
    std::string text =
        fmt::format("hands {}, sign {}, reverse {}\n", fmt::join(hands, " "), base::NameOf(sign), isReverse);
    for (auto [location, cards] : places) {
      std::sort(cards.begin(), cards.end());
      text += fmt::format("{}: {}\n", base::NameOf(location), fmt::join(cards, " "));
    }
    return text;
  }

  std::map<Location, std::vector<int>> places;
  std::vector<int> hands;
  MauMauGameAction sign = MauMauGameAction::NoAction;
  bool isReverse = false;

 private:
  void Move(Location source, Location target, int card) {
    auto& cards = places[source];
    auto found = std::find(cards.begin(), cards.end(), card);
    if (found == cards.end()) found = std::find(cards.begin(), cards.end(), -1);
    if (found == cards.end()) return;
    cards.erase(found);
    places[target].push_back(card);
  }
};

// A match of Mau Mau without pictures, whose steps come from a recording.
class MauMauMatchTest : public games::GameplayTest {
 protected:
  MauMauMatchTest() : GameplayTest({shared::GameId::MauMau, "maumau", AddMauMauWidgets, InstallMauMau}) {}

  void InstallGame(base::Container& container) override { InstallMauMauMatch(container); }
  void OnMatchStarted() override {
    model = match->Get<MauMauCoreGameModel>().shared_from_this();
    table = std::make_unique<PaperTable>(Bus());
    nextStep = 0;
  }

  void Read(const std::string& recording) {
    recorded = rules::ReadRecordedMatch("src/games/maumau/recordings/" + recording + ".match");
    matchModel->Match = recorded.Match;
  }
  const MauMauClientDataModel& Data() const { return *model->Data; }
  const rules::CoreGameStep& Step() const { return recorded.Steps.at(nextStep); }

  // Applies the next recorded step as if the service had made it `age` seconds ago.
  void ApplyNext(double age = 0) {
    rules::CoreGameStep step = recorded.Steps.at(nextStep++);
    const base::TimePoint now = backend.serverClock.UtcServer();
    const base::Duration shift = now - base::FromSeconds(age) - step.TimeStamp;
    step.TimeStamp += shift;
    for (auto* times : {&step.LastAppliedTimeStamps, &step.TimeoutTimeStamps, &step.NextTimeStamps})
      for (auto& time : *times) time += shift;
    Apply(std::move(step));
  }
  // Applies steps until the condition is true, as when a player catches up with the match.
  void PlayUntil(const std::function<bool()>& condition) {
    do ApplyNext(60);
    while (!condition());
  }

  rules::RecordedMatch recorded;
  std::size_t nextStep = 0;
  std::shared_ptr<MauMauCoreGameModel> model;
  std::unique_ptr<PaperTable> table;
};

}  // namespace maumau
