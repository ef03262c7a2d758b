#include "rules/romme/best_melds.h"

#include <algorithm>
#include <array>

#include "rules/romme/melds.h"

namespace romme {
namespace {

constexpr int Ranks = 13;
constexpr int Suits = 4;
// The kind of a joker in a meld.
constexpr int Joker = -1;

struct MeldKinds {
  std::array<int, Ranks + 1> kinds{};
  int size = 0;

  void Add(int kind) { kinds[static_cast<std::size_t>(size++)] = kind; }
};

int KindOf(const RommeCardVo& card) {
  return static_cast<int>(card.Suit) * Ranks + static_cast<int>(card.Rank) - 1;
}

// Goes through the hand kind by kind, and tries every meld that starts with that kind, as well as none.
class Search {
 public:
  explicit Search(const RommeCards& hand) : cardsToLay(static_cast<int>(hand.size()) - 1) {
    for (const RommeCardVo& card : hand) {
      if (card.Rank == RommeRank::Joker) {
        ++jokers;
      } else {
        ++Count(KindOf(card));
      }
    }
    Try(0);
  }

  const std::vector<MeldKinds>& Best() const { return best; }

 private:
  int& Count(int kind) { return counts[static_cast<std::size_t>(kind)]; }

  void Try(int kind) {
    while (kind < Ranks * Suits && Count(kind) == 0) ++kind;
    if (kind == Ranks * Suits) {
      if (value <= bestValue) return;
      bestValue = value;
      best = chosen;
      return;
    }
    TryRuns(kind);
    TrySets(kind);
    // An ace that is skipped here may still end a run.
    Try(kind + 1);
  }

  void TryRuns(int first) {
    const int suit = first / Ranks * Ranks;
    MeldKinds run;
    int missing = 0;
    for (int position = first - suit; position <= Ranks; ++position) {
      const int kind = suit + position % Ranks;
      // From ace to ace, a run needs two of them.
      const bool isThere = Count(kind) > (position == Ranks && first == suit ? 1 : 0);
      if (!isThere && ++missing > jokers) return;
      run.Add(isThere ? kind : Joker);
      if (run.size < RommeSharedCoreGameUtils::MinMeldCardAmount) continue;
      // Jokers that end a longer run can be added later.
      const bool needsJoker = run.size == RommeSharedCoreGameUtils::MinMeldCardAmount;
      if (2 * missing <= run.size && (isThere || needsJoker)) Lay(run, missing, first);
    }
    // No card follows the ace, so the joker goes below the king.
    if (run.size == 2 && missing == 0 && jokers > 0) {
      MeldKinds top;
      top.Add(Joker);
      top.Add(run.kinds[0]);
      top.Add(run.kinds[1]);
      Lay(top, 1, first);
    }
  }

  void TrySets(int first) {
    std::array<int, Suits> others{};
    unsigned count = 0;
    for (int kind = first + Ranks; kind < Ranks * Suits; kind += Ranks)
      if (Count(kind) > 0) others[count++] = kind;
    for (unsigned choice = 1; choice < 1u << count; ++choice) {
      MeldKinds set;
      set.Add(first);
      for (unsigned index = 0; index < count; ++index)
        if (choice >> index & 1) set.Add(others[index]);
      const int missing = std::max(0, RommeSharedCoreGameUtils::MinMeldCardAmount - set.size);
      if (missing > jokers) continue;
      if (missing > 0) set.Add(Joker);
      Lay(set, missing, first);
    }
  }

  // Lays the meld, and continues the search with the remaining cards.
  void Lay(const MeldKinds& meld, int usedJokers, int kind) {
    if (meld.size > cardsToLay) return;
    const int before = value;
    for (int index = 0; index < meld.size; ++index) {
      const int card = meld.kinds[static_cast<std::size_t>(index)];
      if (card != Joker) --Count(card);
      value += ValueOf(card);
    }
    jokers -= usedJokers;
    cardsToLay -= meld.size;
    chosen.push_back(meld);
    Try(kind);
    chosen.pop_back();
    cardsToLay += meld.size;
    jokers += usedJokers;
    value = before;
    for (int index = 0; index < meld.size; ++index)
      if (const int card = meld.kinds[static_cast<std::size_t>(index)]; card != Joker) ++Count(card);
  }

  static int ValueOf(int kind) {
    return RommeCoreGameSettings::RankScoreValues(kind == Joker ? RommeRank::Joker
                                                                : static_cast<RommeRank>(kind % Ranks + 1));
  }

  std::array<int, Ranks * Suits> counts{};
  int jokers = 0;
  int cardsToLay;
  int value = 0;
  std::vector<MeldKinds> chosen;
  std::vector<MeldKinds> best;
  int bestValue = 0;
};

}  // namespace

std::vector<RommeCards> FindBestMelds(const RommeCards& hand) {
  const Search search(hand);
  std::vector<RommeCards> melds;
  RommeCards rest;
  if (!search.Best().empty()) rest = hand;
  for (const MeldKinds& kinds : search.Best()) {
    RommeCards& meld = melds.emplace_back();
    for (int index = 0; index < kinds.size; ++index) {
      const int kind = kinds.kinds[static_cast<std::size_t>(index)];
      const auto card = std::find_if(rest.begin(), rest.end(), [kind](const RommeCardVo& other) {
        return other.Rank == RommeRank::Joker ? kind == Joker : kind == KindOf(other);
      });
      meld.push_back(*card);
      rest.erase(card);
    }
  }
  return melds;
}

}  // namespace romme
