#include "rules/card.h"

#include <gtest/gtest.h>

#include "base/json.h"

namespace rules {
namespace {

enum class Suit { Undefined = -1, Heart };
BOOST_DESCRIBE_ENUM(Suit, Undefined, Heart)
enum class Rank { Undefined = -1, Ace, Two };
BOOST_DESCRIBE_ENUM(Rank, Undefined, Ace, Two)
enum class PileType { Discard, Meld };
BOOST_DESCRIBE_ENUM(PileType, Discard, Meld)

using TestCard = CardVo<Suit, Rank>;
using TestPile = Pile<TestCard, PileType>;

std::shared_ptr<TestCard> MakeCard(int id, Rank rank = Rank::Ace) {
  return std::make_shared<TestCard>(TestCard{id, rank, Suit::Heart});
}

std::vector<int> Ids(const TestPile& pile) {
  std::vector<int> ids;
  for (const auto& card : pile.GetCards()) ids.push_back(card->Id);
  return ids;
}

TEST(CardTest, AHiddenFaceStaysOffTheWire) {
  const base::JsonProfile profile{.writeDefaults = false};
  const TestCard hidden{0, Rank::Undefined, Suit::Undefined};
  EXPECT_EQ(base::ToJson(hidden, profile), R"({"Id":0})");
  EXPECT_EQ(base::FromJson<TestCard>(R"({"Id":0})", profile).Rank, Rank::Undefined);
}

TEST(PileTest, TellsCardsByIdAndByObject) {
  TestPile pile;
  EXPECT_EQ(pile.GetTopCard(), nullptr);
  const auto first = MakeCard(1);
  pile.AddCards({first, MakeCard(2, Rank::Two), MakeCard(3)});
  pile.AddCard(MakeCard(1));
  EXPECT_EQ(Ids(pile), (std::vector{1, 2, 3}));
  pile.AppendCard(MakeCard(1));
  pile.RemoveCard(first);
  EXPECT_EQ(Ids(pile), (std::vector{2, 3, 1}));
  pile.AppendCard(MakeCard(1));
  pile.RemoveCard(1);
  EXPECT_EQ(Ids(pile), (std::vector{2, 3}));

  EXPECT_EQ(pile.ReplaceCardAtPosition(MakeCard(9), 0)->Id, 2);
  pile.AddCardAtPositionIndex(MakeCard(8), 2);
  EXPECT_EQ(Ids(pile), (std::vector{9, 3, 8}));
  EXPECT_THROW(pile.AddCardAtPositionIndex(MakeCard(7), 4), base::Error);
  EXPECT_THROW(pile.ReplaceCardAtPosition(MakeCard(7), 3), base::Error);
  EXPECT_THROW(pile.GetCardAtPositionIndex(-1), base::Error);
  EXPECT_EQ(Ids(pile), (std::vector{9, 3, 8}));
  EXPECT_FALSE(pile.HasCard(Rank::Two, Suit::Heart));
  EXPECT_EQ(base::ToJson(pile), R"({"Type":0,"Index":0})");
}

struct Snapshot {
  TestPile Pile;
  std::vector<TestCard> Cards;
  std::string GetCustomHashCode() const {
    return rules::GetCustomHashCode(Pile.Type, Pile.Index, Cards, Pile.Type == PileType::Meld);
  }
};

TEST(CustomHashTest, MatchesTheFingerprintsOfThePeer) {
  EXPECT_EQ(MakeCard(5)->GetCustomHashCode(), "5No7f7vOI0XXdysGdKMY1Q==");
  EXPECT_EQ(GetCustomHashCode(static_cast<const TestCard*>(nullptr)), "");
  const std::vector cards{TestCard{12}, TestCard{5}};
  EXPECT_EQ(GetCustomHashCode(PileType::Meld, 0, cards, true), "/v8N0g0oAHduML2ZLuHV6Q==");
  EXPECT_EQ(GetCustomHashCode(PileType::Discard, 0, cards, false), "z5r1UXg0dUsTBUAEapeinQ==");
  EXPECT_EQ(GetCustomHashCode(PileType::Meld, -1, cards, true), "");
  EXPECT_EQ(GetCustomHashCode(std::vector<Snapshot>{}), "1B2M2Y8AsgTpgAmY7PhCfg==");
}

TEST(CustomHashTest, TheOrderOfPilesDoesNotCountTheirNumberDoes) {
  Snapshot first{{}, {TestCard{1}}};
  Snapshot second{{}, {TestCard{2}}};
  second.Pile.Type = first.Pile.Type = PileType::Meld;
  second.Pile.Index = 1;
  const std::string code = GetCustomHashCode(std::vector{first, second});
  EXPECT_EQ(GetCustomHashCode(std::vector{second, first}), code);
  std::swap(first.Pile.Index, second.Pile.Index);
  EXPECT_NE(GetCustomHashCode(std::vector{first, second}), code);
}

}  // namespace
}  // namespace rules
