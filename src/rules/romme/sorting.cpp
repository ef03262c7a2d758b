#include "rules/romme/sorting.h"

#include <algorithm>
#include <fmt/format.h>

#include "base/collections.h"
#include "rules/romme/melds.h"

namespace romme {
namespace {

constexpr int LastOfAll = 1000;

bool IsJoker(const RommeCardVo& card) {
  return card.Rank == RommeRank::Joker;
}

int RankWithHighAce(const RommeCardVo& card) {
  return card.Rank == RommeRank::Ace ? static_cast<int>(RommeRank::King) + 1 : static_cast<int>(card.Rank);
}

int SuitFromClubs(const RommeCardVo& card) {
  return (static_cast<int>(RommeSuit::Clubs) - static_cast<int>(card.Suit)) * 100;
}

auto HasId(int id) {
  return [id](const RommeCardVo& card) { return card.Id == id; };
}

void Remove(RommeCards& cards, int id) {
  const auto found = std::find_if(cards.begin(), cards.end(), HasId(id));
  if (found != cards.end()) cards.erase(found);
}

}  // namespace

namespace RommeCardComparer {

bool CompareBySequencesAcesAtEnd(const RommeCardVo& left, const RommeCardVo& right) {
  const auto place = [](const RommeCardVo& card) {
    return IsJoker(card) ? LastOfAll : SuitFromClubs(card) + RankWithHighAce(card);
  };
  return place(left) < place(right);
}

bool CompareBySequencesAcesAtStart(const RommeCardVo& left, const RommeCardVo& right) {
  const auto place = [](const RommeCardVo& card) {
    return IsJoker(card) ? LastOfAll : SuitFromClubs(card) + static_cast<int>(card.Rank);
  };
  return place(left) < place(right);
}

bool CompareBySets(const RommeCardVo& left, const RommeCardVo& right) {
  const auto place = [](const RommeCardVo& card) {
    return IsJoker(card) ? LastOfAll : RankWithHighAce(card) * 10 + static_cast<int>(card.Suit);
  };
  return place(left) < place(right);
}

}  // namespace RommeCardComparer

namespace RommeSharedSortUtils {
namespace {

using RommeSharedCoreGameUtils::GetMeldSequenceState;
using RommeSharedCoreGameUtils::GetMeldSetState;

// A meld under construction. Its cards still include the jokers, which come from those of the hand.
class MeldBuilder {
 public:
  MeldBuilder(const RommeCardVo& first, const RommeCards& handJokers) : meld{{first}, {}}, jokers(handJokers) {}

  void Add(const RommeCardVo& card) { meld.cards.push_back(card); }
  void RemoveLast() { meld.cards.pop_back(); }

  bool HasJoker() const { return used < jokers.size(); }
  void AddJoker() {
    meld.jokerPositions.push_back(Size());
    meld.cards.push_back(jokers[used++]);
  }
  void DropTrailingJokers() {
    while (Size() > RommeSharedCoreGameUtils::MinMeldCardAmount && IsJoker(meld.cards.back())) {
      RemoveLast();
      std::erase(meld.jokerPositions, Size());
    }
  }

  int Size() const { return static_cast<int>(meld.cards.size()); }
  const Meld& Get() const { return meld; }

