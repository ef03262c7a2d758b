// Plays a match of Mau Mau between machine players and prints it, always the same for the same seed:
//   maumau_match [german32|german52|crazyeights] [SEATS] [SEED] [ROUNDS] [FIXED_DEAL]
// Every seat also follows the match as a client does, only from the changes to its model. The program fails when a seat
// sees something that differs from the real match.

#include <cstdio>
#include <fmt/format.h>

#include "base/error.h"
#include "rules/maumau/automatic_player.h"
#include "rules/maumau/helper.h"
#include "rules/maumau/model_text.h"
#include "rules/maumau/seat_view.h"

namespace {

using maumau::SimMauMauPhase;

const std::vector<std::string> Names{"Ann", "Bob", "Cem", "Dana"};

const std::string& NameOf(int player) {
  return Names.at(static_cast<std::size_t>(player));
}

std::string CardText(int card) {
  static const std::vector<std::string> ranks{"2", "3", "4", "5", "6", "7", "8", "9", "10", "J", "Q", "K", "A"};
  static const std::vector<std::string> suits{"♦", "♥", "♠", "♣"};
  return suits.at(static_cast<std::size_t>(card / 13)) + ranks.at(static_cast<std::size_t>(card % 13));
}

std::string CardTexts(const std::vector<int>& cards) {
  std::string text;
  for (const int card : cards) text += (text.empty() ? "" : " ") + CardText(card);
  return text;
}

void TellHands(const maumau::SimMauMauState& state) {
  const auto& round = state.GetCurrentRound();
  fmt::print("\nRound {}, {} deals and opens with {}\n", round.RoundIndex + 1, NameOf(round.DealingPlayerIndex),
             CardText(round.TopDiscardCard));
  for (int player = 0; player < round.NumberOfPlayers; ++player) {
    std::vector<int> hand;
    round.CardsAtPlayer(player, hand);
    fmt::print("  {:<5} {}\n", NameOf(player), CardTexts(hand));
  }
}

void TellScores(const maumau::SimMauMauState& state) {
  const auto scores = state.GameScores();
  for (std::size_t player = 0; player < scores.Places.size(); ++player)
    fmt::print("  {:<5} {:>5} points, {:>5} in all, place {}\n", Names[player],
               state.GetCurrentRound().RoundScores()[player], scores.TotalGameScores[player],
               scores.Places[player] + 1);
}

void TellDecision(const maumau::SimMauMauState& state, int player, int action) {
  const int left = state.GetCurrentRound().NumberOfCardsAtPlayer(player);
  if (maumau::SimMauMauHelper::IsCardAction(action)) {
    fmt::print("{:<5} plays {}, {} left\n", NameOf(player), CardText(action), left);
  } else if (!maumau::SimMauMauHelper::IsDrawCardAction(action)) {
    fmt::print("{:<5} {}\n", NameOf(player), maumau::SimMauMauHelper::ActionToString(action));
  }
}

// What the game shows between two decisions.
void TellPhase(const maumau::SimMauMauState& state) {
  const auto& round = state.GetCurrentRound();
  switch (state.CurrentPhase()) {
    case SimMauMauPhase::DealOver:
      return TellHands(state);
    case SimMauMauPhase::SkipNextPlayer:
      return fmt::print("      {} is skipped\n", NameOf(round.SkippedPlayerIndex));
    case SimMauMauPhase::ReverseDirection:
      return fmt::print("      the direction changes\n");
    case SimMauMauPhase::DrawCards:
      return fmt::print("{:<5} draws {} ({})\n", NameOf(round.CardsToDrawPlayerIndex), CardTexts(round.DrawnCards),
                        base::NameOf(round.DrawCardReason));
    case SimMauMauPhase::Reshuffle:
      return fmt::print("      the discard pile is shuffled\n");
    case SimMauMauPhase::RoundOver:
    case SimMauMauPhase::GameOver:
      return TellScores(state);
    default:
      return;
  }
}

// The model of one seat as text: the host's copy, and the client's, which has to stay equal.
struct Seat {
  maumau::ModelText host;
  maumau::ModelText client;

  std::size_t Follow(const maumau::MauMauClientDataModel& view) {
    const maumau::ModelChange change = host.Write(view);
    if (client.Read(change) != view) throw base::Error("A client sees another match than the engine");
    return change.Patch.size();
  }
};

void Play(const std::string& ruleSet, int seats, int seed, int rounds, const std::string& fixedDeal) {
  const maumau::SimMauMauGame game(rounds, seats, "maumau-" + ruleSet, maumau::MauMauFakeCardSetFactory(fixedDeal));
  maumau::SimMauMauState state(game, seed);
  rules::CoreGameRandom decisions(seed);
  std::vector<Seat> clients(static_cast<std::size_t>(seats));
  const std::vector<std::string> playerOrder(Names.begin(), Names.begin() + seats);
  std::size_t bytes = 0;

  while (!state.IsTerminal()) {
    const rules::SimPlayer player = state.CurrentPlayer();
    PlayStep(state, decisions);
    if (player.Value >= 0) TellDecision(state, player.Value, state.History().back().Actions.front().Value);
    if (state.CurrentPhase() != state.LastPhase()) TellPhase(state);
    for (int seat = 0; seat < seats; ++seat)
      bytes += clients[static_cast<std::size_t>(seat)].Follow(ViewOfSeat(state, seat, playerOrder, 15'000));
  }
  fmt::print("\n{} steps; every seat followed them by {} bytes a step\n", state.MoveNumber(),
             bytes / clients.size() / static_cast<std::size_t>(state.MoveNumber()));
}

}  // namespace

int main(int count, char** arguments) {
  const auto argument = [&](int index, const char* otherwise) {
    return std::string{index < count ? arguments[index] : otherwise};
  };
  try {
    Play(argument(1, "german32"), std::stoi(argument(2, "3")), std::stoi(argument(3, "1")), std::stoi(argument(4, "1")),
         argument(5, ""));
  } catch (const std::invalid_argument&) {
    fmt::print(stderr, "Usage: maumau_match [RULE SET] [SEATS] [SEED] [ROUNDS] [FIXED DEAL]\n");
    return 2;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
  return 0;
}
