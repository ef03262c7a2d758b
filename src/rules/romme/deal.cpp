#include "rules/romme/deal.h"

#include <algorithm>
#include <array>

#include "rules/romme/card_text.h"

namespace romme {
namespace {

using Settings = RommeCoreGameSettings;

RommeCards NewDeck() {
  RommeCards deck;
  for (int copy = 0; copy < Settings::NumberOfCardDecks; ++copy)
    for (int suit = 0; suit < 4; ++suit)
      for (int rank = 1; rank <= 13; ++rank)
        deck.push_back({-1, static_cast<RommeRank>(rank), static_cast<RommeSuit>(suit)});
  deck.resize(Settings::NumberOfCards, {-1, RommeRank::Joker, RommeSuit::Undefined});
  return deck;
}

struct KnownId {
  std::size_t place;
  int id;
};
struct KnownCards {
  const char* cards;
  std::vector<KnownId> ids;
};

// In the order in which they are dealt, the pupil's hand first.
const std::array<KnownCards, 3> LessonHands{
    {{"KH 8D TH 2C 6D 7S QH KC JC 6H 8S KS JH", {{1, 12}, {3, 43}, {8, 29}, {10, 16}}},
     {"TC 5D 4H JO 9S 2D QC 8H 3C 7D JD 5S AS", {{3, 0}}},
     {"3D 4S QD TS 3H 7C 2H 8C 5H 3S AD 4C JH", {{3, 100}}}}};
const KnownCards LessonDiscard{"5C", {}};
// From the top down.
const KnownCards LessonDraws{"6C 9D 2S", {{0, 55}}};

// Takes known cards out of the deck. Those without an id of their own get one at the end.
RommeCards TakeKnown(RommeCards& deck, const KnownCards& known) {
  RommeCards cards = ParseCards(known.cards);
  for (RommeCardVo& card : cards) {
    card.Id = -1;
    deck.erase(std::find(deck.begin(), deck.end(), card));
  }
  for (const auto& [place, id] : known.ids) cards[place].Id = id;
  return cards;
}

void GiveFreeIds(Table& table) {
  std::vector<RommeCards*> piles{&table.DrawPile, &table.DiscardPile};
  for (RommeCards& hand : table.Hands) piles.push_back(&hand);
  std::array<bool, Settings::NumberOfCards> isTaken{};
  for (const RommeCards* pile : piles)
    for (const RommeCardVo& card : *pile)
      if (card.Id >= 0) isTaken[static_cast<std::size_t>(card.Id)] = true;
  int next = 0;
  for (RommeCards* pile : piles) {
    for (RommeCardVo& card : *pile) {
      if (card.Id >= 0) continue;
      while (isTaken[static_cast<std::size_t>(next)]) ++next;
      card.Id = next++;
    }
  }
}

}  // namespace

Table DealCards(int seats, rules::CoreGameRandom& random) {
  Table table;
  table.DrawPile = NewDeck();
  random.Shuffle(table.DrawPile);
  for (std::size_t index = 0; index < table.DrawPile.size(); ++index)
    table.DrawPile[index].Id = static_cast<int>(index);
  const auto take = [&](int count) {
    RommeCards cards(table.DrawPile.end() - count, table.DrawPile.end());
    table.DrawPile.resize(table.DrawPile.size() - static_cast<std::size_t>(count));
    return cards;
  };
  for (int seat = 0; seat < seats; ++seat) table.Hands.push_back(take(Settings::NumberOfDealCardsPerPlayer));
  table.DiscardPile = take(1);
  return table;
}

Table DealLesson(int seats, int pupil, rules::CoreGameRandom& random) {
  Table table;
  RommeCards deck = NewDeck();
  table.Hands.resize(static_cast<std::size_t>(seats));
  for (int index = 0; index < seats; ++index)
    table.Hands[static_cast<std::size_t>((pupil + index) % seats)] =
        TakeKnown(deck, LessonHands[static_cast<std::size_t>(index)]);
  table.DiscardPile = TakeKnown(deck, LessonDiscard);
  const RommeCards draws = TakeKnown(deck, LessonDraws);
  random.Shuffle(deck);
  table.DrawPile = std::move(deck);
  table.DrawPile.insert(table.DrawPile.end(), draws.rbegin(), draws.rend());
  GiveFreeIds(table);
  return table;
}

std::vector<Move> MovesInLesson(const Table& deal, int seat) {
  using Kind = Move::Kind;
  const auto card = [&](std::size_t ofSeat, std::size_t place) { return deal.Hands[ofSeat][place].Id; };
  const auto own = [&](std::size_t place) { return card(static_cast<std::size_t>(seat), place); };
  if (seat == 1)
    return {{.kind = Kind::Draw},
            {.kind = Kind::CreateMeld, .cardIds = {own(0), own(3), own(6)}},
            {.kind = Kind::Discard, .cardIds = {own(12)}}};
  if (seat == 2)
    return {{.kind = Kind::Draw},
            {.kind = Kind::CreateMeld, .cardIds = {own(0), own(4), own(9)}},
            {.kind = Kind::Discard, .cardIds = {own(3)}}};
  const int drawnSix = deal.DrawPile.back().Id;
  const int drawnTen = card(2, 3);
  const int joker = card(1, 3);
  return {{.kind = Kind::Draw},
          {.kind = Kind::CreateMeld, .cardIds = {own(4), own(9), drawnSix}},
          {.kind = Kind::CreateMeld, .cardIds = {own(0), own(11), own(7)}},
          {.kind = Kind::CreateMeld, .cardIds = {own(2), own(12), own(6)}},
          {.kind = Kind::Discard, .cardIds = {own(1)}},
          {.kind = Kind::Draw, .source = DrawCardType::DrawFromDiscardPile},
          {.kind = Kind::ExtendMeld, .cardIds = {own(8)}, .meldIndex = 3, .position = 1, .jokerId = joker},
          {.kind = Kind::CreateMeld, .cardIds = {own(5), own(10), joker, drawnTen}},
          {.kind = Kind::Discard, .cardIds = {own(3)}}};
}

}  // namespace romme
