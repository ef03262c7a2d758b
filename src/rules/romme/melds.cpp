#include "rules/romme/melds.h"

#include <algorithm>
#include <map>
#include <set>

namespace romme::RommeSharedCoreGameUtils {
namespace {

int CountOf(Cards cards) {
  return static_cast<int>(cards.size());
}

bool IsJoker(const RommeCardVo& card) {
  return card.Rank == RommeRank::Joker;
}

// The position in a run, with the ace below the two; -1 for jokers and hidden cards.
int LowPosition(RommeRank rank) {
  return rank >= RommeRank::Ace ? static_cast<int>(rank) - 1 : -1;
}

// With the ace above the king.
int HighPosition(RommeRank rank) {
  return rank == RommeRank::Ace ? static_cast<int>(SequenceOrder.size()) - 1 : LowPosition(rank);
}

RommeRank RankAt(int position) {
  if (position < 0 || position >= static_cast<int>(SequenceOrder.size())) return RommeRank::Undefined;
  return SequenceOrder[static_cast<std::size_t>(position)];
}

int PositionOf(Cards cards, const RommeCardVo& card) {
  const auto found = std::find_if(cards.begin(), cards.end(), [&](const auto& other) { return other.Id == card.Id; });
  return found == cards.end() ? -1 : static_cast<int>(found - cards.begin());
}

RommeCards With(Cards meld, std::size_t position, const RommeCardVo& card) {
  RommeCards cards(meld.begin(), meld.end());
  cards.insert(cards.begin() + static_cast<std::ptrdiff_t>(position), card);
  return cards;
}

// `LowPosition` or `HighPosition`.
using PositionInRun = int (*)(RommeRank);

// Each joker goes to the first gap, else after the last card, or before the first one if the last is an ace.
RommeCards ArrangeRun(Cards cards, PositionInRun positionOf) {
  std::multimap<int, RommeCardVo> run;
  for (const RommeCardVo& card : cards)
    if (!IsJoker(card)) run.emplace(positionOf(card.Rank), card);
  for (const RommeCardVo& card : cards) {
    if (!IsJoker(card)) continue;
    const int first = run.begin()->first;
    int place = first;
    while (run.contains(place)) ++place;
    run.emplace(place < std::ssize(SequenceOrder) ? place : first - 1, card);
  }
  RommeCards arranged;
  for (const auto& [place, card] : run) arranged.push_back(card);
  return arranged;
}

// Whether the hand, with its jokers, fills all gaps between these cards.
bool HasRunThrough(Cards cards, Cards hand, PositionInRun positionOf) {
  const RommeSuit suit = std::find_if_not(cards.begin(), cards.end(), IsJoker)->Suit;
  const auto placesOf = [&](Cards some) {
    std::set<int> places;
    for (const RommeCardVo& card : some)
      if (card.Suit == suit) places.insert(positionOf(card.Rank));
    return places;
  };
  const std::set<int> chosen = placesOf(cards);
  const std::set<int> known = placesOf(hand);
  const auto jokersIn = [](Cards some) { return std::count_if(some.begin(), some.end(), IsJoker); };
  // Some card is of another suit, or the same card is there twice.
  if (std::ssize(chosen) + jokersIn(cards) != std::ssize(cards)) return false;
  int missing = 0;
  for (int place = *chosen.begin(); place < *chosen.rbegin(); ++place) missing += !known.contains(place);
  return missing <= jokersIn(hand);
}

}  // namespace

MeldState GetMeldSequenceState(Cards cards) {
  int jokers = 0;
  const RommeCardVo* firstNatural = nullptr;
  RommeRank previous = RommeRank::Undefined;
  for (int index = 0; index < CountOf(cards); ++index) {
    const RommeCardVo& card = cards[static_cast<std::size_t>(index)];
    if (card.Rank == RommeRank::Undefined) return MeldState::Invalid;
    if (IsJoker(card)) {
      ++jokers;
      // The first card that isn't a joker will tell whether there is room for leading jokers.
      if (!firstNatural) continue;
      previous = GetNextRank(previous);
    } else {
      if (firstNatural && (card.Suit != firstNatural->Suit || GetPreviousRank(card) != previous))
        return MeldState::Invalid;
      if (!firstNatural) firstNatural = &card;
      previous = card.Rank;
    }
    if (!IsSequencePositionValid(previous, index, CountOf(cards))) return MeldState::Invalid;
  }
  if (IsValidMeldSequence(CountOf(cards), jokers)) return MeldState::ValidSequence;
  return firstNatural ? MeldState::OpenSequence : MeldState::Unknown;
}

MeldState GetMeldSetState(Cards cards) {
  if (CountOf(cards) > MaxMeldSetSize) return MeldState::Invalid;
  int jokers = 0;
  const RommeCardVo* firstNatural = nullptr;
  for (const RommeCardVo& card : cards) {
    if (card.Rank == RommeRank::Undefined) return MeldState::Invalid;
    if (IsJoker(card)) {
      if (++jokers > MaxMeldSetSize / 2) return MeldState::TooManyJokersInSet;
      continue;
    }
    if (!firstNatural) firstNatural = &card;
    if (card.Rank != firstNatural->Rank) return MeldState::Invalid;
    const auto sameSuit =
        std::count_if(cards.begin(), cards.end(), [&](const auto& other) { return other.Suit == card.Suit; });
    if (sameSuit != 1) return MeldState::Invalid;
  }
  if (IsValidMeldSet(CountOf(cards), jokers)) return MeldState::ValidSet;
  return firstNatural ? MeldState::OpenSet : MeldState::Unknown;
}

bool IsMeldStateExtendable(Cards cards) {
  if (GetMeldSequenceState(cards) != MeldState::Invalid) return true;
  const MeldState set = GetMeldSetState(cards);
  return set != MeldState::Invalid && set != MeldState::TooManyJokersInSet;
}

bool IsMeldStateValidAndComplete(Cards cards) {
  return GetMeldSequenceState(cards) == MeldState::ValidSequence || GetMeldSetState(cards) == MeldState::ValidSet;
}

RommeCards ArrangeMeld(Cards cards, Cards hand) {
  RommeCards arranged(cards.begin(), cards.end());
  if (IsMeldStateExtendable(arranged)) return arranged;
  std::ranges::sort(arranged, {}, [hand](const RommeCardVo& card) { return PositionOf(hand, card); });
  if (IsMeldStateExtendable(arranged)) return arranged;
  for (const PositionInRun positionOf : {LowPosition, HighPosition})
    if (RommeCards run = ArrangeRun(cards, positionOf); IsMeldStateExtendable(run)) return run;
  const bool canGrow = HasRunThrough(cards, hand, LowPosition) || HasRunThrough(cards, hand, HighPosition);
  return canGrow ? arranged : RommeCards{};
}

bool IsCompleteSetOrSequence(Cards cards) {
  if (CountOf(cards) == MaxMeldSetSize && GetMeldSetState(cards) == MeldState::ValidSet) return true;
  return CountOf(cards) == MaxMeldSequenceSize && GetMeldSequenceState(cards) == MeldState::ValidSequence;
}

bool CanAppendCard(Cards meld, const RommeCardVo& card) {
  return IsMeldStateValidAndComplete(With(meld, meld.size(), card));
}

bool CanPrependCard(Cards meld, const RommeCardVo& card) {
  return IsMeldStateValidAndComplete(With(meld, 0, card));
}

bool CanReplaceCardAtPosition(Cards meld, const RommeCardVo& card, int position) {
  if (position < 0 || position >= CountOf(meld) || IsJoker(card)) return false;
  RommeCards replaced(meld.begin(), meld.end());
  RommeCardVo& target = replaced[static_cast<std::size_t>(position)];
  if (!IsJoker(target)) return false;
  target = card;
  return IsMeldStateExtendable(replaced);
}

RommeRank GetJokerRankInSequence(const RommeCardVo& joker, Cards sequence) {
  const int position = PositionOf(sequence, joker);
  if (!IsJoker(joker) || position < 0) return RommeRank::Undefined;
  for (int index = position - 1; index >= 0; --index) {
    const RommeCardVo& card = sequence[static_cast<std::size_t>(index)];
    if (!IsJoker(card)) return RankAt(LowPosition(card.Rank) + position - index);
  }
  for (int index = position + 1; index < CountOf(sequence); ++index) {
    const RommeCardVo& card = sequence[static_cast<std::size_t>(index)];
    if (!IsJoker(card)) return RankAt(HighPosition(card.Rank) - (index - position));
  }
  return RommeRank::Joker;
}

RommeRank GetNextRank(RommeRank rank) {
  const int position = LowPosition(rank);
  return position < 0 ? RommeRank::Undefined : RankAt(position + 1);
}

RommeRank GetPreviousRank(const RommeCardVo& card) {
  return RankAt(HighPosition(card.Rank) - 1);
}

bool IsSequencePositionValid(RommeRank rank, int index, int sequenceLength) {
  if (rank == RommeRank::Ace) return index == 0 || index == sequenceLength - 1;
  return LowPosition(rank) >= index;
}

std::vector<HandMeld> GetHandMelds(Cards hand) {
  std::vector<HandMeld> melds;
  for (std::size_t start = 0; start + MinMeldCardAmount <= hand.size(); ++start) {
    const Cards candidate = hand.subspan(start, MinMeldCardAmount);
    if (!IsMeldStateExtendable(candidate)) continue;
    RommeCards meld(candidate.begin(), candidate.end());
    // If the hand is one meld of four cards, only three can be laid down.
    if (!melds.empty() || hand.size() > MinMeldCardAmount + 1) ExtendHandMeld(hand, meld);
    if (!IsMeldStateValidAndComplete(meld)) continue;
    RemoveBoundaryJokersIfStillValidAndComplete(meld);
    // If a peer has sent an id twice, the search must not go back.
    start = std::max(start, static_cast<std::size_t>(PositionOf(hand, meld.back())));
    melds.push_back({static_cast<int>(melds.size()), std::move(meld)});
  }
  if (melds.size() == 1 && melds.front().Cards.size() == hand.size()) return {};
  return melds;
}

void ExtendHandMeld(Cards hand, RommeCards& meldPart) {
  for (auto next = static_cast<std::size_t>(PositionOf(hand, meldPart.back()) + 1); next < hand.size(); ++next) {
    meldPart.push_back(hand[next]);
    if (IsMeldStateExtendable(meldPart)) continue;
    meldPart.pop_back();
    break;
  }
  for (int excess = CountOf(meldPart) - MinMeldCardAmount; excess > 0; --excess) {
    if (IsMeldStateValidAndComplete(meldPart) && !IsLastMeld(hand, meldPart)) return;
    meldPart.pop_back();
  }
}

void RemoveBoundaryJokersIfStillValidAndComplete(RommeCards& meld) {
  while (!meld.empty() && IsJoker(meld.front()) && IsMeldStateValidAndComplete(Cards{meld}.subspan(1)))
    meld.erase(meld.begin());
  while (!meld.empty() && IsJoker(meld.back()) && IsMeldStateValidAndComplete(Cards{meld}.first(meld.size() - 1)))
    meld.pop_back();
}

}  // namespace romme::RommeSharedCoreGameUtils