 private:
  Meld meld;
  const RommeCards& jokers;
  std::size_t used = 0;
};

bool IsRun(const Meld& meld) {
  return GetMeldSequenceState(meld.cards) == MeldState::ValidSequence;
}

bool IsSet(const Meld& meld) {
  return GetMeldSetState(meld.cards) == MeldState::ValidSet;
}

// The runs that begin with this card, each longer than the one before.
void FindRunsFrom(std::size_t start, const RommeCards& cards, const RommeCards& jokers, std::vector<Meld>& melds) {
  MeldBuilder run(cards[start], jokers);
  for (std::size_t next = start + 1; next < cards.size(); ++next) {
    run.Add(cards[next]);
    const MeldState state = GetMeldSequenceState(run.Get().cards);
    if (state == MeldState::OpenSequence) {
      // The last card may need a joker to end the run.
      if (next + 1 < cards.size() || !run.HasJoker() || IsSubset(melds, run.Get())) continue;
      run.AddJoker();
      if (IsRun(run.Get())) melds.push_back(run.Get());
      return;
    }
    if (state == MeldState::ValidSequence) {
      melds.push_back(run.Get());
      continue;
    }
    if (run.HasJoker()) {
      run.RemoveLast();
      run.AddJoker();
      // The joker fills a gap before this card.
      --next;
      continue;
    }
    run.RemoveLast();
    run.DropTrailingJokers();
    if (IsRun(run.Get())) melds.push_back(run.Get());
    return;
  }
}

void FindSetsFrom(std::size_t start, const RommeCards& cards, const RommeCards& jokers, std::vector<Meld>& melds) {
  MeldBuilder set(cards[start], jokers);
  for (std::size_t next = start + 1; next < cards.size(); ++next) {
    set.Add(cards[next]);
    const MeldState state = GetMeldSetState(set.Get().cards);
    if (state == MeldState::OpenSet) {
      if (next + 1 < cards.size() || !set.HasJoker() || IsSubset(melds, set.Get())) continue;
      set.AddJoker();
      if (IsSet(set.Get())) melds.push_back(set.Get());
      return;
    }
    if (state == MeldState::ValidSet) {
      melds.push_back(set.Get());
      continue;
    }
    if (!set.HasJoker() || set.Size() > RommeSharedCoreGameUtils::MinMeldCardAmount) return;
    set.RemoveLast();
    set.AddJoker();
    if (IsSet(set.Get())) melds.push_back(set.Get());
  }
}

// "7, 8, joker" is "joker, 7, 8" as well.
void AddRunsWithLeadingJoker(std::vector<Meld>& melds) {
  for (std::size_t index = melds.size(); index-- > 0;) {
    if (melds[index].cards.size() != 3 || !IsJoker(melds[index].cards[2])) continue;
    Meld turned = melds[index];
    std::rotate(turned.cards.begin(), turned.cards.begin() + 2, turned.cards.end());
    std::replace(turned.jokerPositions.begin(), turned.jokerPositions.end(), 2, 0);
    if (IsRun(turned)) melds.push_back(std::move(turned));
  }
}

template <class FindFrom>
std::vector<Meld> FindMelds(const RommeCards& hand, RommeCardComparer::Comparer comparer, FindFrom findFrom) {
  RommeCards cards = SortBy(hand, comparer);
  const RommeCards jokers = GetJokers(cards);
  std::erase_if(cards, IsJoker);
  std::vector<Meld> melds;
  for (std::size_t start = 0; start + 1 < cards.size(); ++start) findFrom(start, cards, jokers, melds);
  return melds;
}

bool ShareCard(const Meld& left, const Meld& right) {
  return std::any_of(left.cards.begin(), left.cards.end(), [&](const RommeCardVo& card) {
    return std::any_of(right.cards.begin(), right.cards.end(), HasId(card.Id));
  });
}

std::string ItemText(const RommeCards& cards) {
  std::vector<std::string> texts;
  for (const RommeCardVo& card : cards) texts.push_back(romme::ToString(card));
  return base::ToItemString(texts);
}

}  // namespace

MeldNode::MeldNode(const Meld& ofMeld, std::shared_ptr<const MeldNode> ofParent)
    : meld(ofMeld), parent(std::move(ofParent)) {
  jokerCount = static_cast<int>(meld.jokerPositions.size());
  value = jokerCount * RommeCoreGameSettings::RankScoreValues(RommeRank::Joker);
  for (const RommeCardVo& card : meld.cards) value += RommeCoreGameSettings::RankScoreValues(card.Rank);
  if (!parent) return;
  jokerCount += parent->jokerCount;
  value += parent->value;
}

RommeCards SortBy(const RommeCards& hand, RommeCardComparer::Comparer comparer) {
  RommeCards cards = hand;
  const RommeCards jokers = GetJokers(hand);
  std::erase_if(cards, IsJoker);
  RommeCards duplicates;
  for (std::size_t index = cards.size(); index-- > 0;) {
    const RommeCardVo card = cards[index];
    const bool hasTwin = std::any_of(cards.begin(), cards.end(), [&](const RommeCardVo& other) {
      return other.Rank == card.Rank && other.Suit == card.Suit && other.Id != card.Id;
    });
    if (!hasTwin) continue;
    duplicates.push_back(card);
    cards.erase(cards.begin() + static_cast<std::ptrdiff_t>(index));
  }
  std::stable_sort(cards.begin(), cards.end(), comparer);
  std::stable_sort(duplicates.begin(), duplicates.end(), comparer);
  cards.insert(cards.end(), duplicates.begin(), duplicates.end());
  cards.insert(cards.end(), jokers.begin(), jokers.end());
  return cards;
}

RommeCards MoveAcesToBestSpots(const RommeCards& cards) {
  RommeCards result = cards;
  RommeCards pool = cards;
  for (const RommeCardVo& ace : cards) {
    if (ace.Rank != RommeRank::Ace) continue;
    Remove(pool, ace.Id);
    // Removes from the pool the two cards that the ace joins; returns the place of the first one, or -1.
    const auto take = [&](RommeRank first, RommeRank second) {
      const auto find = [&](RommeRank rank) {
        return base::TryGetFirst(pool, [&](const auto& card) { return card.Rank == rank && card.Suit == ace.Suit; });
      };
      const RommeCardVo* one = find(first);
      const RommeCardVo* other = find(second);
      if (!one || !other) return -1;
      const int ids[] = {one->Id, other->Id};
      for (const int id : ids) Remove(pool, id);
      return base::FindIndex(result, HasId(ids[0]));
    };
    const int acePlace = base::FindIndex(result, HasId(ace.Id));
    if (const int king = take(RommeRank::King, RommeRank::Queen); king >= 0) {
      base::MoveItem(result, acePlace, king + 1);
    } else if (const int two = take(RommeRank::Two, RommeRank::Three); two >= 0) {
      base::MoveItem(result, acePlace, two);
    }
  }
  return result;
}

RommeCards GetBestSort(const RommeCards& hand, int maximumDepth) {
  const auto jokerCount = static_cast<int>(GetJokers(hand).size());
  return GetFinalSorting(GetOptimalMelding(GetPossibleMelds(hand), jokerCount, maximumDepth), hand);
}

std::vector<Meld> GetPossibleMelds(const RommeCards& hand) {
  std::vector<Meld> melds = GetPossibleSequences(hand, RommeCardComparer::CompareBySequencesAcesAtStart);
  for (auto more : {GetPossibleSequences(hand, RommeCardComparer::CompareBySequencesAcesAtEnd),
                    GetPossibleSets(hand, RommeCardComparer::CompareBySets)}) {
    RemoveDuplicates(more, melds);
    melds.insert(melds.end(), more.begin(), more.end());
  }
  return melds;
}

std::vector<Meld> GetPossibleSequences(const RommeCards& hand, RommeCardComparer::Comparer comparer) {
  std::vector<Meld> melds = FindMelds(hand, comparer, FindRunsFrom);
  AddRunsWithLeadingJoker(melds);
  RemoveJokers(melds);
  return melds;
}

std::vector<Meld> GetPossibleSets(const RommeCards& hand, RommeCardComparer::Comparer comparer) {
  std::vector<Meld> melds = FindMelds(hand, comparer, FindSetsFrom);
  RemoveJokers(melds);
  return melds;
}

std::vector<Meld> GetOptimalMelding(const std::vector<Meld>& melds, int jokerCount, int maximumDepth) {
  std::vector<const Meld*> candidates;
  for (const Meld& meld : melds) candidates.push_back(&meld);
  std::vector<Meld> chosen;
  const auto best = GetBestNode(candidates, nullptr, jokerCount, maximumDepth, 0);
  for (const MeldNode* node = best.get(); node; node = node->parent.get()) chosen.push_back(node->meld);
  return chosen;
}

// The order in which melds are laid down makes no difference, so each one is only combined with later ones.
std::shared_ptr<const MeldNode> GetBestNode(const std::vector<const Meld*>& melds,
                                            std::shared_ptr<const MeldNode> parent, int jokerCount, int maximumDepth,
                                            int depth) {
  if (maximumDepth < depth) return parent;
  auto best = parent;
  for (std::size_t index = 0; index < melds.size(); ++index) {
    auto node = std::make_shared<const MeldNode>(*melds[index], parent);
    if (node->jokerCount > jokerCount) continue;
    const auto rest = CleanMeldGroup(melds, index + 1, *melds[index]);
    if (!rest.empty()) node = GetBestNode(rest, std::move(node), jokerCount, maximumDepth, depth + 1);
    if (!best || node->value > best->value) best = std::move(node);
  }
  return best;
}

std::vector<const Meld*> CleanMeldGroup(const std::vector<const Meld*>& melds, std::size_t from, const Meld& meld) {
  std::vector<const Meld*> rest;
  std::copy_if(melds.begin() + static_cast<std::ptrdiff_t>(from), melds.end(), std::back_inserter(rest),
               [&](const Meld* other) { return !ShareCard(*other, meld); });
  return rest;
}

RommeCards GetFinalSorting(std::vector<Meld> melds, const RommeCards& hand) {
  RommeCards rest = hand;
  for (Meld& meld : melds) {
    for (const int position : meld.jokerPositions) {
      const auto joker = std::find_if(rest.begin(), rest.end(), IsJoker);
      if (joker == rest.end()) break;
      const auto place = std::min(position, static_cast<int>(meld.cards.size()));
      meld.cards.insert(meld.cards.begin() + place, *joker);
      rest.erase(joker);
    }
  }
  std::erase_if(melds, [](const Meld& meld) { return meld.cards.empty(); });
  std::stable_sort(melds.begin(), melds.end(), [](const Meld& left, const Meld& right) {
    return RommeCardComparer::CompareBySequencesAcesAtEnd(left.cards.front(), right.cards.front());
  });
  RommeCards result;
  for (const Meld& meld : melds) result.insert(result.end(), meld.cards.begin(), meld.cards.end());
  for (const RommeCardVo& card : result) Remove(rest, card.Id);
  const RommeCards remaining = SortBy(rest, RommeCardComparer::CompareBySequencesAcesAtEnd);
  result.insert(result.end(), remaining.begin(), remaining.end());
  return result;
}

void RemoveDuplicates(std::vector<Meld>& melds, const std::vector<Meld>& check) {
  std::erase_if(melds, [&](const Meld& meld) {
    return std::any_of(check.begin(), check.end(), [&](const Meld& other) {
      return meld.cards == other.cards && base::ContainsAll(other.jokerPositions, meld.jokerPositions);
    });
  });
}

RommeCards GetJokers(const RommeCards& cards) {
  RommeCards jokers;
  std::copy_if(cards.begin(), cards.end(), std::back_inserter(jokers), IsJoker);
  return jokers;
}

void RemoveJokers(std::vector<Meld>& melds) {
  for (Meld& meld : melds) std::erase_if(meld.cards, IsJoker);
}

bool IsSubset(const std::vector<Meld>& melds, const Meld& meld) {
  const auto sameId = [](const RommeCardVo& left, const RommeCardVo& right) { return left.Id == right.Id; };
  return std::any_of(melds.begin(), melds.end(), [&](const Meld& other) {
    const auto first = std::find_if(other.cards.begin(), other.cards.end(), HasId(meld.cards.front().Id));
    if (first == other.cards.begin() || other.cards.end() - first < std::ssize(meld.cards)) return false;
    return std::equal(meld.cards.begin(), meld.cards.end(), first, sameId);
  });
}

std::string ToMeldListString(const std::vector<RommeCards>& melds) {
  std::string text = fmt::format("{}\n[", melds.size());
  for (const RommeCards& cards : melds) text += "\n\t" + ItemText(cards) + " ";
  return text + "\n]";
}

std::string ToMeldListString(const std::vector<Meld>& melds) {
  std::string text = fmt::format("Melds: {}\n[", melds.size());
  for (const Meld& meld : melds)
    text += fmt::format("\n\t{} - Jo: {}", ItemText(meld.cards), base::ToItemString(meld.jokerPositions));
  return text + "\n]";
}

std::string ToString(const MeldNode& node) {
  return fmt::format("{} => {} ({})", node.parent ? ToString(*node.parent) : "root", ItemText(node.meld.cards),
                     node.jokerCount);
}

}  // namespace RommeSharedSortUtils
}  // namespace romme
