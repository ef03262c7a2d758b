#pragma once

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "base/error.h"
#include "base/log.h"
#include "base/record.h"
#include "rules/custom_hash.h"

namespace rules {

// A card as it is sent. Rank and suit are undefined (-1) if the receiver may not see its face.
template <class TSuitEnum, class TRankEnum>
struct CardVo {
  static_assert(std::is_enum_v<TSuitEnum> && std::is_enum_v<TRankEnum>);

  std::int32_t Id = 0;
  TRankEnum Rank{};
  TSuitEnum Suit{};

  std::string GetCustomHashCode() const { return rules::GetCustomHashCode(*this); }
  bool operator==(const CardVo&) const = default;

  BOOST_DESCRIBE_CLASS(CardVo, (), (Id, Rank, Suit), (), ())
};

template <class TSuitEnum, class TRankEnum>
constexpr auto FactsOf(const CardVo<TSuitEnum, TRankEnum>*) {
  using Card = CardVo<TSuitEnum, TRankEnum>;
  return std::tuple{base::DeclaredDefault<&Card::Id, std::int32_t>{-1},
                    base::DeclaredDefault<&Card::Rank, std::int32_t>{-1},
                    base::DeclaredDefault<&Card::Suit, std::int32_t>{-1}};
}

// An ordered pile, its top at the end of the list. Only its type and index are serialized. The cards are shared, so
// "the same card" means the same object.
template <Card TCard, class TPileEnum>
class Pile {
 public:
  using CardPointer = std::shared_ptr<TCard>;
  using RankType = std::remove_cvref_t<decltype(std::declval<TCard>().Rank)>;
  using SuitType = std::remove_cvref_t<decltype(std::declval<TCard>().Suit)>;

  TPileEnum Type{};
  // Tells piles of the same type apart: the seat, for example, or the number of the meld.
  std::int32_t Index = 0;

  virtual ~Pile() = default;

  bool HasCard(const TCard& card) const { return HasCard(card.Id); }
  bool HasCard(std::int32_t id) const { return GetCardById(id) != nullptr; }
  bool HasCard(RankType rank, SuitType suit) const { return GetFirstCardBySuitAndRank(suit, rank) != nullptr; }

  // Ignores a card whose id is already there, and logs a warning.
  void AddCard(CardPointer card) {
    if (HasCard(card->Id)) {
      base::LogWarning("card with id {} already exists on pile {} with index {}", card->Id, base::NameOf(Type), Index);
      return;
    }
    AppendCard(std::move(card));
  }
  void AddCards(const std::vector<CardPointer>& more) { cards.insert(cards.end(), more.begin(), more.end()); }
  void AppendCard(CardPointer card) { cards.push_back(std::move(card)); }
  void PrependCard(CardPointer card) { cards.insert(cards.begin(), std::move(card)); }
  void AddCardAtPositionIndex(CardPointer card, std::int32_t position) {
    CheckPosition(position, cards.size() + 1);
    cards.insert(cards.begin() + position, std::move(card));
  }

  // Only this object; a second card with its id stays.
  void RemoveCard(const CardPointer& card) {
    const auto found = std::find(cards.begin(), cards.end(), card);
    if (found != cards.end()) cards.erase(found);
  }
  void RemoveCard(std::int32_t id) {
    std::erase_if(cards, [id](const CardPointer& card) { return card->Id == id; });
  }
  // Returns the replaced card.
  CardPointer ReplaceCardAtPosition(CardPointer card, std::int32_t position) {
    CardPointer removed = GetCardAtPositionIndex(position);
    cards[static_cast<std::size_t>(position)] = std::move(card);
    return removed;
  }

  // Null where there is none.
  CardPointer GetTopCard() const { return cards.empty() ? nullptr : cards.back(); }
  CardPointer GetCardById(std::int32_t id) const {
    return First([id](const TCard& card) { return card.Id == id; });
  }
  CardPointer GetFirstCardBySuitAndRank(SuitType suit, RankType rank) const {
    return First([&](const TCard& card) { return card.Suit == suit && card.Rank == rank; });
  }
  const CardPointer& GetCardAtPositionIndex(std::int32_t position) const {
    CheckPosition(position, cards.size());
    return cards[static_cast<std::size_t>(position)];
  }
  std::vector<CardPointer> GetCardsByRank(RankType rank) const {
    std::vector<CardPointer> found;
    std::copy_if(cards.begin(), cards.end(), std::back_inserter(found),
                 [rank](const CardPointer& card) { return card->Rank == rank; });
    return found;
  }
  std::vector<CardPointer>& GetCards() { return cards; }
  const std::vector<CardPointer>& GetCards() const { return cards; }
  std::int32_t GetCardsAmount() const { return static_cast<std::int32_t>(cards.size()); }

  // The rules of the game. The methods above don't check them: the code that moves a card does.
  virtual bool CanAppendCard(const TCard&) const { return false; }
  virtual bool CanPrependCard(const TCard&) const { return false; }
  virtual bool CanReplaceCardAtPosition(const TCard&, std::int32_t) const { return false; }

  BOOST_DESCRIBE_CLASS(Pile, (), (Type, Index), (), ())

 protected:
  std::vector<CardPointer> cards;

 private:
  template <class Condition>
  CardPointer First(Condition condition) const {
    const auto found =
        std::find_if(cards.begin(), cards.end(), [&](const CardPointer& card) { return condition(*card); });
    return found == cards.end() ? nullptr : *found;
  }
  static void CheckPosition(std::int32_t position, std::size_t end) {
    if (position < 0 || static_cast<std::size_t>(position) >= end)
      throw base::Error(fmt::format("No card position {}", position));
  }
};

}  // namespace rules
