#include "rules/romme/round.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <set>

#include "rules/romme/automatic_player.h"
#include "rules/romme/best_melds.h"
#include "rules/romme/card_text.h"
#include "rules/romme/deal.h"
#include "rules/romme/open_places.h"
#include "rules/romme/score_sheet.h"
#include "rules/romme/sorting.h"

namespace romme {
namespace {

using namespace RommeSharedCoreGameUtils;
using Kind = Move::Kind;

const RoundOptions Casual = RoundOptions::Of(RommeRuleSet::Casual);
const RoundOptions Classic = RoundOptions::Of(RommeRuleSet::Classic);

// Takes cards as text. Their ids start at 0 in the draw pile, at 20 in the discard pile, at 40 and 60 in the hands, and
// at 80, 90 and so on in the melds.
Table MakeTable(const char* draw, const char* discard, std::vector<const char*> hands,
                std::vector<const char*> melds = {}) {
  Table table{ParseCards(draw, 0), ParseCards(discard, 20), {}, {}};
  for (const char* hand : hands)
    table.Hands.push_back(ParseCards(hand, 40 + 20 * static_cast<int>(table.Hands.size())));
  for (const char* meld : melds)
    table.Melds.push_back(ParseCards(meld, 80 + 10 * static_cast<int>(table.Melds.size())));
  return table;
}

Move Draw(DrawCardType source = DrawCardType::DrawFromDrawPile) {
  return {.kind = Kind::Draw, .source = source};
}
Move Lay(std::vector<int> cards) {
  return {.kind = Kind::CreateMeld, .cardIds = std::move(cards)};
}
Move Add(int card, int meld, int position, int joker = -1) {
  return {.kind = Kind::ExtendMeld, .cardIds = {card}, .meldIndex = meld, .position = position, .jokerId = joker};
}
Move Discard(int card) {
  return {.kind = Kind::Discard, .cardIds = {card}};
}
constexpr auto Open = DrawCardType::DrawFromDiscardPile;

TEST(RommeRoundTest, ATurnIsADrawAndADiscardWithMeldsBetween) {
  Round round(MakeTable("2C 3C 4C", "9D", {"5H 6H 7H KD QD", "2S 3S"}), 0, Casual);
  EXPECT_FALSE(round.Apply(Discard(40))) << "before the draw";
  EXPECT_TRUE(round.Apply(Draw()));
  EXPECT_FALSE(round.Apply(Draw(Open))) << "twice";
  EXPECT_FALSE(round.Apply(Lay({41, 40, 42}))) << "in another order";
  EXPECT_FALSE(round.Apply(Lay({40, 40, 42}))) << "a card twice";
  EXPECT_FALSE(round.Apply(Lay({60, 61, 42}))) << "cards of others";
  EXPECT_TRUE(round.Apply(Lay({40, 41, 42})));
  EXPECT_FALSE(round.Apply(Discard(40))) << "it is on the table";
  EXPECT_TRUE(round.Apply({.kind = Kind::TakeBack}));
  EXPECT_FALSE(round.Apply({.kind = Kind::TakeBack}));
  EXPECT_TRUE(round.Apply(Discard(40))) << "it is back";
  EXPECT_EQ(round.ActiveSeat(), 1);
  EXPECT_TRUE(round.Piles().Melds.empty());
}

TEST(RommeRoundTest, OneCardStaysForTheDiscard) {
  Round round(MakeTable("2C 8H", "9D", {"5H 6H 7H", "2S 3S 4D"}, {"9H TH JH"}), 0, Casual);
  EXPECT_TRUE(round.Apply(Draw()));
  EXPECT_TRUE(round.Apply(Lay({40, 41, 42})));
  EXPECT_FALSE(round.Apply(Add(1, 0, 0))) << "the last card";
  EXPECT_TRUE(round.Apply(Discard(1)));
  EXPECT_TRUE(round.IsOver());
  EXPECT_EQ(round.Winner(), 0);
  EXPECT_FALSE(round.IsHandRummy());
}

TEST(RommeRoundTest, StrictRulesBindTheMovesOnTheTable) {
  const Table deal = MakeTable("2C 3C", "8H", {"7S 8S 9S KD 6C JO", "2S 3S"}, {"5H 6H 7H", "5C JO 7C"});
  struct Case {
    const char* what;
    RoundOptions options;
    std::vector<Move> before;
    Move move;
    bool isAllowed;
  };
  const Move swap = Add(44, 1, 1, 91);
  const Move takeBack{.kind = Kind::TakeBack};
  for (const Case& is : {
           Case{"a lay-off without a meld", Casual, {}, Add(20, 0, 3), true},
           Case{"a lay-off without a meld", Classic, {}, Add(20, 0, 3), false},
           Case{"a lay-off after a meld", Classic, {Lay({40, 41, 42})}, Add(20, 0, 3), true},
           Case{"a lay-off after it went back", Classic, {Lay({40, 41, 42}), takeBack}, Add(20, 0, 3), false},
           Case{"at the wrong end", Casual, {}, Add(20, 0, 0), false},
           Case{"the open card goes back", Casual, {}, Discard(20), true},
           Case{"the open card goes back", Classic, {}, Discard(20), false},
           Case{"another card than the taken joker", Casual, {swap}, Discard(43), true},
           Case{"another card than the taken joker", Classic, {Lay({40, 41, 42}), swap}, Discard(43), false},
           Case{"the taken joker itself", Classic, {Lay({40, 41, 42}), swap}, Discard(91), true},
           Case{"after the joker is laid", Classic, {Lay({40, 41, 42}), swap, Add(91, 0, 3)}, Discard(43), true},
           Case{"after his own joker is laid", Classic, {Lay({40, 41, 42}), swap, Add(45, 0, 3)}, Discard(43), true},
           Case{"a joker that isn't there", Casual, {}, Add(44, 1, 1, 90), false},
       }) {
    Round round(deal, 0, is.options);
    ASSERT_TRUE(round.Apply(Draw(Open)));
    for (const Move& move : is.before) ASSERT_TRUE(round.Apply(move)) << is.what;
    EXPECT_EQ(round.Apply(is.move), is.isAllowed) << is.what;
  }
}

TEST(RommeRoundTest, TheDiscardPileIsDrawnFromOnce) {
  rules::CoreGameRandom random(1);
  Round round(MakeTable("2C", "8H 9H", {"7S 8D QC", "2S 5S 8C"}), 0, Casual);
  round.Apply(Draw());
  round.Apply(Discard(40));
  ASSERT_TRUE(round.MustShuffle());
  EXPECT_FALSE(round.Apply(Draw(Open))) << "first the cards are shuffled";
  round.Shuffle(random);
  EXPECT_EQ(round.Piles().DrawPile.size(), 2u);
  EXPECT_EQ(round.Piles().DiscardPile.front().Id, 40);
  while (!round.IsOver()) {
    ASSERT_TRUE(round.Apply(Draw()));
    ASSERT_TRUE(round.Apply(Discard(round.Hand().back().Id)));
  }
  EXPECT_EQ(round.Winner(), 1) << "15 points against 20";
  ScoreSheet sheet(RommeRuleSet::Casual, 2, 2);
  sheet.Enter(round);
  const int left = PointsOf(round.Piles().Hands[0]);
  EXPECT_THAT(sheet.Results()[0].RoundScores, testing::ElementsAre(-left, left));
  EXPECT_THAT(sheet.Results()[0].FinalPlacement, testing::ElementsAre(1, 0));
  EXPECT_THAT(sheet.Results()[1].FinalPlacement, testing::ElementsAre(-1, -1));
}

TEST(RommeRoundTest, OfEqualHandsTheNextOneWins) {
  Round round(MakeTable("2C", "", {"KD QD KS", "5H 6D 9S", "5S 6C 9D"}), 0, RoundOptions{});
  EXPECT_TRUE(round.Apply(Draw()));
  EXPECT_TRUE(round.Apply(Discard(0)));
  ASSERT_TRUE(round.IsOver());
  EXPECT_EQ(round.Winner(), 1);
}

TEST(RommeRoundTest, EndsWhenNoCardCanHelp) {
  const char* fullSet = "7H 7S 7C 7D";
  Round stuck(MakeTable("2C 3C 4C", "8H", {"KS", "QD"}, {fullSet}), 0, Casual);
  stuck.Apply(Draw());
  stuck.Apply(Discard(2));
  EXPECT_TRUE(stuck.IsOver());
  // The joker that the seven frees fits the run.
  Round open(MakeTable("2C 3C 7D", "8H", {"KS", "QD"}, {"7H 7S 7C JO", "AD 2D 3D"}), 0, Casual);
  open.Apply(Draw());
  open.Apply(Discard(2));
  EXPECT_FALSE(open.IsOver());
}

RommeCards AllFaces() {
  std::string text = "JO";
  for (const char rank : std::string("A23456789TJQK"))
    for (const char suit : std::string("DHSC")) text += {' ', rank, suit};
  return ParseCards(text, 1000);
}

// For every meld that comes up in play, `OpenPlaces` gives the same answers as the slower functions of the rules.
TEST(RommeOpenPlacesTest, AgreeWithTheRulesOfMelds) {
  const RommeCards faces = AllFaces();
  rules::CoreGameRandom random(5);
  for (int count = 0; count < 40; ++count) {
    Round round(DealCards(3, random), 0, Casual);
    while (!round.IsOver() && !round.MustShuffle()) ASSERT_TRUE(round.Apply(ChooseMove(round)));
    for (const RommeCards& meld : round.Piles().Melds) {
      const OpenPlaces places(meld);
      const bool isSet = GetMeldSetState(meld) == MeldState::ValidSet;
      for (const RommeCardVo& card : faces) {
        int joker = -1;
        for (int place = static_cast<int>(meld.size()) - 1; place >= 0; --place)
          if (CanReplaceCardAtPosition(meld, card, place)) joker = place;
        ASSERT_EQ(places.JokerFor(card), joker) << ToText(meld) << " " << ToText({card});
        ASSERT_EQ(places.TakesAtEnd(card), CanAppendCard(meld, card)) << ToText(meld) << " " << ToText({card});
        ASSERT_EQ(places.TakesAtStart(card), !isSet && CanPrependCard(meld, card)) << ToText(meld);
      }
    }
  }
}

TEST(RommeAutomaticPlayerTest, EasyOnesLoseMostRounds) {
  rules::CoreGameRandom random(1);
  int won = 0;
  for (int count = 0; count < 200; ++count) {
    Round round(DealCards(2, random), count % 2, Classic);
    while (!round.IsOver()) {
      if (round.MustShuffle()) round.Shuffle(random);
      const Skill skill = round.ActiveSeat() == 0 ? Skill::Easy : Skill::Good;
      if (round.Apply(ChooseMove(round, skill))) continue;
      round.Apply({.kind = Kind::TakeBack});
      ASSERT_TRUE(round.Apply(ChooseDiscard(round, skill)));
    }
    won += round.Winner() == 0;
  }
  EXPECT_LT(won, 80);
}

TEST(RommeBestMeldsTest, FindNoLessThanTheSortButton) {
  rules::CoreGameRandom random(3);
  const auto pointsOf = [](const std::vector<RommeCards>& melds) {
    int points = 0;
    for (const RommeCards& meld : melds) points += PointsOf(meld);
    return points;
  };
  for (int count = 0; count < 300; ++count) {
    const RommeCards hand = DealCards(3, random).Hands[0];
    const auto melds = FindBestMelds(hand);
    std::set<int> ids;
    for (const RommeCards& meld : melds) {
      EXPECT_TRUE(IsMeldStateValidAndComplete(meld)) << ToText(meld);
      for (const RommeCardVo& card : meld) EXPECT_TRUE(ids.insert(card.Id).second);
    }
    std::vector<RommeCards> sorted;
    for (const HandMeld& meld : GetHandMelds(RommeSharedSortUtils::GetBestSort(hand, 4))) sorted.push_back(meld.Cards);
    EXPECT_GE(pointsOf(melds), pointsOf(sorted)) << ToText(hand);
  }
  EXPECT_TRUE(FindBestMelds(ParseCards("5H 6H 7H")).empty()) << "one card stays for the discard";
}

// Expects each id once, and each face as often as the decks have it, wherever the cards are.
void CheckCards(const Table& table) {
  std::set<int> ids;
  std::multiset<std::string> faces;
  const auto count = [&](const RommeCards& cards) {
    for (const RommeCardVo& card : cards) {
      ids.insert(card.Id);
      faces.insert(ToText({card}));
    }
  };
  count(table.DrawPile);
  count(table.DiscardPile);
  for (const RommeCards& hand : table.Hands) count(hand);
  for (const RommeCards& meld : table.Melds) count(meld);
  ASSERT_EQ(ids.size(), 110u);
  ASSERT_EQ(faces.size(), 110u);
  for (const std::string& face : faces) ASSERT_EQ(faces.count(face), face == "JO" ? 6u : 2u) << face;
}

// Some move, mostly one that a person could make.
Move AnyMove(const Round& round, rules::CoreGameRandom& random) {
  if (random.Next(3) == 0) return ChooseMove(round);
  if (!round.HasDrawn()) return Draw(random.Next(2) == 0 ? Open : DrawCardType::DrawFromDrawPile);
  const auto anyCard = [&] { return round.Hand()[random.Next(std::uint64_t{0}, round.Hand().size())].Id; };
  switch (random.Next(8)) {
    case 0:
      return {.kind = Kind::TakeBack};
    case 1:
      return Discard(anyCard());
    case 2:
      return Lay({anyCard(), anyCard(), anyCard()});
    default: {
      const int meld = random.Next(static_cast<int>(round.Piles().Melds.size()) + 1);
      if (meld == static_cast<int>(round.Piles().Melds.size())) return Add(anyCard(), meld, 0);
      const RommeCards& cards = round.Piles().Melds[static_cast<std::size_t>(meld)];
      const auto joker =
          std::find_if(cards.begin(), cards.end(), [](const auto& card) { return card.Rank == RommeRank::Joker; });
      if (joker != cards.end()) return Add(anyCard(), meld, 1, joker->Id);
      return Add(anyCard(), meld, random.Next(2) == 0 ? 0 : static_cast<int>(cards.size()));
    }
  }
}

TEST(RommeRoundTest, KeepsEveryCardWhateverIsTried) {
  rules::CoreGameRandom random(7);
  for (int count = 0; count < 60; ++count) {
    Round round(DealCards(2 + count % 2, random), 0, count % 4 < 2 ? Casual : Classic);
    for (int moves = 0; !round.IsOver(); ++moves) {
      ASSERT_LT(moves, 20000);
      if (round.MustShuffle()) round.Shuffle(random);
      round.Apply(AnyMove(round, random));
      CheckCards(round.Piles());
    }
    ASSERT_GE(round.Winner(), 0);
  }
}

TEST(RommeDealTest, TheLessonGoesAsItIsTold) {
  rules::CoreGameRandom random(1);
  for (const RoundOptions& options : {Casual, Classic}) {
    const Table deal = DealLesson(3, 0, random);
    CheckCards(deal);
    const auto textOf = [&](int seat, int id) {
      for (const RommeCardVo& card : deal.Hands[static_cast<std::size_t>(seat)])
        if (card.Id == id) return ToText({card});
      return std::string{};
    };
    EXPECT_EQ(textOf(0, 12) + textOf(0, 43) + textOf(0, 29) + textOf(0, 16), "8D2CJC8S");
    EXPECT_EQ(textOf(1, 0) + textOf(2, 100) + ToText({deal.DrawPile.back()}), "JOTS6C");
    EXPECT_EQ(deal.DrawPile.back().Id, 55);

    Round round(deal, 0, options);
    std::vector<std::vector<Move>> moves;
    for (int seat = 0; seat < 3; ++seat) moves.push_back(MovesInLesson(deal, seat));
    while (!round.IsOver()) {
      auto& own = moves[static_cast<std::size_t>(round.ActiveSeat())];
      ASSERT_FALSE(own.empty());
      ASSERT_TRUE(round.Apply(own.front()));
      own.erase(own.begin());
    }
    EXPECT_EQ(round.Winner(), 0);
  }
  for (int seats = 2; seats <= 3; ++seats) {
    const Table other = DealLesson(seats, 1, random);
    CheckCards(other);
    EXPECT_EQ(other.Hands[1][1].Id, 12);
  }
}

}  // namespace
}  // namespace romme
