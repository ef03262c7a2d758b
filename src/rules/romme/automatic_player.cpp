#include "rules/romme/automatic_player.h"

#include <algorithm>
#include <array>
#include <optional>
#include <tuple>

#include "rules/romme/best_melds.h"
#include "rules/romme/open_places.h"

namespace romme {
namespace {

using Kind = Move::Kind;

constexpr int Ranks = 13;
constexpr int Suits = 4;

bool IsJoker(const RommeCardVo& card) {
  return card.Rank == RommeRank::Joker;
}

std::size_t CardsIn(const std::vector<RommeCards>& melds) {
  std::size_t count = 0;
  for (const RommeCards& meld : melds) count += meld.size();
  return count;
}

std::vector<OpenPlaces> PlacesOn(const Round& round) {
  return {round.Piles().Melds.begin(), round.Piles().Melds.end()};
}

// How many cards of each kind the player has not seen: they are in other hands or in the draw pile.
class Unseen {
 public:
  explicit Unseen(const Round& round) {
    counts.fill(RommeCoreGameSettings::NumberOfCardDecks);
    Remove(round.Hand());
    Remove(round.Piles().DiscardPile);
    for (const RommeCards& meld : round.Piles().Melds) Remove(meld);
  }
  int operator()(int suit, int rank) const { return counts[static_cast<std::size_t>(suit * Ranks + rank - 1)]; }

