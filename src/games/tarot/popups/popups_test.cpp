#include "games/tarot/model/popup_data.h"
#include "games/tarot/model/tarot_core_game_messages.h"
#include "games/tarot/tarot_game.h"
#include "games/tarot/tarot_ids.h"
#include "games/test_lobby.h"
#include "interfaces/card_sprites.h"
#include "interfaces/info_pages.h"
#include "interfaces/ui_catalog.h"
#include "match/gameplay/match_messages.h"

namespace tarot {
namespace {

using enum TarotContractType;
using interfaces::UiCanvasList;
using Messages = TarotCoreGameBusMessages;

// The questions that a player answers in his turn, without a table behind them.
class TarotPopupsTest : public games::LobbyTest {
 protected:
  TarotPopupsTest() : LobbyTest({shared::GameId::Tarot, "tarot", AddTarotWidgets, InstallTarot}) {}

  void SetUp() override {
    Start({}, {});
    auto& decks = Get<interfaces::ICardSpritesService>();
    decks.InitWithUserPrefs();
    const auto loading = decks.LoadCardDeck("Classic", "tarot", interfaces::DeckColorType::FourColors);
    scene.WaitUntil([&] { return loading.IsDone(); });
    scene.GetBus().Subscribe<Messages::UserInteractionBiddingContractSelected>(
        listener, [this](const auto& message) { bids.push_back(message.ContractType); });
    scene.GetBus().Subscribe<Messages::UserInteractionCallKingSelected>(
        listener, [this](const auto& message) { calls.push_back(message.SelectedCard); });
  }

  void AskForBid(std::vector<TarotContractType> contracts) {
    scene.GetUi().Open(catalog.BiddingPopup, UiCanvasList::GameplayPopups,
                       BiddingPopupUiData{{}, std::move(contracts), In(18)});
    scene.Wait(0.5);
  }
  void AskForKing(TarotRank rank) {
    scene.GetUi().Open(catalog.CallKingPopup, UiCanvasList::GameplayPopups, CallKingPopupUiData{{}, rank, In(13)});
    scene.Wait(0.5);
  }
  base::TimePoint In(int seconds) { return Get<base::ServerClock>().UtcServer() + std::chrono::seconds{seconds}; }

  struct : base::Owner {
  } listener;
  TarotUiCatalog catalog;
  std::vector<TarotContractType> bids;
  std::vector<TarotCardVo> calls;
};

TEST_F(TarotPopupsTest, OnlyAReleaseOnAPossibleContractIsABid) {
  AskForBid({Pass, Guard, GuardAgainst});
  EXPECT_TRUE(Sees("LowestBid3"));
  EXPECT_FALSE(Sees("LowestBid1") || Sees("LowestBid5"));

  scene.Click("ContractButton2");
  const engine::Vec2 guard = scene.Find("ContractButton3").GetPosition();
  const engine::Vec2 pass = scene.Find("ContractButton1").GetPosition();
  scene.pointer.Press(guard);
  scene.pointer.Release(pass);
  scene.pointer.Press(guard);
  scene.pointer.Cancel();
  EXPECT_TRUE(bids.empty()) << "too low, slid off, and the window lost the focus";

  scene.finger.Tap(guard);
  EXPECT_FALSE(Sees("BiddingPopup")) << "it goes in the frame of the tap";
  scene.finger.Tap(guard);
  scene.Wait(0.5);
  EXPECT_EQ(bids, std::vector{Guard});
}

TEST_F(TarotPopupsTest, ACalledCardIsOneOfTheFourThatMayBeCalled) {
  const std::pair<const char*, TarotSuit> cards[] = {{"CallKingButton1", TarotSuit::Diamonds},
                                                     {"CallKingButton4", TarotSuit::Clubs}};
  for (const auto& [button, suit] : cards) {
    AskForKing(TarotRank::Queen);
    scene.Click(button);
    EXPECT_FALSE(Sees("CallKingPopup"));
    EXPECT_EQ(calls.back(), (TarotCardVo{0, TarotRank::Queen, suit}));
  }
  EXPECT_EQ(calls.size(), std::size(cards));
}

TEST_F(TarotPopupsTest, WhoIsTooLateIsAskedNoLonger) {
  AskForBid({Pass, Small});
  scene.GetBus().Publish(match::CoreGameMessages::LocalPlayerTimedOut{});
  EXPECT_FALSE(Sees("BiddingPopup"));
  AskForKing(TarotRank::King);
  scene.GetBus().Publish(match::CoreGameMessages::LocalPlayerTimedOut{});
  EXPECT_FALSE(Sees("CallKingPopup"));
  EXPECT_TRUE(bids.empty() && calls.empty());
}

TEST_F(TarotPopupsTest, TheHandStaysFreeOnEveryScreen) {
  for (const auto& [suffix, width, height] :
       {std::tuple{"_phone", 2400, 1080}, {"_tablet", 1440, 1080}, {"", 1920, 1080}}) {
    scene.stage.GetScreen().Resize(width, height);
    for (const bool isBid : {true, false}) {
      isBid ? AskForBid({Pass, Guard, GuardWithout, GuardAgainst}) : AskForKing(TarotRank::King);
      const engine::Node& panel = scene.Find("Panel");
      const float upperEdgeOfHand = scene.stage.GetRoot().GetRect().y + 300;
      EXPECT_GT(panel.ToWorld({0, panel.GetRect().y}).y, upperEdgeOfHand) << width;
      scene.stage.SavePicture((isBid ? "tarot_bidding" : "tarot_call_king") + std::string{suffix});
      scene.GetUi().CloseAllByLayer(UiCanvasList::GameplayPopups);
    }
  }
}

TEST_F(TarotPopupsTest, TheRulesAreLeafedThroughToTheirEnd) {
  scene.GetUi().Open(Get<interfaces::UiCatalog>().GameRulesPopup, UiCanvasList::Popups,
                     interfaces::GameRulesPopupUiData{});
  for (int page = 1; page <= 5; ++page) {
    scene.Wait(1);
    scene.stage.SavePicture("tarot_rules_" + std::to_string(page));
    scene.Click(page < 5 ? "NextButton" : "AlternativeCloseButton");
  }
  scene.Wait(0.5);
  EXPECT_FALSE(Sees("GameRulesPopup"));
}

}  // namespace
}  // namespace tarot
