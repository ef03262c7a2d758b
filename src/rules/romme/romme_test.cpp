#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/error.h"
#include "rules/romme/card_text.h"
#include "rules/romme/melds.h"
#include "rules/romme/messages.h"
#include "rules/romme/sorting.h"

namespace romme {
namespace {

using namespace RommeSharedCoreGameUtils;
using namespace RommeSharedSortUtils;
using testing::ElementsAre;

TEST(RommeMeldTest, KnowsRuns) {
  struct Case {
    const char* cards;
    MeldState state;
  };
  for (const Case& is : {Case{"AH 2H 3H", MeldState::ValidSequence}, Case{"QH KH AH", MeldState::ValidSequence},
                         Case{"KH AH 2H", MeldState::Invalid}, Case{"5H JO 7H", MeldState::ValidSequence},
                         Case{"5H JO 7S", MeldState::Invalid}, Case{"5H JO 8H", MeldState::Invalid},
                         Case{"5H 6H", MeldState::OpenSequence}, Case{"JO JO 3H", MeldState::OpenSequence},
                         Case{"JO JO 2H", MeldState::Invalid}, Case{"JO JO 4H 5H", MeldState::ValidSequence},
                         Case{"KH JO JO", MeldState::Invalid}, Case{"JO KH AH", MeldState::ValidSequence},
                         Case{"JO JO JO JO", MeldState::Unknown}, Case{"5H ?? 7H", MeldState::Invalid},
                         Case{"AH 2H 3H 4H 5H 6H 7H 8H 9H TH JH QH KH AH", MeldState::ValidSequence},
                         Case{"AH 2H 3H 4H 5H 6H 7H 8H 9H TH JH QH KH AH JO", MeldState::Invalid}})
    EXPECT_EQ(GetMeldSequenceState(ParseCards(is.cards)), is.state) << is.cards;
}

TEST(RommeMeldTest, KnowsSets) {
  struct Case {
    const char* cards;
    MeldState state;
  };
  for (const Case& is : {Case{"7H 7S JO", MeldState::ValidSet}, Case{"7H 7S 7C 7D", MeldState::ValidSet},
                         Case{"7H JO JO 7S", MeldState::ValidSet}, Case{"7H JO JO", MeldState::OpenSet},
                         Case{"7H 7H 7C", MeldState::Invalid}, Case{"7H 7S 8C", MeldState::Invalid},
                         Case{"7H 7S 7C 7D JO", MeldState::Invalid}, Case{"JO JO JO JO", MeldState::TooManyJokersInSet},
                         Case{"JO JO", MeldState::Unknown}, Case{"7H 7S ??", MeldState::Invalid}})
    EXPECT_EQ(GetMeldSetState(ParseCards(is.cards)), is.state) << is.cards;
}

TEST(RommeMeldTest, CardsAreAddedAndJokersReplaced) {
  const RommeCards run = ParseCards("5H JO 7H");
  const auto card = [](const char* text) { return ParseCards(text, 50).front(); };
  EXPECT_TRUE(CanAppendCard(run, card("8H")));
  EXPECT_FALSE(CanAppendCard(run, card("4H")));
  EXPECT_TRUE(CanPrependCard(run, card("4H")));
  EXPECT_TRUE(CanReplaceCardAtPosition(run, card("6H"), 1));
  EXPECT_FALSE(CanReplaceCardAtPosition(run, card("6S"), 1));
  EXPECT_FALSE(CanReplaceCardAtPosition(run, card("5H"), 0));
  EXPECT_FALSE(CanReplaceCardAtPosition(run, card("JO"), 1));
  EXPECT_FALSE(CanReplaceCardAtPosition(run, card("6H"), 3));
  EXPECT_FALSE(CanReplaceCardAtPosition(run, card("6H"), -1));
  EXPECT_FALSE(IsCompleteSetOrSequence(ParseCards("7H 7S 7C")));
  EXPECT_TRUE(IsCompleteSetOrSequence(ParseCards("7H 7S 7C JO")));
  EXPECT_TRUE(IsCompleteSetOrSequence(ParseCards("AH 2H 3H 4H 5H 6H 7H 8H 9H TH JH QH KH")));
  EXPECT_FALSE(IsCompleteSetOrSequence(ParseCards("AH 2H 3H 4H 5H 6H 7H 8H 9H TH JH QH KH AH")));
}

TEST(RommeMeldTest, AJokerStandsForARank) {
  struct Case {
    const char* cards;
    std::size_t joker;
    RommeRank rank;
  };
  for (const Case& is : {Case{"AH JO", 1, RommeRank::Two}, Case{"JO AH", 0, RommeRank::King},
                         Case{"5H JO JO 8H", 1, RommeRank::Six}, Case{"5H JO JO 8H", 2, RommeRank::Seven},
                         Case{"JO JO JO", 1, RommeRank::Joker}, Case{"5H JO", 0, RommeRank::Undefined},
                         Case{"KH JO JO", 2, RommeRank::Undefined}, Case{"JO JO 2H", 0, RommeRank::Undefined}}) {
    const RommeCards cards = ParseCards(is.cards);
    EXPECT_EQ(GetJokerRankInSequence(cards[is.joker], cards), is.rank) << is.cards;
  }
}

// No card of a possible meld is refused, whichever of its cards are chosen first.
TEST(RommeMeldTest, CardsOfAMeldAreChosenInAnyOrder) {
  const auto byId = [](const RommeCardVo& left, const RommeCardVo& right) { return left.Id < right.Id; };
  const std::vector<RommeCardVo> rest = ParseCards("5H 7H 9H KH 7S JO", 100);
  for (const char* meld : {"TH JH QH KH", "5H JO 7H", "AH 2H 3H 4H", "QH KH AH", "JO KH AH", "AH JO JO 4H",
                           "TH JO JO KH AH", "5H JO 7H 8H JO", "7H 7S 7C 7D", "7H JO 7S", "7H JO JO 7S"}) {
    RommeCards order = ParseCards(meld);
    RommeCards hand = order;
    hand.insert(hand.begin(), rest.begin(), rest.end());
    do {
      RommeCards chosen;
      for (const RommeCardVo& card : order) {
        chosen.push_back(card);
        chosen = ArrangeMeld(chosen, hand);
        ASSERT_FALSE(chosen.empty()) << ToText(order) << " at " << ToText({card});
      }
      ASSERT_TRUE(IsMeldStateValidAndComplete(chosen)) << ToText(order) << " as " << ToText(chosen);
    } while (std::next_permutation(order.begin(), order.end(), byId));
  }
}

TEST(RommeMeldTest, ArrangesCardsForAsLongAsTheyCanBecomeAMeld) {
  struct Case {
    const char* hand;
    std::vector<int> chosen;
    const char* arranged;
  };
  for (const Case& is : {
           // The joker stays where the player has put it.
           Case{"5H 6H JO", {3, 1, 2}, "JO 5H 6H"},
           Case{"5H 6H JO", {2, 3, 1}, "5H 6H JO"},
           Case{"JO 5H 6H", {2, 1, 3}, "JO 5H 6H"},
           // But it must fill a gap, even if the hand has the missing card.
           Case{"4H 5H 6H JO", {1, 3, 4}, "4H JO 6H"},
           Case{"TH JH QH", {1, 3}, "TH QH"},
           Case{"TH JO QH", {1, 3}, "TH QH"},
           Case{"AH KH JO", {2, 1, 3}, "JO KH AH"},
           Case{"TH JS QH", {1, 3}, ""},
           Case{"TH QH", {1, 2}, ""},
           Case{"5H JO 8H", {1, 3}, ""},
           Case{"7H 7H 7S", {1, 2}, ""},
           Case{"5H 5H 6H 7H", {1, 4, 2}, ""},
           Case{"7H 7S 9C JO", {1, 2, 3}, ""},
       }) {
    const RommeCards hand = ParseCards(is.hand);
    RommeCards chosen;
    for (const int id : is.chosen) chosen.push_back(hand[static_cast<std::size_t>(id - 1)]);
    EXPECT_EQ(ToText(ArrangeMeld(chosen, hand)), is.arranged) << is.hand;
  }
}

TEST(RommeMeldTest, FindsTheMeldsThatLieTogether) {
  struct Case {
    const char* hand;
    std::vector<std::string> melds;
  };
  for (const Case& is :
       {Case{"5H 6H 7H 8H 2C 9S 9D 9C KD", {"5H 6H 7H 8H", "9S 9D 9C"}},
        // Jokers at the ends are left out if the meld is valid without them.
        Case{"JO 5H 6H 7H JO 2C 9S", {"5H 6H 7H"}}, Case{"5H 6H JO 2C 9S", {"5H 6H JO"}},
        // One card must stay.
        Case{"5H 6H 7H", {}}, Case{"5H 6H 7H 8H", {"5H 6H 7H"}}, Case{"5H 6H 7H 8H 9H", {"5H 6H 7H 8H"}},
        Case{"5H 6H 7H 9S 9D 9C", {"5H 6H 7H", "9S 9D 9C"}}, Case{"5H 6H", {}}}) {
    const auto melds = GetHandMelds(ParseCards(is.hand));
    std::vector<std::string> found;
    for (const HandMeld& meld : melds) {
      EXPECT_EQ(meld.Index, static_cast<int>(found.size()));
      found.push_back(ToText(meld.Cards));
    }
    EXPECT_EQ(found, is.melds) << is.hand;
  }
}

TEST(RommeMeldTest, CopesWithTheSameIdTwice) {
  RommeCards hand = ParseCards("5H 6H 7H 8S 9S TS");
  for (RommeCardVo& card : hand) card.Id = 0;
  EXPECT_THAT(GetHandMelds(hand), testing::SizeIs(testing::Le(2)));
  RommeCards run = ParseCards("QH KH AH");
  run[0].Id = run[1].Id;
  EXPECT_THAT(MoveAcesToBestSpots(run), testing::SizeIs(3));
}

TEST(RommeCardTextTest, RefusesWhatIsNoCard) {
  EXPECT_EQ(ToText(ParseCards(" 5H  TS JO ?? ")), "5H TS JO ??");
  for (const char* text : {"5X", "1H", "5", "10H", "jo"}) EXPECT_THROW(ParseCards(text), base::Error) << text;
}

TEST(RommeMeldTest, HidesFaces) {
  const RommeCards cards = ParseCards("QH", 17);
  EXPECT_EQ(ToString(cards[0]), "17_♥Q");
  EXPECT_EQ(ToString(GetCardVo(cards[0], true)), "17_??");
  EXPECT_EQ(ToString(ParseCards("JO")[0]), "1_☆Jo");
  EXPECT_EQ(GetCardVoList(cards, false), cards);
}

TEST(RommeSortTest, SortsByRunsAndBySets) {
  using namespace RommeCardComparer;
  const auto sort = [](const char* hand, Comparer comparer) { return ToText(SortBy(ParseCards(hand), comparer)); };
  EXPECT_EQ(sort("5H 5D AS JO 2C 5H", CompareBySets), "2C 5D 5H AS 5H JO");
  EXPECT_EQ(sort("KH AH QH 2C", CompareBySequencesAcesAtEnd), "2C QH KH AH");
  EXPECT_EQ(sort("KH AH QH JO 2C", CompareBySequencesAcesAtStart), "2C AH QH KH JO");
  // The later one of two equal cards goes last.
  EXPECT_THAT(SortBy(ParseCards("5H 6H 5H"), CompareBySets).back().Id, 3);
}

TEST(RommeSortTest, AcesJoinTheirRun) {
  const auto move = [](const char* hand) {
    return ToText(MoveAcesToBestSpots(SortBy(ParseCards(hand), RommeCardComparer::CompareBySequencesAcesAtEnd)));
  };
  EXPECT_EQ(move("2D 3D AD"), "AD 2D 3D");
  EXPECT_EQ(move("2D 3D QD KD AD"), "2D 3D QD KD AD");
  EXPECT_EQ(move("2D 3D QD KD AD AD"), "AD 2D 3D QD KD AD");
  EXPECT_EQ(move("2D 4D AD"), "2D 4D AD");
}

TEST(RommeSortTest, LaysOutTheBestMelds) {
  struct Case {
    const char* hand;
    const char* sorted;
  };
  for (const Case& is : {
           Case{"9H 2C 5H 7H KD 6H", "5H 6H 7H 2C 9H KD"},
           // The set is worth more than the run through one of its cards.
           Case{"7H 7S 7D 6H 5H 2C", "7D 7H 7S 2C 5H 6H"},
           // Of equal melds, the run is found first.
           Case{"KH KS KD QH JH 2C", "JH QH KH 2C KS KD"},
           // One joker ends one run only, the more valuable one.
           Case{"5H 6H 9S TS JO", "9S TS JO 5H 6H"},
           Case{"AD QD KD 2S", "QD KD AD 2S"},
           Case{"2C 5H", "2C 5H"},
           Case{"JO JO", "JO JO"},
           Case{"", ""},
       })
    EXPECT_EQ(ToText(GetBestSort(ParseCards(is.hand), 4)), is.sorted) << is.hand;
}

// Sorting loses no card of any hand, and uses no more jokers than it has.
TEST(RommeSortTest, KeepsEveryCard) {
  RommeCards deck;
  for (int copy = 0; copy < 2; ++copy)
    for (int suit = 0; suit < 4; ++suit)
      for (int rank = 1; rank <= 13; ++rank)
        deck.push_back({static_cast<int>(deck.size()), static_cast<RommeRank>(rank), static_cast<RommeSuit>(suit)});
  for (const RommeCardVo& joker : ParseCards("JO JO JO JO JO JO", 104)) deck.push_back(joker);
  const auto byId = [](const RommeCardVo& left, const RommeCardVo& right) { return left.Id < right.Id; };

  rules::CoreGameRandom random(11);
  for (int round = 0; round < 60; ++round) {
    random.Shuffle(deck);
    RommeCards hand(deck.begin(), deck.begin() + 14);
    RommeCards sorted = GetBestSort(hand, 3);
    const auto melds = GetPossibleMelds(hand);
    int jokers = 0;
    for (const Meld& meld : GetOptimalMelding(melds, static_cast<int>(GetJokers(hand).size()), 3))
      jokers += static_cast<int>(meld.jokerPositions.size());
    EXPECT_LE(jokers, static_cast<int>(GetJokers(hand).size()));
    std::sort(hand.begin(), hand.end(), byId);
    std::sort(sorted.begin(), sorted.end(), byId);
    ASSERT_EQ(sorted, hand);
  }
}

TEST(RommeRuleSetTest, TheWinnerGetsWhatOthersHaveLeft) {
  const auto& calculation = RommeRuleSet::DefaultRommeScoreCalculation();
  IRommeScoreInfo info;
  info.RoundWinnerPlayerIndex = 0;
  const std::vector<int> hands{0, 12, 30};
  EXPECT_EQ(calculation.GetRoundScoreForPlayer(info, hands, 0), 42);
  EXPECT_EQ(calculation.GetRoundScoreForPlayer(info, hands, 2), -30);
  info.IsHandRummy = true;
  EXPECT_EQ(calculation.GetRoundScoreForPlayer(info, hands, 0), 67);
  EXPECT_EQ(calculation.RemoveHandRummyPoints(67), 42);
  EXPECT_EQ(calculation.HandRummyRule().DisplayString(), "+25");
  EXPECT_EQ(ConstantPointsHandRummyRule(-5).DisplayString(), "-5");
  EXPECT_EQ(ConstantMultiplierHandRummyRule(3).RemovePoints(30), 10);
  EXPECT_EQ(ConstantMultiplierHandRummyRule(0).RemovePoints(30), 0);
}

TEST(RommeRuleSetTest, OptionsHaveTypes) {
  const auto strict = RommeRuleSet::TryGetRulesetOption<bool>("romme-classic", "ConstrainDiscard");
  EXPECT_EQ(strict, true);
  EXPECT_EQ(RommeRuleSet::TryGetRulesetOption<bool>("romme-casual", "ReplaceJokerRule"), false);
  EXPECT_FALSE(RommeRuleSet::TryGetRulesetOption<bool>("romme-classic", "ScoreCalculation"));
  EXPECT_FALSE(RommeRuleSet::TryGetRulesetOption<bool>("romme-classic", "Nonsense"));
  EXPECT_FALSE(RommeRuleSet::TryGetRulesetOption<bool>("chess", "ConstrainDiscard"));
  EXPECT_EQ(RommeRuleSet::FromInt(5), "");
  EXPECT_EQ(RommeRuleSet::FromString("romme-classic"), 1);
}

template <class Value>
std::string Written(const Value& value) {
  return base::ToJson(value, RommeJson());
}

TEST(RommeMessagesTest, DefaultsAreNotSent) {
  MoveCardAction move{ParseCards("5H").front(), RommePileVo{RommePileType::Meld, 0}, -1, -1};
  EXPECT_EQ(Written(move), R"({"Card":{"Id":1,"Rank":5,"Suit":1},"Target":{"Type":3,"Index":0}})");
  EXPECT_EQ(base::FromJson<MoveCardAction>(Written(move), RommeJson()), move);
  EXPECT_EQ(Written(DrawCardAction{}), R"({"DrawCardType":0})");

  MeldExtendedMessageValue extended;
  EXPECT_EQ(Written(extended).find("IsAutoMove"), std::string::npos);
  EXPECT_NE(Written(extended).find(R"("ActivePlayerIndex":0)"), std::string::npos);
  extended.ActivePlayerIndex = -1;
  EXPECT_EQ(Written(extended).find("ActivePlayerIndex"), std::string::npos);
  EXPECT_EQ(Written(extended).find("PileSnapshots"), std::string::npos) << "it would set the table anew";
  EXPECT_EQ(Written(extended).find("AllowedMoveCardActions"), std::string::npos);
  EXPECT_NE(Written(CardDiscardedMessageValue{}).find(R"("IsAutoMove":false)"), std::string::npos);
  EXPECT_NE(Written(MeldCreatedMessageValue{}).find(R"("IsMeldExtensionAllowed":false)"), std::string::npos);
}

TEST(RommeMessagesTest, MissingMembersGetTheirOwnDefaults) {
  const auto read = [](auto value) { return base::FromJson<decltype(value)>("{}", RommeJson()); };
  EXPECT_EQ(read(TurnStartedMessageValue{}).ActivePlayerIndex, -1);
  EXPECT_EQ(read(InvalidRequestMessageValue{}).ActivePlayerIndex, 0);
  EXPECT_EQ(read(GameSetupMessageValue{}).LocalPlayerIndex, -1);
  EXPECT_EQ(read(GameSetupMessageValue{}).NumberOfRounds, 0);
  EXPECT_EQ(read(RommeRoundResult{}).RoundWinnerPlayerIndex, -1);
  EXPECT_EQ(read(DiscardCardMessageValue{}).MeldsInHand, -1);
  EXPECT_EQ(read(RommeCardVo{}).Rank, RommeRank::Undefined);
  EXPECT_EQ(read(RommePileVo{}).Index, -1);
}

TEST(RommeMessagesTest, TravelWithTheirTypeAndPiles) {
  auto drawn = std::make_shared<CardDrawnMessageValue>();
  drawn->ActivePlayerIndex = 2;
  drawn->PileSnapshots = std::vector<PileSnapshot>{{{RommePileType::Meld, 1}, ParseCards("5H 6H 7H")}};
  const auto bytes = rules::EncodeMessage(rules::GameServerMessage{"cardDrawn", drawn}, RommeJson());
  const auto message = rules::DecodeMessage<rules::GameServerMessage>(bytes, RommeJson());
  EXPECT_EQ(dynamic_cast<const CardDrawnMessageValue&>(*message.Value).PileSnapshots, drawn->PileSnapshots);
  EXPECT_THAT(CoreGameUtils::GetUncompressedGameServerMessage(bytes),
              testing::StartsWith(R"({"Key":"cardDrawn","Value":{"$type":"CardDrawnMessageValue")"));
  EXPECT_EQ(CoreGameUtils::GetUncompressedGameServerMessage(std::nullopt), "");
  // A server's value does not pass for a client's.
  EXPECT_THROW(rules::DecodeMessage<rules::ClientMessage>(bytes, RommeJson()), base::Error);
}

TEST(RommeMessagesTest, PlacesHaveGaps) {
  EXPECT_THAT(CoreGameUtils::GetSortedPlacement({10, 30, 20, 30}), ElementsAre(3, 0, 2, 0));
}

}  // namespace
}  // namespace romme
