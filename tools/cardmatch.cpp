// Plays Skat in the terminal between three machine players, always the same for the same seed, or prints the recorded
// steps of a match.
#include <boost/json/serialize.hpp>
#include <cstdio>
#include <fmt/format.h>
#include <fstream>
#include <iostream>
#include <map>

#include "base/error.h"
#include "rules/core_game.h"
#include "rules/messages.h"
#include "rules/skat/automatic_player.h"
#include "rules/skat/helper.h"
#include "rules/skat/seat_view.h"

namespace {

using skat::SimSkatHelper;
using skat::SimSkatPhase;

constexpr const char* Usage =
    "cardmatch [skat-kneipe|skat-turnier] [--rounds 6] [--seed 1] [--record FILE]   play, and record the steps of "
    "Anna\n"
    "cardmatch --steps FILE                                                         print recorded steps\n";

const std::vector<std::string> Names{"Anna", "Ben", "Carla"};

const std::string& NameOf(int player) {
  return Names.at(static_cast<std::size_t>(player));
}

std::string ToText(int card) {
  constexpr const char* Suits[] = {"♦", "♥", "♠", "♣"};
  constexpr const char* Ranks[] = {"7", "8", "9", "Q", "K", "10", "A", "J"};
  return fmt::format("{}{}", Suits[SimSkatHelper::CardSuit(card)], Ranks[SimSkatHelper::CardRank(card)]);
}

std::string ToText(const std::vector<int>& cards) {
  std::string text;
  for (auto card = cards.rbegin(); card != cards.rend(); ++card) text += ToText(*card) + " ";
  return text;
}

// Tells a match move by move, as a spectator behind all three players would.
class Spectator {
 public:
  explicit Spectator(const skat::SimSkatState& watchedState) : state(watchedState) {}

  void Tell() {
    const auto& round = state.GetCurrentRound();
    const auto& move = state.History().back();
    switch (state.LastPhase()) {
      case SimSkatPhase::Deal:
        return TellDeal();
      case SimSkatPhase::GameStart:
      case SimSkatPhase::GameReady:
      case SimSkatPhase::RoundStart:
      case SimSkatPhase::DealOver:
      case SimSkatPhase::RamschStart:
      case SimSkatPhase::RoundOver:
        return;
      case SimSkatPhase::Bidding:
        fmt::print("  {}: {}\n", NameOf(move.Player.Value),
                   move.Actions[0] == skat::ToAction(skat::SimSkatBiddingAction::Bid)
                       ? std::to_string(SimSkatHelper::BiddingValue(round.BiddingStep))
                       : ActionOf(0));
        break;
      case SimSkatPhase::Play:
        TellPlay();
        break;
      case SimSkatPhase::AnnouncingContra:
      case SimSkatPhase::PlaySoloGiftRest:
      case SimSkatPhase::PlaySoloRestIsMine:
        for (std::size_t player = 0; player < Names.size(); ++player)
          if (move.Actions[player].Value >= 0) fmt::print("  {}: {}\n", Names[player], ActionOf(player));
        break;
      case SimSkatPhase::AnnouncingDiscardSkat:
        fmt::print("  {} lays down {}\n", NameOf(move.Player.Value), ToText(move.Actions[0].Value));
        break;
      case SimSkatPhase::PlayEarlyExit:
        fmt::print("  The round ends early.\n");
        break;
      default:
        fmt::print("  {}: {}\n", NameOf(move.Player.Value), ActionOf(0));
    }
    if (state.CurrentPhase() == SimSkatPhase::RoundOver || state.IsTerminal()) TellScores();
  }

 private:
  std::string ActionOf(std::size_t index) const {
    return SimSkatHelper::ActionToString(state.History().back().Actions[index].Value);
  }

  void TellDeal() {
    const auto& round = state.GetCurrentRound();
    fmt::print("\nRound {}{}\n", round.CurrentRound + 1, round.Ramsch ? ", a Ramsch round" : "");
    for (const auto seat : {skat::SimSkatCardLocation::Forehand, skat::SimSkatCardLocation::Midhand,
                            skat::SimSkatCardLocation::Rearhand}) {
      fmt::print("  {:<6}{:<9} {}\n", NameOf(SimSkatHelper::PlayerFromLocation(seat, round.CurrentRound)),
                 SimSkatHelper::LocationToString(seat), ToText(round.CardsAt(seat)));
    }
    fmt::print("  {:<15} {}\n", "Skat", ToText(round.CurrentCardsInSkat()));
  }

  void TellPlay() {
    const auto& round = state.GetCurrentRound();
    const auto& move = state.History().back();
    if (!SimSkatHelper::IsCardAction(move.Actions[0].Value)) {
      fmt::print("  {}: {}\n", NameOf(move.Player.Value), ActionOf(0));
      return;
    }
    const auto& trick = round.CurrentTrickBefore();
    if (trick.CardsPlayed() < skat::NumCardsInTrick) return;
    fmt::print("  {:>2}.", round.CurrentTrickIndexBefore() + 1);
    for (int position = 0; position < skat::NumCardsInTrick; ++position) {
      fmt::print(" {} {:<4}", NameOf(trick.PlayerAtPosition(position)),
                 ToText(trick.GetCards()[static_cast<std::size_t>(position)]));
    }
    fmt::print(" {} takes {}\n", NameOf(trick.Winner.Value), trick.Points());
  }

