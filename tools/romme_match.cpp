// Plays a match of Romme between machine players and prints it, always the same for the same seed:
//   romme_match [--rules classic|casual] [--seats 3] [--rounds 1] [--seed 1] [--record FILE]
//   romme_match --tutorial                the lesson, with a pupil who does what he is told
// FILE gets the steps that Anna's app would receive; cardmatch --steps FILE prints them.
#include <cstdio>

#include "hosted_match.h"
#include "rules/romme/followed_player.h"
#include "service/hub/romme_host.h"

namespace {

using tools::NameOf;

std::string ToText(const romme::RommeCardVo& card) {
  const std::string text = romme::ToString(card);
  return text.substr(text.find('_') + 1);
}

std::string ToText(const romme::RommeCards& cards) {
  std::string text;
  for (const auto& card : cards) text += (text.empty() ? "" : " ") + ToText(card);
  return text;
}

// Tells the match as somebody who sees all cards.
class Spectator {
 public:
  explicit Spectator(const service::RommeHost& watchedHost) : host(watchedHost) {}

  void Tell(const rules::IGameServerMessageValue& message) {
    if (const auto* deal = As<romme::RoundSetupMessageValue>(message)) TellDeal(*deal);
    if (const auto* drawn = As<romme::CardDrawnMessageValue>(message)) {
      const bool isOpen = drawn->DrawCardAction.DrawCardType == romme::DrawCardType::DrawFromDiscardPile;
      fmt::print("  {:<5} {} {}", NameOf(drawn->ActivePlayerIndex), isOpen ? "takes" : "draws",
                 ToText(Hand(drawn->ActivePlayerIndex).back()));
    }
    if (const auto* created = As<romme::MeldCreatedMessageValue>(message))
      fmt::print(", lays {}", ToText(created->CreateMeldAction.Cards));
    if (const auto* extended = As<romme::MeldExtendedMessageValue>(message)) {
      const romme::MoveCardAction& action = extended->ExtendMeldAction;
      const auto& meld = host.Round().Piles().Melds[static_cast<std::size_t>(action.Target->Index)];
      fmt::print(", {} {}: {}", action.ReplacedJokerCardId < 0 ? "adds" : "takes a joker for", ToText(*action.Card),
                 ToText(meld));
    }
    if (As<romme::BoardRevokedMessageValue>(message)) fmt::print(", takes all back");
    if (const auto* discarded = As<romme::CardDiscardedMessageValue>(message))
      fmt::print(", discards {} ({} left)\n", ToText(*discarded->DiscardCardAction.Card),
                 Hand(discarded->ActivePlayerIndex).size());
    if (As<romme::DrawPileReshuffledMessageValue>(message)) fmt::print("  The discard pile is shuffled.\n");
    if (const auto* result = As<romme::RoundResultMessageValue>(message)) TellResult(*result);
  }

 private:
  template <class Value>
  static const Value* As(const rules::IGameServerMessageValue& message) {
    return dynamic_cast<const Value*>(&message);
  }
  const romme::RommeCards& Hand(int seat) const { return host.Round().Piles().Hands[static_cast<std::size_t>(seat)]; }

  void TellDeal(const romme::RoundSetupMessageValue& deal) const {
    fmt::print("\nRound {}, {} opens\n", deal.CurrentRoundIndex + 1, ToText(*deal.DiscardCard));
    for (int seat = 0; seat < host.Round().SeatCount(); ++seat)
      fmt::print("  {:<5} {}\n", NameOf(seat), ToText(Hand(seat)));
    fmt::print("\n");
  }

  static void TellResult(const romme::RoundResultMessageValue& message) {
    const auto& result = message.RoundResults[static_cast<std::size_t>(message.CurrentRoundIndex)];
    fmt::print("\n  {} wins{}.\n", NameOf(result.RoundWinnerPlayerIndex), result.IsHandRummy ? " by a hand rummy" : "");
    for (std::size_t seat = 0; seat < result.RoundScores.size(); ++seat)
      fmt::print("  {:<5} {:>4} points, {:>4} in all, place {}   {}\n", NameOf(static_cast<int>(seat)),
                 result.RoundScores[seat], result.FinalScores[seat], result.FinalPlacement[seat] + 1,
                 ToText(result.PlayerCardsData[seat].PlayerCards));
  }

  const service::RommeHost& host;
};

void Play(const tools::Options& options) {
  const bool isLesson = options.at("--tutorial") == "yes";
  service::SteppedTable table({.Ruleset = "romme-" + options.at("--rules"),
                               .NumberOfRounds = std::stoi(options.at("--rounds")),
                               .NumberOfPlayers = std::stoi(options.at("--seats")),
                               .RandomSeed = std::stoi(options.at("--seed")),
                               .FtueType = isLesson ? shared::FtueType::InteractiveTutorial : shared::FtueType::None});
  if (isLesson) table.humans = {0};
  service::RommeHost host(table);
  tools::StepReader steps(table, options.at("--record"));
  Spectator spectator(host);
  romme::RommePlayer pupil(1);
  table.onPublished = [&] {
    while (const auto* step = steps.Next()) {
      pupil.Follow(*step);
      spectator.Tell(*pupil.Heard().Value);
    }
  };
  host.Start();
  std::vector<romme::Move> lesson;
  if (isLesson) lesson = romme::MovesInLesson(host.Round().Piles(), 0);
  while (table.places.empty()) {
    if (pupil.IsOnTheMove() && !lesson.empty()) {
      const romme::Move move = lesson.front();
      lesson.erase(lesson.begin());
      host.OnMove(0, table.LastStep(0), {rules::EncodeMessage(pupil.Ask(move), romme::RommeJson())});
    } else {
      table.Pass(std::chrono::milliseconds{100});
    }
  }
}

}  // namespace

int main(int count, char** arguments) {
  try {
    Play(tools::ReadOptions(count, arguments,
                            {{"--rules", "classic"},
                             {"--seats", "3"},
                             {"--rounds", "1"},
                             {"--seed", "1"},
                             {"--record", ""},
                             {"--tutorial", "no"}}));
    return 0;
  } catch (const std::invalid_argument&) {
    fmt::print(
        stderr,
        "romme_match [--rules classic|casual] [--seats 3] [--rounds 1] [--seed 1] [--record FILE] [--tutorial]\n");
    return 2;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
