#include "games/skat/table/skat_card_order.h"

#include <algorithm>

#include "rules/skat/helper.h"

namespace skat {
namespace {

using GameType = SimSkatAnnounceGameTypeAction;

// A card's place in the hand, as a number: the highest comes first.
int PlaceInHand(int card, GameType game) {
  constexpr int AboveAllSuits = 4;
  const int suit = SimSkatHelper::CardSuit(card);
  const int rank = SimSkatHelper::CardRank(card);
  const int group = SimSkatHelper::IsTrump(card, game) ? AboveAllSuits : suit;
  switch (game) {
    case GameType::NullGame:
      return suit * 8 + SimSkatHelper::NullOrder(rank);
    case GameType::Ramsch:
      return (group == suit ? suit : AboveAllSuits + suit) * 8 + SimSkatHelper::RamschOrder(rank);
    case GameType::Unknown:
    case GameType::Grand:
      return SimSkatHelper::IsJack(card) ? AboveAllSuits * 8 + suit : card;
    default:
      // The suit only decides between Jacks.
      return (group * 8 + rank) * 4 + suit;
  }
}

}  // namespace

void SortCards(std::vector<match::CardView*>& cards, GameType announcedGameType) {
  std::stable_sort(cards.begin(), cards.end(), [announcedGameType](const auto* left, const auto* right) {
    return PlaceInHand(left->Id, announcedGameType) > PlaceInHand(right->Id, announcedGameType);
  });
}

}  // namespace skat
