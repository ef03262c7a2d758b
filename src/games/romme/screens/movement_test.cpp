// Plays a round with nothing but the finger. With FILM=1 in the environment, it takes pictures of each movement: put on
// one sheet, the files build/pictures/romme_move_NAME_* are a film strip.
#include <cstdlib>

#include "games/romme/lesson/romme_interactive_tutorial.h"
#include "games/romme/logic/test_hosted_match.h"
#include "rules/romme/card_text.h"

namespace romme {
namespace {

using engine::Vec2;

// Has the cards of the lesson, which are all known, but not its popups.
class RommeMovementTest : public RommeHostedMatchTest {
 protected:
  explicit RommeMovementTest(const char* ruleSet = RommeRuleSet::Classic,
                             const char* deal = shared::FtueType::InteractiveTutorial)
      : RommeHostedMatchTest(
            {.Ruleset = ruleSet, .NumberOfRounds = 1, .NumberOfPlayers = 3, .RandomSeed = 1, .FtueType = deal}, 0) {}

  void SetUp() override {
    RommeHostedMatchTest::SetUp();
    ASSERT_TRUE(RunUntil([this] { return Model().NumberOfPlayers == 3; }));
    Get<RommeInteractiveTutorial>().Reset();
    Bus().Publish(RommeCoreGameBusMessages::PreventRevokePermanently{});
    WaitForTurn();
  }

  void WaitForTurn() {
    ASSERT_TRUE(RunUntil([this] { return Model().GetClientState() == ClientState::Draw; }));
    Run(1);
  }
  void WaitForAnswer() {
    ASSERT_TRUE(RunUntil([this] { return Model().IsBoardInteractable(); }));
    Run(0.5);
  }

  void Film(const std::string& name, double seconds, int pictures = 6) {
    for (int picture = 0; picture < pictures; ++picture) {
      Run(seconds / pictures);
      if (isFilmed) Save(fmt::format("move_{}_{:02}", name, ++taken[name]));
    }
  }
  // Moves the finger, and takes pictures on the way.
  void Carry(const std::string& name, Vec2 from, Vec2 to, double seconds = 0.3, int pictures = 4) {
    for (const Vec2 place : engine::WayBetween(from, to, pictures)) {
      scene.pointer.Move(place);
      Film(name, seconds / pictures, 1);
    }
  }
  void Drag(const std::string& name, Vec2 from, Vec2 to) {
    scene.pointer.Press(from);
    Film(name, FrameTime, 1);
    Carry(name, from, to);
    scene.pointer.Release(to);
    Film(name, 0.3, 3);
  }

  // Where to touch a card such as "8S": the corner that no other card covers.
  Vec2 PlaceOf(const std::string& text) {
    const RommeCardVo wanted = ParseCards(text).front();
    for (match::PileView* pile : Piles().GetPileViews()) {
      for (const RommeCardView* card : RommePileView::Of(pile)->GetRommeCardViews())
        if (card->GetRank() == static_cast<int>(wanted.Rank) && card->GetSuit() == static_cast<int>(wanted.Suit))
          return card->GetNode().ToWorld({-90, 100});
    }
    throw base::Error("Nobody sees " + text);
  }
  Vec2 PlaceOf(RommePileType type) {
    const engine::Node& pile = Piles().GetPileView(type)->GetNode();
    return pile.ToWorld(pile.GetRect().Center());
  }
  void Choose(const std::vector<std::string>& cards) {
    for (const std::string& card : cards) {
      scene.finger.Tap(PlaceOf(card));
      Run(0.1);
    }
  }
  void LayRun() {
    // Not in order, but as they catch the eye.
    Choose({"TH", "QH", "JH"});
    scene.finger.Tap(meldArea);
    Film("meld_tap", 0.4);
    WaitForAnswer();
  }
  std::vector<int> Hand() {
    std::vector<int> ids;
    for (const RommeCardVo& card : Piles().GetPileView(RommePileType::PlayerHand)->GetCards()) ids.push_back(card.Id);
    return ids;
  }

