// Shows what the rules of Romme make of a hand, or of the hands that are left at the end of a round:
//   romme_hand "5H 6H JO TS 2C"
//   romme_hand round [handrummy] "" "5H KD" "JO"
// Cards are rank and suit (D, H, S, C), ten is T, a joker JO. The first seat without cards has won.

#include <cstdio>
#include <fmt/format.h>

#include "base/error.h"
#include "rules/places.h"
#include "rules/romme/card_text.h"
#include "rules/romme/melds.h"
#include "rules/romme/round.h"
#include "rules/romme/rule_set.h"
#include "rules/romme/sorting.h"

namespace {

using namespace romme;

void ShowHand(const RommeCards& hand) {
  using namespace RommeCardComparer;
  using namespace RommeSharedSortUtils;
  const RommeCards runs = SortBy(hand, CompareBySequencesAcesAtEnd);
  const std::pair<const char*, RommeCards> orders[] = {{"runs, aces high", runs},
                                                       {"runs, aces low", SortBy(hand, CompareBySequencesAcesAtStart)},
                                                       {"sets", SortBy(hand, CompareBySets)},
                                                       {"best melds", GetBestSort(hand, 3)},
                                                       {"the sort button", MoveAcesToBestSpots(runs)}};
  for (const auto& [name, cards] : orders) {
    fmt::print("{:<16} {}\n", name, ToText(cards));
    for (const HandMeld& meld : RommeSharedCoreGameUtils::GetHandMelds(cards))
      fmt::print("{:<16}   meld {}: {}\n", "", meld.Index + 1, ToText(meld.Cards));
  }
  fmt::print("{:<16} {}\n", "points", PointsOf(hand));
}

void ShowRound(const std::vector<RommeCards>& hands, bool isHandRummy) {
  IRommeScoreInfo info;
  info.IsHandRummy = isHandRummy;
  std::vector<int> points;
  for (std::size_t seat = 0; seat < hands.size(); ++seat) {
    points.push_back(PointsOf(hands[seat]));
    if (hands[seat].empty() && info.RoundWinnerPlayerIndex < 0) info.RoundWinnerPlayerIndex = static_cast<int>(seat);
  }
  if (info.RoundWinnerPlayerIndex < 0) throw base::Error("Nobody has won: every hand still has cards");

  const auto& calculation = RommeRuleSet::DefaultRommeScoreCalculation();
  for (std::size_t seat = 0; seat < hands.size(); ++seat)
    info.RoundScores.push_back(calculation.GetRoundScoreForPlayer(info, points, static_cast<int>(seat)));
  const std::vector<int> places = rules::PlacesWithGaps(info.RoundScores);
  for (std::size_t seat = 0; seat < hands.size(); ++seat)
    fmt::print("seat {}  {:>5} points, place {}  {}\n", seat + 1, info.RoundScores[seat], places[seat] + 1,
               ToText(hands[seat]));
}

}  // namespace

int main(int count, char** arguments) {
  const std::vector<std::string> given(arguments + 1, arguments + count);
  if (given.empty()) {
    fmt::print(stderr, "Usage: romme_hand HAND, or: romme_hand round [handrummy] HAND...\n");
    return 2;
  }
  try {
    if (given[0] != "round") {
      ShowHand(ParseCards(given[0]));
      return 0;
    }
    const bool isHandRummy = given.size() > 1 && given[1] == "handrummy";
    std::vector<RommeCards> hands;
    for (std::size_t index = isHandRummy ? 2 : 1; index < given.size(); ++index)
      hands.push_back(ParseCards(given[index]));
    ShowRound(hands, isHandRummy);
    return 0;
  } catch (const base::Error& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
