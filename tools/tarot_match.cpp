// Plays a match of Tarot between machine players and prints it, always the same for the same seed:
//   tarot_match [--seats 4] [--rounds 1] [--seed 1] [--record FILE]
// FILE gets the steps that Anna's app would receive; cardmatch --steps FILE prints them.
#include <cstdio>

#include "hosted_match.h"
#include "service/hub/tarot_host.h"

namespace {

using tarot::SimTarotPhase;
using tools::NameOf;

std::string ToText(tarot::TarotCards cards) {
  std::sort(cards.begin(), cards.end(), [](const auto& left, const auto& right) { return left.Id > right.Id; });
  std::string text;
  for (const auto& card : cards) text += (text.empty() ? "" : " ") + tarot::ToString(card, false);
  return text;
}

std::string NamesOf(const std::vector<int>& seats) {
  std::string text;
  for (const int seat : seats) text += (text.empty() ? "" : " and ") + NameOf(seat);
  return text;
}

// Prints the course of the match with all cards open. Tell() is called after each move.
class Spectator {
 public:
  explicit Spectator(const tarot::SimTarotState& watchedState) : state(watchedState) {}

  void Tell() const {
    const tarot::TarotRound& round = state.Round();
    switch (state.LastPhase()) {
      case SimTarotPhase::Deal:
        return TellDeal();
      case SimTarotPhase::Bidding:
        return fmt::print("  {:<5} {}\n", NameOf(Mover()), base::NameOf(round.LatestBid()));
      case SimTarotPhase::CallKing:
        return fmt::print("  {:<5} calls {}\n", NameOf(Mover()), tarot::ToString(*round.Team().CalledCard, false));
      case SimTarotPhase::Dog:
        return fmt::print("  {:<5} finds {}, lays aside {}\n", NameOf(Mover()), ToText(round.ShownDog()),
                          ToText(round.Dog()));
      case SimTarotPhase::TrickOver:
        return TellTrick();
      case SimTarotPhase::RoundOver:
        return TellResult();
      default:
        return;
    }
  }

 private:
  int Mover() const { return state.History().back().Player.Value; }

  void TellDeal() const {
    fmt::print("\nRound {}\n", state.CurrentRoundIndex() + 1);
    for (int seat = 0; seat < state.Round().SeatCount(); ++seat)
      fmt::print("  {:<5} {}\n", NameOf(seat), ToText(state.Round().Hand(seat)));
    fmt::print("  {:<5} {}\n\n", "Dog", ToText(state.Round().Dog()));
  }

  void TellTrick() const {
    const tarot::TarotTrickData& trick = state.Round().Trick();
    fmt::print("  ");
    for (std::size_t index = 0; index < trick.Cards.size(); ++index)
      fmt::print("{:>5} ", tarot::ToString(trick.Cards[index], false));
    fmt::print("  {} takes {}\n", NameOf(trick.WinnerPlayerIndex), trick.TrickScore);
  }

  void TellResult() const {
    const auto result = state.Round().Result();
    if (result.AttackerPlayerIndices.empty()) {
      fmt::print("\n  Nobody wanted to play.\n");
    } else {
      fmt::print("\n  {} {} with {} points of {}.\n", NamesOf(result.AttackerPlayerIndices),
                 result.IsAttackerWinner ? "won" : "lost", result.PointsInAttackerTricks, result.PointsNeededToWin);
    }
    const auto& scores = state.Results()[static_cast<std::size_t>(state.CurrentRoundIndex())];
    for (std::size_t seat = 0; seat < scores.RoundScores.size(); ++seat)
      fmt::print("  {:<5} {:>5}, {:>5} in all, place {}\n", NameOf(static_cast<int>(seat)), scores.RoundScores[seat],
                 scores.FinalScores[seat], scores.FinalPlacement[seat] + 1);
  }

  const tarot::SimTarotState& state;
};

void Play(const tools::Options& options) {
  service::SteppedTable table({.Ruleset = tarot::TarotRuleSet::Classic,
                               .NumberOfRounds = std::stoi(options.at("--rounds")),
                               .NumberOfPlayers = std::stoi(options.at("--seats")),
                               .RandomSeed = std::stoi(options.at("--seed"))});
  service::TarotHost host(table);
  tools::StepReader steps(table, options.at("--record"));
  const Spectator spectator(host.Match());
  table.onPublished = [&] {
    while (steps.Next()) spectator.Tell();
  };
  host.Start();
  while (!host.Match().IsTerminal()) table.Pass(std::chrono::milliseconds{100});
}

}  // namespace

int main(int count, char** arguments) {
  try {
    Play(
        tools::ReadOptions(count, arguments, {{"--seats", "4"}, {"--rounds", "1"}, {"--seed", "1"}, {"--record", ""}}));
    return 0;
  } catch (const std::invalid_argument&) {
    fmt::print(stderr, "tarot_match [--seats 4] [--rounds 1] [--seed 1] [--record FILE]\n");
    return 2;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