 private:
  void Remove(const RommeCards& cards) {
    for (const RommeCardVo& card : cards)
      if (!IsJoker(card))
        --counts[static_cast<std::size_t>(card.Suit) * Ranks + static_cast<std::size_t>(card.Rank) - 1];
  }
  std::array<int, Ranks * Suits> counts{};
};

// How many unseen cards would make a meld with this card and another one of the hand.
int ChancesOf(const RommeCardVo& card, const RommeCards& hand, const Unseen& unseen) {
  const int suit = static_cast<int>(card.Suit);
  const int rank = static_cast<int>(card.Rank);
  std::array<bool, Ranks * Suits> counted{};
  int chances = 0;
  const auto add = [&](int ofSuit, int ofRank) {
    bool& isCounted = counted[static_cast<std::size_t>(ofSuit * Ranks + ofRank - 1)];
    if (!std::exchange(isCounted, true)) chances += unseen(ofSuit, ofRank);
  };
  // Ranks of a run, with the ace at both ends.
  const auto addNeighbour = [&](int position) {
    if (position >= 1 && position <= Ranks + 1) add(suit, position > Ranks ? 1 : position);
  };
  const auto addRuns = [&](int own, int other) {
    const int low = std::min(own, other);
    if (std::abs(own - other) == 2) return addNeighbour(low + 1);
    if (std::abs(own - other) != 1) return;
    addNeighbour(low - 1);
    addNeighbour(low + 2);
  };
  for (const RommeCardVo& other : hand) {
    if (other.Id == card.Id || IsJoker(other)) continue;
    const int otherSuit = static_cast<int>(other.Suit);
    const int otherRank = static_cast<int>(other.Rank);
    if (otherRank == rank && otherSuit != suit) {
      for (int third = 0; third < Suits; ++third)
        if (third != suit && third != otherSuit) add(third, rank);
    }
    if (otherSuit != suit) continue;
    addRuns(rank, otherRank);
    if (rank == 1) addRuns(Ranks + 1, otherRank);
    if (otherRank == 1) addRuns(rank, Ranks + 1);
  }
  return chances;
}

bool FitsTable(const RommeCardVo& card, const std::vector<OpenPlaces>& melds) {
  return std::any_of(melds.begin(), melds.end(),
                     [&](const OpenPlaces& places) { return places.Takes(card) || places.JokerFor(card) >= 0; });
}

// Takes an open card only if it goes to the table at once.
Move ChooseDraw(const Round& round) {
  const Move blind{.kind = Kind::Draw, .source = DrawCardType::DrawFromDrawPile};
  const Move open{.kind = Kind::Draw, .source = DrawCardType::DrawFromDiscardPile};
  if (round.Piles().DiscardPile.empty()) return blind;
  const RommeCardVo& top = round.Piles().DiscardPile.back();
  if (round.IsExtensionAllowed()) {
    for (const OpenPlaces& places : PlacesOn(round))
      if (places.JokerFor(top) < 0 && places.Takes(top)) return open;
  }
  RommeCards withTop = round.Hand();
  withTop.push_back(top);
  const std::size_t cards = CardsIn(FindBestMelds(withTop));
  return cards > 0 && cards > CardsIn(FindBestMelds(round.Hand())) ? open : blind;
}

std::optional<Move> ChooseMeld(const Round& round) {
  const auto melds = FindBestMelds(round.Hand());
  if (melds.empty()) return std::nullopt;
  Move move{.kind = Kind::CreateMeld};
  for (const RommeCardVo& card : melds.front()) move.cardIds.push_back(card.Id);
  return move;
}

std::optional<Move> ChooseLayOff(const Round& round, const std::vector<OpenPlaces>& melds) {
  if (round.Hand().size() < 2 || !round.IsExtensionAllowed()) return std::nullopt;
  for (const RommeCardVo& card : round.Hand()) {
    for (std::size_t index = 0; index < melds.size(); ++index) {
      if (melds[index].JokerFor(card) >= 0 || !melds[index].Takes(card)) continue;
      const int end = static_cast<int>(round.Piles().Melds[index].size());
      return Move{.kind = Kind::ExtendMeld,
                  .cardIds = {card.Id},
                  .meldIndex = static_cast<int>(index),
                  .position = melds[index].TakesAtEnd(card) ? end : 0};
    }
  }
  return std::nullopt;
}

// A joker is worth taking if it can be laid down again at once.
bool IsJokerOfUse(const Round& round, std::size_t fromMeld, int place, const RommeCardVo& card) {
  const RommeCardVo joker = round.Piles().Melds[fromMeld][static_cast<std::size_t>(place)];
  for (std::size_t index = 0; index < round.Piles().Melds.size(); ++index) {
    RommeCards meld = round.Piles().Melds[index];
    if (index == fromMeld) meld[static_cast<std::size_t>(place)] = card;
    if (OpenPlaces(meld).Takes(joker)) return true;
  }
  RommeCards hand = round.Hand();
  std::erase(hand, card);
  hand.push_back(joker);
  return !FindBestMelds(hand).empty();
}

std::optional<Move> ChooseSwap(const Round& round, const std::vector<OpenPlaces>& melds) {
  if (round.Hand().size() < 2 || !round.IsExtensionAllowed()) return std::nullopt;
  for (const RommeCardVo& card : round.Hand()) {
    for (std::size_t index = 0; index < melds.size(); ++index) {
      const int place = melds[index].JokerFor(card);
      if (place < 0 || !IsJokerOfUse(round, index, place, card)) continue;
      return Move{.kind = Kind::ExtendMeld,
                  .cardIds = {card.Id},
                  .meldIndex = static_cast<int>(index),
                  .position = place,
                  .jokerId = round.Piles().Melds[index][static_cast<std::size_t>(place)].Id};
    }
  }
  return std::nullopt;
}

}  // namespace

Move ChooseDiscard(const Round& round, Skill skill) {
  const RommeCards& hand = round.Hand();
  const auto melds = PlacesOn(round);
  const Unseen unseen(round);
  const RommeCardVo* best = nullptr;
  std::tuple<bool, bool, bool, int, int> bestCost;
  for (const RommeCardVo& card : hand) {
    const bool isGood = skill == Skill::Good && !IsJoker(card);
    const std::tuple cost{round.Options().ConstrainDiscard && card.Id == round.CardFromDiscardPile(), IsJoker(card),
                          isGood && FitsTable(card, melds), isGood ? ChancesOf(card, hand, unseen) : 0,
                          -RommeCoreGameSettings::RankScoreValues(card.Rank)};
    if (best && bestCost <= cost) continue;
    best = &card;
    bestCost = cost;
  }
  return {.kind = Kind::Discard, .cardIds = {best->Id}};
}

Move ChooseMove(const Round& round, Skill skill) {
  if (!round.HasDrawn()) return ChooseDraw(round);
  if (auto meld = ChooseMeld(round)) return *meld;
  const auto melds = PlacesOn(round);
  if (auto layOff = ChooseLayOff(round, melds)) return *layOff;
  if (skill == Skill::Good)
    if (auto swap = ChooseSwap(round, melds)) return *swap;
  return ChooseDiscard(round, skill);
}

}  // namespace romme
