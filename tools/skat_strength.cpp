// Compares the machine player of Skat with a beginner on the same deals, and times the decisions of the machine:
//   skat_strength [skat-turnier|skat-kneipe] [DEALS] [SEED]
// Where one player differs from the other two, each deal is played three times: once with him in each seat.
#include <ctime>
#include <fmt/format.h>
#include <functional>
#include <map>

#include "rules/skat/automatic_player.h"
#include "rules/skat/phases.h"
#include "skat_beginner.h"

namespace {

using skat::SimSkatPhase;

// Decides for the seat whose turn it is.
using Mind = std::function<rules::SimAction(const skat::SimSkatState&, rules::SimPlayer)>;

Mind Thinker(int deals) {
  return
      [deals](const auto& state, rules::SimPlayer seat) { return skat::AutomaticPlayer{state, seat, deals}.Choose(); };
}
const Mind Beginner = [](const auto& state, rules::SimPlayer seat) {
  return tools::SkatBeginner{state, seat}.Choose();
};

// The opponents in practice matches. They should be as easy as CarelessBeginner(), who plays every fourth card at
// random.
Mind Practice() {
  const auto random = std::make_shared<rules::CoreGameRandom>(1);
  return [random](const auto& state, rules::SimPlayer seat) { return skat::ChooseInPractice(state, seat, *random); };
}
Mind CarelessBeginner() {
  const auto random = std::make_shared<rules::CoreGameRandom>(1);
  return [random](const auto& state, rules::SimPlayer seat) {
    if (state.CurrentPhase() != SimSkatPhase::Play || random->Next(4) > 0) return Beginner(state, seat);
    const auto cards = skat::SimSkatPhasePlay::LegalCardActions(state.GetCurrentRound());
    return cards[static_cast<std::size_t>(random->Next(static_cast<int>(cards.size())))];
  };
}

// The processor time that decisions of one kind have taken.
struct Cost {
  double seconds = 0;
  int decisions = 0;
};
using Costs = std::map<std::string, Cost>;

const char* KindOf(const skat::SimSkatState& state) {
  switch (state.CurrentPhase()) {
    case SimSkatPhase::Bidding:
      return "a bid";
    case SimSkatPhase::AnnouncingHandGame:
    case SimSkatPhase::AnnouncingDiscardSkat:
    case SimSkatPhase::AnnouncingGameType:
      return "skat and game";
    case SimSkatPhase::Play:
      return state.GetCurrentRound().NumCardsPlayed == 0 ? "the first card" : "a card";
    default:
      return "the rest";
  }
}

double ProcessorTime() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

Mind Timed(Mind mind, Costs& costs) {
  return [mind = std::move(mind), &costs](const auto& state, rules::SimPlayer seat) {
    const double start = ProcessorTime();
    const auto action = mind(state, seat);
    Cost& cost = costs[KindOf(state)];
    cost.seconds += ProcessorTime() - start;
    ++cost.decisions;
    return action;
  };
}

struct Tally {
  int rounds = 0;
  int passed = 0;
  int games = 0;
  int won = 0;
  int score = 0;
  int doubled = 0;
  int doubledWon = 0;
  void Add(const skat::SimSkatRound& round) {
    ++rounds;
    if (round.SoloPlayer == rules::SimPlayer::Invalid || round.IsRamschGame()) {
      ++passed;
      return;
    }
    ++games;
    won += round.SoloPlayerWonRound ? 1 : 0;
    score += round.Score();
    if (round.AnnouncedContraRe < skat::SimSkatAnnounceContraReAction::Contra) return;
    ++doubled;
    doubledWon += round.SoloPlayerWonRound ? 1 : 0;
  }
};

double Percent(int part, int whole) {
  return whole == 0 ? 0 : 100.0 * part / whole;
}

using Minds = std::array<Mind, skat::NumPlayers>;

void Step(skat::SimSkatState& state, rules::CoreGameRandom& random, const Minds& minds) {
  if (state.IsPlayerNode()) {
    const auto seat = state.CurrentPlayer();
    return state.ApplyAction(skat::At(minds, seat)(state, seat));
  }
  if (!state.IsSimultaneousNode()) return skat::PlayStep(state, random);
  std::vector<rules::SimAction> actions(skat::NumPlayers, rules::SimAction::NotParticipatedAction);
  for (const int seat : state.GetCurrentRound().SimultaneousPlayerIndices)
    skat::At(actions, {seat}) = skat::At(minds, {seat})(state, {seat});
  state.ApplyActions(actions);
}

struct Match {
  std::string ruleset;
  int deals;
  int firstSeed;

