#include "games/skat/logic/test_match.h"
#include "interfaces/ui_catalog.h"
#include "shell/screens/popups.h"

namespace skat {
namespace {

using match::CoreGameMessages;
using testing::ElementsAre;
using testing::IsEmpty;

class SkatGameplayTest : public SkatMatchTest {
 protected:
  void SetUp() override {
    SkatMatchTest::SetUp();
    StartRound();
  }
  // Late enough in the match for the sticker pack.
  void EndMatch() {
    matchModel->Match.GameDurationMs = 240'000;
    Tell(GameOverStartedMessageValue{}, Turn(SimSkatPhase::GameOver, {}));
  }
};

TEST_F(SkatGameplayTest, ShowsTheLastRoundAndThenTheMatch) {
  int ends = 0;
  Bus().Subscribe<CoreGameMessages::GameOver>(*table, [&ends](const auto&) { ++ends; });
  EndMatch();
  EXPECT_THAT(hub.told, ElementsAre("Close"));
  EXPECT_EQ(ends, 1);
  scene.Wait(2.6);
  ASSERT_TRUE(views.Has("RoundResultPopup"));
  const auto goOn = views.DataOf<RoundResultPopupUiData>("RoundResultPopup").PressedContinueAction;
  goOn();
  goOn();
  EXPECT_FALSE(views.Has("RoundResultPopup"));
  EXPECT_EQ(ends, 2);
  // The wait that he cut short must have no effect any more.
  scene.Wait(15);
  ASSERT_TRUE(views.Has("FinalScorePopup"));
  EXPECT_TRUE(chart->IsStarted());
  views.DataOf<FinalScorePopupUiData>("FinalScorePopup").PressedContinueAction();
  EXPECT_FALSE(chart->IsStarted());
}

TEST_F(SkatGameplayTest, DoesNotWaitForEverAfterTheLastRound) {
  EndMatch();
  scene.Wait(14.9);
  EXPECT_FALSE(views.Has("FinalScorePopup"));
  scene.Wait(0.2);
  EXPECT_TRUE(views.Has("FinalScorePopup"));
}

TEST_F(SkatGameplayTest, ClosesTheChatWhenThePlayersTurnBegins) {
  const auto openChat = [this] {
    views.Open(Get<interfaces::UiCatalog>().ChatMenu, interfaces::UiCanvasList::Chat, {});
  };
  openChat();
  ActionTimeoutMessageValue turnOfAnother = Turn(SimSkatPhase::Bidding, {});
  turnOfAnother.CurrentPlayerIndices = {1};
  Tell(turnOfAnother);
  EXPECT_TRUE(views.Has("ChatMenu"));
  Tell(Turn(SimSkatPhase::Bidding, {}));
  EXPECT_FALSE(views.Has("ChatMenu"));
  openChat();
  scene.Wait(1);
  EXPECT_TRUE(views.Has("ChatMenu")) << "he may have something to say before he decides";
}

TEST_F(SkatGameplayTest, LeavesForTheLobbyInAnyCase) {
  matchModel->CreateTicketData.TableGroupId = "FixedEntry";
  Bus().Publish(CoreGameMessages::LeaveTable{});
  const auto& popup = views.DataOf<shell::ConfirmPopupUiData>("ConfirmPopup");
  EXPECT_THAT(hub.told, IsEmpty());
  popup.ConfirmAction();
  ASSERT_EQ(hub.told.size(), 2u);
  EXPECT_THAT(hub.told[0], testing::HasSubstr("\"IndicateLeft\""));
  EXPECT_EQ(hub.told[1], "Close");
  // No service runs here, so the call that settles the ticket stays unanswered.
  scene.Wait(1);
  EXPECT_THAT(matches.event.lobbies, ElementsAre("TableSelection_FixedEntry"));

  const SimSkatPhase before = Local().Phase;
  Tell(Turn(SimSkatPhase::Play, {1}));
  EXPECT_EQ(Local().Phase, before);
}

TEST_F(SkatGameplayTest, WarnsOfALostStakeOnlyWhereOneWasPaid) {
  const auto ask = [this] {
    Bus().Publish(CoreGameMessages::LeaveTable{});
    return views.DataOf<shell::ConfirmPopupUiData>("ConfirmPopup").MessageText;
  };
  EXPECT_THAT(ask(), testing::Not(testing::HasSubstr("Einsatz")));
  matchModel->Ticket.TicketPrice = {{"item_sc", 300}};
  EXPECT_THAT(ask(), testing::HasSubstr("Einsatz"));
}

TEST_F(SkatGameplayTest, OpponentsGreetOnceUnlessSomebodySpeaksFirst) {
  struct Listener final : base::Owner {
  } listener;
  std::vector<int> speakers;
  std::vector<std::string> humans{"anna"};
  Bus().Subscribe<match::MatchChatMessages::MatchChatMessageReceived>(
      listener, [&speakers](const auto& line) { speakers.push_back(line.PlayerIndex); });
  const auto playMatches = [&](const shared::PublicProfile& profile, bool isInterrupted) {
    SetProfile(profile);
    speakers.clear();
    for (int count = 0; count < 12; ++count) {
      StopMatch();
      StartMatch();
      matchModel->Match.HumanIds = humans;
      matchModel->Match.PlayerOrder = {"anna", "ben", "carla"};
      StartRound();
      for (int round = 0; round < 2; ++round) {
        Tell(DealStartedMessageValue{});
        if (isInterrupted) Bus().Publish(match::MatchChatMessages::MatchChatMessageReceived{.PlayerIndex = 0});
        scene.Wait(0.1);
      }
    }
  };
  shared::PublicProfile player;
  playMatches(player, false);
  EXPECT_THAT(speakers, IsEmpty()) << "in the first match of his life";
  player.Statistics["GamesFinished"] = 1;
  playMatches(player, false);
  EXPECT_THAT(speakers, testing::Each(testing::AnyOf(1, 2)));
  EXPECT_GT(speakers.size(), 0u);
  EXPECT_LE(speakers.size(), 12u);
  humans = {"anna", "ben"};
  playMatches(player, false);
  EXPECT_THAT(speakers, testing::Each(2)) << "Ben speaks for himself";
  humans = {"anna"};
  playMatches(player, true);
  EXPECT_THAT(speakers, testing::Each(0));
  isInstant = true;
  playMatches(player, false);
  EXPECT_THAT(speakers, IsEmpty()) << "back at a table that he knows";
}

}  // namespace
}  // namespace skat
