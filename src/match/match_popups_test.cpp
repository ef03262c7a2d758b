#include <gtest/gtest.h>

#include "interfaces/blimp_messages.h"
#include "interfaces/ui_catalog.h"
#include "match/connection/popups.h"
#include "match/gameplay/match_messages.h"
#include "match/matchmaking/matchmaking_popup.h"
#include "match/matchmaking/matchmaking_tips_service.h"
#include "match/matchmaking/player_count_popup.h"
#include "match/screen/chat.h"
#include "match/test_lobby.h"

namespace match {
namespace {

using interfaces::UiCanvasList;

class MatchPopupsTest : public LobbyTest {
 protected:
  void Open(const foundation::UiViewDefinition& view, foundation::AnyUiData data) {
    scene.GetUi().Open(view, UiCanvasList::ForegroundScreens, std::move(data));
    scene.Wait(0.5);
  }
  void Start() {
    shared::PublicProfile profile{.PlayerName = "Annika", .Region = "BY", .Level = 24, .Avatar = "Avatar_Female_1"};
    profile.LeagueDivision["Permanent"] = 2;
    LobbyTest::Start(profile, {{"item_sc", 1000}});
  }

  interfaces::UiCatalog catalog;
};

TEST_F(MatchPopupsTest, TheSearchTellsWhatHappens) {
  Start();
  int cancelled = 0;
  struct Listener final : base::Owner {
  } listener;
  scene.GetBus().Subscribe<MatchmakingMessages::CancelMatchmaking>(listener, [&](const auto&) { ++cancelled; });
  MatchmakingPopupUiData data;
  data.TicketData = {"FixedEntryKneipenSkat", "table_1", {{"Ruleset", "skat-kneipe"}}};
  data.CancelPossible = true;
  Open(catalog.MatchmakingPopup, data);
  Picture("matchmaking");
  EXPECT_EQ(TextOf("SearchStatusText"), "Wir suchen deine Mitspieler …");
  EXPECT_TRUE(Sees("TipsText"));
  EXPECT_TRUE(Sees("RegionText"));

  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  EXPECT_TRUE(scene.GetUi().BackButtonPressed()) << "the search can be left by itself only";
  EXPECT_EQ(cancelled, 1);
  EXPECT_FALSE(Sees("CancelButton"));
  EXPECT_EQ(TextOf("SearchStatusText"), "Die Suche wird beendet …");
  scene.GetBus().Publish(MatchmakingMessages::MatchAssignedToTicket{});
  EXPECT_EQ(TextOf("SearchStatusText"), "Alle da, es geht los!");
  scene.GetBus().Publish(CoreGameMessages::GameStarted{});
  scene.Wait(0.5);
  EXPECT_FALSE(Sees("MatchmakingPopup"));
}

TEST_F(MatchPopupsTest, TheSearchShowsAGuestWithASeatForEachOfTheOthers) {
  Start();
  SetProfile({.PlayerName = "Gast_4573", .Region = "NA", .Level = 1});
  for (const int players : {2, 3, 4, 5}) {
    MatchmakingPopupUiData data;
    data.TicketData = {
        "FixedEntryKneipenSkat", "table_1", {{"Ruleset", "skat-kneipe"}, {"NumberOfPlayers", std::to_string(players)}}};
    Open(catalog.MatchmakingPopup, data);
    Picture("matchmaking_for_" + std::to_string(players));
    int seats = 0;
    for (const char* slot : {"LeftPlayerSlot", "RightPlayerSlot", "FurtherPlayerSlot1", "FurtherPlayerSlot2"})
      seats += Sees(slot);
    EXPECT_EQ(seats, players - 1);
    EXPECT_FALSE(Sees("RegionText")) << "guests are from nowhere";
  }
}

TEST_F(MatchPopupsTest, ALostConnectionIsCalledSoAfterAWhile) {
  Start();
  int reloads = 0;
  Open(catalog.CoreGameConnectionPopup, CoreGameConnectionPopupUiData{{}, [&] { ++reloads; }, 120});
  Picture("connection");
  scene.Wait(118);
  EXPECT_TRUE(Sees("ReconnectingContainer"));
  scene.Wait(2);
  EXPECT_TRUE(Sees("ReconnectTimeoutContainer"));
  Picture("connection_lost");
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  scene.Click("ReloadButton");
  scene.Click("ReloadButton");
  EXPECT_EQ(reloads, 2) << "a second press tries again";
}

TEST_F(MatchPopupsTest, WhoWasAwaySaysThatHeIsBack) {
  Start();
  int returns = 0;
  Open(catalog.CoreGameInactivePopup, CoreGameInactivePopupUiData{{}, [&] { ++returns; }});
  Picture("inactive");
  scene.Click("IamBackButton");
  EXPECT_EQ(returns, 1);
  EXPECT_EQ(TextOf("IamBackStatusText"), "Willkommen zurück! Gleich geht es weiter.");
  scene.Wait(0.5);
  Picture("inactive_waiting");
}

TEST_F(MatchPopupsTest, WhoWasReplacedChoosesOnce) {
  Start();
  std::string choices;
  Open(catalog.CoreGameKickedOutPopup,
       CoreGameKickedOutPopupUiData{
           {}, [&] { choices += "lobby "; }, [&] { choices += "rematch "; }, {.TicketPrice = {{"item_sc", 300}}}});
  Picture("kicked_out");
  EXPECT_NE(TextOf("MessageText").find("Einsatz"), std::string::npos);
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  EXPECT_EQ(choices, "lobby ");
  EXPECT_FALSE(Sees("RematchButton"));

  Open(catalog.CoreGameKickedOutPopup, CoreGameKickedOutPopupUiData{});
  EXPECT_EQ(TextOf("MessageText").find("Einsatz"), std::string::npos) << "none was paid";
  EXPECT_TRUE(Sees("RematchButton"));

  CoreGameKickedOutPopupUiData inTournament;
  inTournament.Ticket.TicketData.Data[shared::TicketDataConstants::TournamentIdKey] = "cup";
  Open(catalog.CoreGameKickedOutPopup, inTournament);
  Picture("kicked_out_of_tournament");
  EXPECT_FALSE(Sees("RematchButton")) << "the last game has no next one";
  EXPECT_TRUE(Sees("ContinueButton"));
}

TEST_F(MatchPopupsTest, ForbiddenLinesAndThoseTooSoonStayUnsaid) {
  Start();
  Get<MatchChatModel>().ChatTextsEnabled.at(0).second = false;
  struct : base::Owner {
  } listener;
  std::vector<std::string> said;
  int notices = 0;
  scene.GetBus().Subscribe<MatchChatMessages::MatchChatMessageTriggered>(
      listener, [&](const auto& line) { said.push_back(line.Key); });
  scene.GetBus().Subscribe<interfaces::BlimpMessages::Show>(listener, [&](const auto&) { ++notices; });
  const auto say = [&](std::size_t line) {
    Open(catalog.ChatMenu, {});
    scene.finger.Tap(scene.Find("TextContainer").GetAllInChildren<ChatLineView>().at(line)->GetNode());
    scene.Wait(0.1);
  };
  say(0);
  EXPECT_EQ(notices, 1);
  EXPECT_TRUE(said.empty());
  // After the second line comes a pause.
  for (const std::size_t line : {1, 2, 3}) say(line);
  EXPECT_EQ(said, (std::vector<std::string>{"CoreGame.Chat.Hello", "CoreGame.Chat.Bye"}));
  scene.Wait(3);
  say(3);
  EXPECT_EQ(said.back(), "CoreGame.Chat.Nice");
  Open(catalog.ChatMenu, {});
  EXPECT_FALSE(Sees("IconImageActive") || Sees("ActiveText")) << "he sees that he has to wait";
}

TEST_F(MatchPopupsTest, ALineStaysUnderTheFingerWhateverTheTableAllows) {
  Start();
  struct : base::Owner {
  } listener;
  std::string said;
  scene.GetBus().Subscribe<MatchChatMessages::MatchChatMessageTriggered>(listener,
                                                                         [&](const auto& line) { said += line.Key; });
  auto& chat = Get<MatchChatModel>();
  for (const bool isAllowedAtLast : {true, false}) {
    said.clear();
    Open(catalog.ChatMenu, {});
    scene.pointer.Press(scene.Find("ActiveText").GetPosition());
    for (const bool isAllowed : {true, false, isAllowedAtLast}) {
      chat.SetChatEnabled(isAllowed);
      scene.Wait(0.1);
    }
    scene.pointer.Release(scene.pointer.GetPosition());
    scene.Wait(0.1);
    EXPECT_EQ(said, isAllowedAtLast ? chat.ChatTextsEnabled.back().first : "");
  }
}

TEST_F(MatchPopupsTest, AChatThatClosesByItselfKeepsTheFingerFromWhatLiesBelow) {
  Start();
  int returns = 0;
  Open(catalog.CoreGameInactivePopup, CoreGameInactivePopupUiData{{}, [&] { ++returns; }});
  scene.GetUi().Open(catalog.ChatMenu, UiCanvasList::Chat);
  scene.Wait(0.5);
  scene.GetUi().CloseAllByLayer(UiCanvasList::Chat);
  scene.Wait(0.2);
  EXPECT_EQ(engine::GroupOf(*scene.Find("ChatMenu").FindBelow("Panel")).Alpha, 0);
  const engine::Node& below = scene.Find("IamBackButton");
  scene.finger.Tap(below);
  EXPECT_EQ(returns, 0);
  scene.Wait(0.2);
  scene.finger.Tap(below);
  EXPECT_EQ(returns, 1);
}

TEST_F(MatchPopupsTest, TheButtonOfTheChatCatchesTheEyeOnceAndStaysAsDrawn) {
  Start();
  auto& chat = Get<MatchChatModel>();
  engine::Node& view = scene.views.Load("match/ChatButton", scene.stage.GetRoot(), &scene.container);
  view.Get<foundation::UiChildPresenter>()->OnBeforeOpen();
  const engine::Node& button = *view.FindBelow("ChatButton");
  const auto grows = [&](bool isAllowed) {
    chat.SetChatEnabled(isAllowed);
    return scene.WaitUntil([&] { return button.GetScale().x > 1.02f; }, 1);
  };
  EXPECT_TRUE(grows(true));
  scene.Wait(1);
  EXPECT_EQ(button.GetScale(), (engine::Vec2{1, 1}));
  EXPECT_FALSE(grows(true)) << "nothing new";
  EXPECT_FALSE(grows(false));
  EXPECT_TRUE(grows(true));
}

TEST_F(MatchPopupsTest, DevelopersChooseTheCards) {
  struct CardSets final : interfaces::IFakeCardSetKeys {
    std::vector<std::string> GetKeys() const override { return {"Aces", "Jacks"}; }
  };
  scene.container.Single<CardSets, interfaces::IFakeCardSetKeys>();
  Start();
  std::optional<DEBUG_PlayerCountPopupUiData::Data> answer;
  const auto open = [&] {
    Open(catalog.DEBUG_PlayerCountPopup, DEBUG_PlayerCountPopupUiData{{}, 3, [&](const auto& data) { answer = data; }});
  };
  open();
  Picture("player_count");
  EXPECT_TRUE(Sees("Buttons3"));
  EXPECT_FALSE(Sees("Buttons4"));
  scene.Find("RandomSeed").Get<engine::InputField>()->OnTyped("x1-7");
  scene.Click("Buttons2");
  EXPECT_EQ(answer->HumanPlayerCount, 2);
  EXPECT_EQ(answer->RandomSeed, 17);
  scene.Wait(0.5);

  open();
  scene.Click("FakeCardSets");
  scene.Wait(0.1);
  scene.Click("Option2");
  scene.Click("Buttons1");
  EXPECT_EQ(answer->FakeCardSet, "Aces");
  EXPECT_EQ(answer->RandomSeed, 0);
  scene.Wait(0.5);

  open();
  scene.Click("Buttons1");
  EXPECT_EQ(answer->FakeCardSet, "") << "each match is chosen anew";
}

}  // namespace
}  // namespace match