  // `counts` decides by the solo player whether a round counts.
  Tally Play(const Minds& minds, const std::function<bool(rules::SimPlayer)>& counts) const {
    Tally tally;
    const skat::SimSkatGame game{1, skat::NumPlayers, ruleset};
    for (int index = 0; index < deals; ++index) {
      skat::SimSkatState state{game};
      rules::CoreGameRandom random{firstSeed + index};
      while (!state.IsTerminal()) Step(state, random, minds);
      if (counts(state.GetCurrentRound().SoloPlayer)) tally.Add(state.GetCurrentRound());
    }
    return tally;
  }

  // One against two others, in each seat.
  Tally PlaySwapped(const Mind& one, const Mind& others) const {
    Tally tally;
    for (int seat = 0; seat < skat::NumPlayers; ++seat) {
      Minds minds{others, others, others};
      skat::At(minds, {seat}) = one;
      const Tally played = Play(minds, [seat](rules::SimPlayer solo) { return solo.Value == seat; });
      tally.games += played.games;
      tally.won += played.won;
      tally.score += played.score;
    }
    return tally;
  }
};

void TellSolo(const std::string& who, const Tally& tally) {
  fmt::print("{:<52} wins {:>5.1f} % of {:>5} games, {:>+6.1f} points a game\n", who, Percent(tally.won, tally.games),
             tally.games, tally.games == 0 ? 0.0 : static_cast<double>(tally.score) / tally.games);
}

void Measure(const Match& match) {
  const auto everybody = [](rules::SimPlayer) { return true; };
  Costs costs;
  const Mind best = Timed(Thinker(skat::AutomaticPlayer::MostDeals), costs);
  TellSolo("The best alone against beginners", match.PlaySwapped(best, Beginner));
  TellSolo("A beginner alone against the best", match.PlaySwapped(Beginner, best));
  TellSolo("A beginner alone against beginners", match.PlaySwapped(Beginner, Beginner));
  for (const auto& [name, mind] : {std::pair{"practice", Practice()}, {"careless beginners", CarelessBeginner()}}) {
    TellSolo(fmt::format("A beginner alone against {}", name), match.PlaySwapped(Beginner, mind));
    TellSolo(fmt::format("One of {} alone against beginners", name), match.PlaySwapped(mind, Beginner));
  }
  for (const int deals : {1, 2, 4, 7, 12, 20}) {
    const Mind mind = Thinker(deals);
    const Tally tally = match.Play({mind, mind, mind}, everybody);
    TellSolo(fmt::format("Players who try {} deals, {:.0f} % passed", deals, Percent(tally.passed, tally.rounds)),
             tally);
    if (tally.doubled > 0)
      fmt::print("  the defenders double {:.1f} % of the games, and win {:.0f} % of those\n",
                 Percent(tally.doubled, tally.games), Percent(tally.doubled - tally.doubledWon, tally.doubled));
    TellSolo("  one of them alone against the best", match.PlaySwapped(mind, best));
    TellSolo("  the best alone against them", match.PlaySwapped(best, mind));
  }
  for (const auto& [kind, cost] : costs)
    fmt::print("{:<14} costs {:.3f} ms\n", kind, 1000 * cost.seconds / cost.decisions);
}

}  // namespace

int main(int count, char** arguments) {
  try {
    const auto argument = [&](int index, const char* usual) { return index < count ? arguments[index] : usual; };
    Measure({argument(1, skat::SkatRuleSet::TurnierSkat), std::stoi(argument(2, "1000")), std::stoi(argument(3, "1"))});
    return 0;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