  const Vec2 meldArea{0, 0};
  const bool isFilmed = std::getenv("FILM") != nullptr;
  std::map<std::string, int> taken;
};

TEST_F(RommeMovementTest, PlaysARoundWithNothingButTheFinger) {
  const engine::Node& held = Piles().GetPileView(RommePileType::Drag)->GetNode();
  const engine::Node& seats = scene.Find("PlayerPanels2");
  ASSERT_EQ(held.GetParent(), seats.GetParent());
  EXPECT_GT(held.GetSiblingIndex(), seats.GetSiblingIndex()) << "a card in the hand slips under no name";

  Drag("draw", PlaceOf(RommePileType::Draw), PlaceOf("2C"));
  WaitForAnswer();
  EXPECT_EQ(Hand().size(), 14u);
  EXPECT_EQ(Hand().front(), 55) << "where he has put it";
  scene.Click("SortButton/Button");
  Film("sort", 0.4);
  Drag("take", PlaceOf("8D"), PlaceOf("2C") - Vec2{60, 0});
  const std::vector<int> sorted = Hand();
  EXPECT_EQ(sorted.front(), 12);

  // The three ways to lay cards down.
  scene.Click("CreateMeldButtons1");
  Film("meld_button", 0.4);
  WaitForAnswer();
  Choose({"KH", "KC", "KS"});
  Drag("meld_pull", PlaceOf("KC"), meldArea);
  WaitForAnswer();
  LayRun();
  EXPECT_EQ(Piles().GetNextEmptyMeldIndex(), 3);

  scene.Click("RommeRevokeButtonPresenter/Button");
  Film("undo", 0.9, 9);
  EXPECT_EQ(Hand(), sorted);
  WaitForAnswer();
  for (int meld = 0; meld < 2; ++meld) {
    scene.Click("CreateMeldButtons1");
    WaitForAnswer();
  }
  LayRun();
  Drag("discard", PlaceOf("8D"), PlaceOf(RommePileType::Discard));
  EXPECT_EQ(Hand().size(), 4u);
  WaitForTurn();

  Drag("draw_discard", PlaceOf(RommePileType::Discard), PlaceOf("8S"));
  WaitForAnswer();
  // The card that he has just taken must stay for this turn.
  Drag("no", PlaceOf("TS"), PlaceOf(RommePileType::Discard));
  EXPECT_EQ(Hand().size(), 5u);
  Drag("layoff", PlaceOf("JC"), PlaceOf("TC") + Vec2{90, 0});
  WaitForAnswer();
  // The joker that he got for it has to go first.
  Drag("owed", PlaceOf("2C"), PlaceOf(RommePileType::Discard));
  Film("owed", 0.9);
  EXPECT_EQ(Hand().size(), 5u);

  // It fits at both ends of the hearts and at the kings beside them, and goes to the end that is nearer.
  for (const auto& [last, distance, meld] : {std::tuple{"QH", 60.0f, 2}, std::tuple{"KC", 160.0f, 1}}) {
    Drag("end", PlaceOf("JO"), PlaceOf(last) + Vec2{distance, 0});
    WaitForAnswer();
    EXPECT_EQ(Piles().GetPileView(RommePileType::Meld, meld)->GetCards().back().Rank, RommeRank::Joker) << last;
    scene.Click("RommeRevokeButtonPresenter/Button");
    Run(0.9);
    WaitForAnswer();
    Drag("layoff", PlaceOf("JC"), PlaceOf("TC") + Vec2{90, 0});
    WaitForAnswer();
  }

  Choose({"7S", "8S", "TS", "JO"});
  scene.finger.Tap(meldArea);
  Film("last_card", 0.6);
  WaitForAnswer();
  Drag("going_out", PlaceOf("2C"), PlaceOf(RommePileType::Discard));
  Film("going_out", 12, 18);
  EXPECT_TRUE(Model().IsLocalPlayerRoundWinner());
}

TEST_F(RommeMovementTest, ACardStandsOutInFrontOfTheOthersForAsLongAsItIsMovedAlongTheHand) {
  const match::PileCardView* card = Piles().GetPileView(RommePileType::PlayerHand)->GetCardView(Hand().front());
  const engine::Node& picture = *card->GetNode().FindBelow("CardWrapper");
  const auto isInFront = [card] { return card->GetNode().GetParent()->GetChildren().back().get() == &card->GetNode(); };
  const Vec2 place = PlaceOf("2C");
  scene.pointer.Press(place);
  scene.pointer.Move(place + Vec2{60, 0});
  Run(0.5);
  EXPECT_GT(picture.GetLocalPosition().y, 0);
  EXPECT_TRUE(isInFront());
  scene.pointer.Release(place + Vec2{60, 0});
  Run(0.5);
  EXPECT_EQ(picture.GetLocalPosition().y, 0);
  EXPECT_FALSE(isInFront());
}

TEST_F(RommeMovementTest, ADoubleClickLaysOneMeldThoughTheNextButtonComesToLieThere) {
  Drag("draw", PlaceOf(RommePileType::Draw), PlaceOf("8D"));
  WaitForAnswer();
  scene.Click("SortButton/Button");
  Run(0.5);
  for (const char* king : {"KH", "KS", "KC"}) Drag("neighbours", PlaceOf(king), PlaceOf("7S"));
  const engine::Node& button = scene.Find("CreateMeldButtons1");
  const Vec2 place = button.ToWorld(button.GetRect().Center());
  std::vector<int> melds;
  for (const bool isSecondClick : {false, true, false}) {
    scene.pointer.Press(place, isSecondClick);
    scene.pointer.Release(place);
    WaitForAnswer();
    melds.push_back(Piles().GetNextEmptyMeldIndex());
  }
  EXPECT_THAT(melds, testing::ElementsAre(1, 1, 2));
}

// After a reconnection the service sends the table. The player melds before it arrives, so it lacks his meld.
TEST_F(RommeMovementTest, AMeldRightAfterAReconnectionStaysOnTheTable) {
  Drag("draw", PlaceOf(RommePileType::Draw), PlaceOf("8D"));
  WaitForAnswer();
  scene.Click("SortButton/Button");
  Run(0.5);
  line.Cut(std::chrono::seconds{1});
  ASSERT_TRUE(RunUntil([this] { return !line.IsCut(); }));
  scene.Click("CreateMeldButtons1");
  ASSERT_TRUE(RunUntil([this] { return line.IsQuiet(); }));
  Run(0.5);
  ASSERT_EQ(host.Round().Piles().Melds.size(), 1u);
  EXPECT_EQ(Piles().GetPileView(RommePileType::Meld)->AmountCards(), 3);
}

// By casual rules, the open card may go back in the same turn.
class RommeCasualMovementTest : public RommeMovementTest {
 protected:
  RommeCasualMovementTest() : RommeMovementTest(RommeRuleSet::Casual, shared::FtueType::None) {}
};

TEST_F(RommeCasualMovementTest, AClickOnTheOpenPileTakesItsCard) {
  scene.pointer.Press(PlaceOf(RommePileType::Discard));
  WaitForAnswer();
  scene.pointer.Release(PlaceOf(RommePileType::Discard));
  Run(0.5);
  EXPECT_EQ(Hand().size(), 14u) << "and doesn't put it back at once";
}

}  // namespace
}  // namespace romme