  void TellScores() {
    const auto info = skat::ScoreInfoOf(state);
    const auto& round = state.GetCurrentRound();
    if (round.SoloPlayer != rules::SimPlayer::Invalid) {
      fmt::print("  {} {} {} with {} points: {}\n", NameOf(round.SoloPlayer.Value),
                 round.SoloPlayerWonRound ? "wins" : "loses",
                 SimSkatHelper::ActionToString(static_cast<int>(round.AnnouncedGameType)), round.PointsSolo(),
                 round.Score());
    }
    fmt::print("  Total:");
    for (std::size_t player = 0; player < Names.size(); ++player)
      fmt::print(" {} {} ({}.)", Names[player], info.GameScores[player], info.GamePlaces[player] + 1);
    fmt::print("\n");
  }

  const skat::SimSkatState& state;
};

// What the service would send to a seat about the latest move.
rules::CoreGameStep StepFor(const skat::SimSkatState& state, int seat, rules::SimPlayer mover,
                            const rules::CoreGameRandom& random) {
  rules::CoreGameStep step;
  step.Index = state.MoveNumber() - 1;
  step.RandomState = random.GetInternalState();
  step.PlayerIndex = mover.Value;
  step.TargetPlayerIndex = seat;
  step.NextPlayerIndex = state.CurrentPlayer().Value;
  for (const auto& message : skat::MessagesForSeat(state, seat, Names, {}))
    step.Messages.push_back(skat::SkatGameServerMessageUtils::GetSerializedMessage(message));
  return step;
}

void Play(const std::string& ruleset, int rounds, int seed, const std::string& recordFile) {
  const skat::SimSkatGame game{rounds, skat::NumPlayers, ruleset};
  skat::SimSkatState state{game};
  rules::CoreGameRandom random{seed};
  Spectator spectator{state};
  std::ofstream record;
  if (!recordFile.empty()) record.open(recordFile);
  while (!state.IsTerminal()) {
    state.SetLastPhase();
    const rules::SimPlayer mover = state.CurrentPlayer();
    skat::PlayStep(state, random);
    spectator.Tell();
    if (!record.is_open()) continue;
    record << base::ToJson(StepFor(state, 0, mover, random), rules::CoreGameConstants::JsonSerializerSettingsForHistory)
           << "\n";
  }
  if (!recordFile.empty() && !record.flush()) throw base::Error("Can't write " + recordFile);
}

// A message of four bytes is the number of an action, any other is compressed JSON.
std::string MessageText(const std::vector<std::uint8_t>& bytes) {
  if (bytes.size() == 4) return fmt::format("action {}", rules::DecodeAction(bytes).Value);
  const auto text = rules::CompressionHelper::DecompressBytes(bytes);
  return boost::json::serialize(base::ParseJson(base::AsText(text)));
}

void PrintSteps(const std::string& file) {
  std::ifstream steps{file};
  if (!steps) throw base::Error("Can't read " + file);
  for (std::string line; std::getline(steps, line);) {
    if (line.empty()) continue;
    const auto step = base::FromJson<rules::CoreGameStep>(line);
    fmt::print("Step {} by {}, next {}\n", step.Index, step.PlayerIndex, step.NextPlayerIndex);
    for (const auto& message : step.Messages) fmt::print("  {}\n", MessageText(message));
    for (const auto& patch : step.ClientDataModelPatches)
      fmt::print("{}", base::AsText(rules::CompressionHelper::DecompressBytes(patch)));
  }
}

int Run(const std::vector<std::string>& arguments) {
  std::string ruleset = skat::SkatRuleSet::KneipenSkat;
  std::map<std::string, std::string> options{{"--rounds", "6"}, {"--seed", "1"}, {"--record", ""}, {"--steps", ""}};
  for (std::size_t index = 0; index < arguments.size(); ++index) {
    const std::string& argument = arguments[index];
    if (options.contains(argument) && index + 1 < arguments.size()) {
      options[argument] = arguments[++index];
    } else if (argument == skat::SkatRuleSet::KneipenSkat || argument == skat::SkatRuleSet::TurnierSkat) {
      ruleset = argument;
    } else {
      fmt::print(stderr, "{}", Usage);
      return 2;
    }
  }
  if (!options["--steps"].empty()) {
    PrintSteps(options["--steps"]);
  } else {
    Play(ruleset, std::stoi(options["--rounds"]), std::stoi(options["--seed"]), options["--record"]);
  }
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  try {
    return Run({arguments + 1, arguments + count});
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
