#include "games/romme/logic/test_match.h"
#include "games/test_card_indices.h"
#include "interfaces/competitions.h"

namespace romme {
namespace {

using Key = RommeGameServerMessageKey;

// A recorded match as the player sees it.
class RommeScreenTest : public RommeMatchTest {
 protected:
  // Catches up with the match until the condition is true.
  void SeeHow(const std::function<bool()>& condition) {
    do {
      ApplyNext(true);
      scene.Wait(0.02);
    } while (!condition());
    scene.Wait(1);
  }
  bool IsOwnTurn(const char* key) { return LastKey() == key && Model().IsLocalPlayerActive(); }
};

TEST_F(RommeScreenTest, ShowsATurnFromTheDealToTheDiscard) {
  Open("classic_0");
  Save("search");
  ApplyNext();
  ApplyNext();
  scene.Wait(1.9);
  Save("deal");
  scene.Wait(4);
  EXPECT_EQ(Piles().GetPileView(RommePileType::PlayerHand)->AmountCards(), 13);
  SeeHow([&] { return IsOwnTurn(Key::TurnStarted) && Piles().GetNextEmptyMeldIndex() > 2; });
  SaveAllSizes("table");
  EXPECT_EQ(Model().GetClientState(), ClientState::Draw);
  SeeHow([&] { return IsOwnTurn(Key::CardDrawn); });
  scene.Click("SortButton/Button");
  scene.Wait(0.5);
  SaveAllSizes("melds");
}

TEST_F(RommeScreenTest, ShowsThatTheServiceIsLateUntilItAnswers) {
  Open("classic_0");
  SeeHow([&] { return IsOwnTurn(Key::TurnStarted) && Piles().GetNextEmptyMeldIndex() > 2; });
  scene.Click("DrawPile");
  scene.Wait(1.8);
  EXPECT_FALSE(Sees("LatencyIndicator"));
  scene.Wait(0.8);
  EXPECT_TRUE(Sees("LatencyIndicator"));
  SaveAllSizes("late");
  ApplyNext();
  scene.Wait(0.1);
  EXPECT_FALSE(Sees("LatencyIndicator"));
}

TEST_F(RommeScreenTest, TheTableOfATournamentBearsItsName) {
  using Paths = shared::TournamentsConstants;
  auto& documents = backend.documents;
  const auto loading = Get<interfaces::ITournamentsService>().StartService();
  const std::string scheduled = Paths::GetScheduledTournamentsCollectionPath(Root);
  documents.contents[scheduled + "/cup"] =
      shared::ToDocument(shared::Tournament{.DefinitionId = "weekly_list", .TrophyId = "Autumn"});
  documents.DeliverCollection(scheduled);
  documents.DeliverCollection(Paths::GetParticipantProgressCollectionPath(Root, User));
  ASSERT_TRUE(scene.WaitUntil([&] { return loading.IsDone(); }));
  const auto recording = rules::ReadRecordedMatch("src/games/romme/recordings/classic_0.match");
  shared::TicketData ticket = recording.TicketData;
  ticket.Data[shared::TicketDataConstants::TournamentIdKey] = "cup";
  SitDown(recording.Match, ticket);
  SaveAllSizes("tournament");
  EXPECT_EQ(TextOf("TableNameText"), "Herbstpokal");
}

// Many soft shadows would make a black rim.
TEST_F(RommeScreenTest, TheOpenPileLooksTheSameHoweverManyCardsLieThere) {
  constexpr int Seen = 3;
  Open("reshuffled_0");
  const auto count = [this](RommePileType type) {
    const auto& cards = Piles().GetPileView(type)->GetCardViews();
    return std::ranges::count_if(cards, [](const auto* card) { return !card->IsHidden(); });
  };
  while (!IsOver() && LastKey() != Key::RoundResult) {
    // The player sees only the result of most moves.
    const bool isSeen = nextStep % 10 == 0;
    ApplyNext(!isSeen);
    const int amount = Piles().GetPileView(RommePileType::Discard)->AmountCards();
    EXPECT_GE(count(RommePileType::Discard), std::min(amount, Seen)) << "one may be on its way";
    scene.Wait(isSeen ? 0.6 : 0.02);
    ASSERT_EQ(count(RommePileType::Discard), std::min(amount, Seen));
    ASSERT_EQ(count(RommePileType::PlayerHand), Piles().GetPileView(RommePileType::PlayerHand)->AmountCards());
  }
}

// A stalled connection delivers several moves together.
TEST_F(RommeScreenTest, NoCardOfAMeldIsMissingHoweverFastTheMovesFollow) {
  Open("classic_0");
  while (!IsOver()) {
    ApplyNext();
    const bool isStill = nextStep % 5 == 1;
    scene.Wait(isStill ? 1 : 0.15);
    if (!isStill) continue;
    for (const match::PileView* meld : Piles().GetPileViewsByType(static_cast<int>(RommePileType::Meld)))
      for (const match::PileCardView* card : meld->GetCardViews()) ASSERT_FALSE(card->IsHidden()) << nextStep;
  }
}

TEST_F(RommeScreenTest, CountsTheCardsAndShowsTheScores) {
  Open("classic_0");
  SeeHow([&] { return LastKey() == Key::RoundResult; });
  Save("going_out");
  const std::string winner = Model().IsLocalPlayerRoundWinner() ? "LocalPlayerText" : "OpponentText";
  EXPECT_TRUE(Sees(winner));
  scene.Wait(2);
  Save("layoff_1");
  scene.Wait(3);
  Save("layoff_2");
  scene.Wait(2.5);
  Save("layoff_3");
  scene.Wait(8);
  SaveAllSizes("round_result");
  EXPECT_FALSE(Sees("LayoffSequencePresenter/SkipButton"));
  EXPECT_EQ(TextOf("TotalResultRow/RoundScoreText1"), std::to_string(Model().RoundResults.front().FinalScores.front()));
}

TEST_F(RommeScreenTest, ANewRoundShowsTheTableThatIsJustFadingAway) {
  using Messages = RommeCoreGameBusMessages;
  Open("classic_0");
  SeeHow([&] { return LastKey() == Key::TurnStarted; });
  Bus().Publish(Messages::ShowLayoffSequence{});
  scene.Wait(0.1);
  Bus().Publish(Messages::RoundStarted{});
  scene.Wait(1);
  EXPECT_EQ(scene.Find("DrawPile").GetInParents<engine::CanvasGroup>()->Alpha, 1);
}

TEST_F(RommeScreenTest, MeldsStayWithinANarrowerWindow) {
  Open("classic_0");
  SeeHow([&] { return Piles().GetNextEmptyMeldIndex() > 4; });
  scene.stage.GetScreen().Resize(1100, 1080);
  scene.Wait(1);
  Save("narrow");
  const engine::Node& area = scene.Find("MeldArea");
  const float right = area.ToWorld({area.GetRect().Right(), 0}).x;
  for (match::PileView* meld : Piles().GetPileViewsByType(static_cast<int>(RommePileType::Meld))) {
    const engine::Node& node = meld->GetNode();
    EXPECT_LE(node.ToWorld({node.GetRect().Right(), 0}).x, right) << meld->PileIndex;
  }
  scene.stage.GetScreen().Resize(1920, 1080);
}

TEST_F(RommeScreenTest, AWholeHandThatIsCountedCanBeRead) {
  Open("agents_0");
  SeeHow([&] { return LastKey() == Key::RoundResult; });
  ASSERT_TRUE(scene.WaitUntil([&] { return Sees("LayoffSequencePresenter"); }, 5));
  const engine::Node& counted = scene.Find("LayoffSequencePresenter");
  ASSERT_TRUE(scene.WaitUntil([&] { return counted.GetAllInChildren<RommeCardView>().size() >= 13; }, 5));
  scene.Wait(0.5);
  Save("layoff_whole_hand");
  EXPECT_THAT(games::FindHiddenIndices(counted, Get<shell::CardAssetsCatalog>()), testing::IsEmpty());
}

// The winner's points fly to his seat, and stay there until the scores appear.
TEST_F(RommeScreenTest, ThePointsStayWhereTheyHaveLanded) {
  Open("classic_0");
  SeeHow([&] { return LastKey() == Key::RoundResult; });
  bool hasLanded = false;
  const auto getWay = [&] {
    const engine::Vec2 place = scene.Find("WinnerScoreBubble").GetPosition();
    float way = 1e6F;
    for (const char* seat : {"ScoreBubbleTarget1", "ScoreBubbleTarget2", "ScoreBubbleTarget3"})
      way = std::min(way, engine::Length(scene.Find(seat).GetPosition() - place));
    return way;
  };
  ASSERT_TRUE(scene.WaitUntil(
      [&] {
        if (Sees("WinnerScoreBubble")) {
          const bool isAtSeat = getWay() < 1;
          EXPECT_TRUE(isAtSeat || !hasLanded);
          hasLanded = hasLanded || isAtSeat;
        }
        return Sees("ContinueButton");
      },
      30));
  EXPECT_TRUE(hasLanded);
}

}  // namespace
}  // namespace romme
