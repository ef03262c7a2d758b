#include <gtest/gtest.h>

#include "interfaces/crm.h"
#include "interfaces/leagues.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/test_lobby.h"

namespace meta_ui {
namespace {

using namespace std::chrono_literals;
using interfaces::UiCanvasList;

// A player who comes back to the lobby again and again, and always presses the main button of each popup.
class LobbyVisitsTest : public LobbyTest, public base::Owner {
 protected:
  // The main button of each popup.
  const std::map<std::string, std::string> buttons{{"WelcomeGiftPopup", "CollectButton"},
                                                   {"TableUnlockOnboardingPopup", "ContinueButton"},
                                                   {"LeagueUnlockOnboardingPopup", "ContinueButton"},
                                                   {"TournamentsUnlockOnboardingPopup", "ContinueButton"},
                                                   {"CollectionsUnlockOnboardingPopup", "ContinueButton"},
                                                   {"ForceEditProfilePopup", "EditProfileButton"},
                                                   {"EditPlayerProfilePopup", "CloseButton"},
                                                   {"AppRatingPopup", "RateButton"}};

  LobbyVisitsTest() { backend.gameConfig.StorePageLinkUrl = "https://store.example.com"; }
  ~LobbyVisitsTest() override { EndWork(); }

  void StartAs(const shared::PublicProfile& newPlayer, std::vector<shared::Item> items) {
    profile = newPlayer;
    Start(profile, std::move(items));
    const auto leagues = Get<interfaces::ILeaguesService>().StartService();
    const base::TimePoint now = scene.stage.GetClock().UtcNow();
    Write(shared::LeaguesConstants::GetLeagueInfoPath(Root, shared::LeagueIds::Permanent),
          shared::ToDocument(shared::LeagueInfo{
              .LeagueId = shared::LeagueIds::Permanent, .StartTime = now - 90h, .EndTime = now + 78h}));
    Write(shared::LeaguesConstants::GetParticipantInfoPath(Root, shared::LeagueIds::Permanent, User),
          shared::ToDocument(shared::ParticipantInfo{}));
    ASSERT_TRUE(leagues.IsDone());
    Get<interfaces::ICrmService>().SetSessionStartStatistics(profile.Statistics);
    auto& ui = scene.GetUi();
    ui.UiOpened.Subscribe(*this, [this](const auto& view, const auto& layer) {
      if (&layer != &UiCanvasList::Popups) return;
      open.push_back(view.UiViewName);
      seen += (seen.empty() ? "" : " ") + view.UiViewName;
      EXPECT_EQ(open.size(), 1u) << "two popups at once: " << seen;
    });
    ui.UiClosed.Subscribe(*this, [this](const auto& view, const auto&) { std::erase(open, view.UiViewName); });
  }
  void Play(int games, int wins, int level) {
    profile.Statistics["GamesFinished"] += games;
    profile.Statistics["GamesWon"] += wins;
    profile.Level = level;
    SetProfile(profile);
  }

  // Returns the popups that were shown, in their order.
  std::string ComeHome() {
    scene.GetUi().CloseAllByLayer(UiCanvasList::Popups);
    scene.GetUi().OpenMultipleCloseAllOthers({&Get<interfaces::UiCatalog>().HomeScreen}, UiCanvasList::Screens);
    scene.Wait(1);
    seen.clear();
    const auto greeting = Get<interfaces::ICrmService>().TriggerEnterHomeScreen();
    for (int steps = 0; !greeting.IsDone() && steps < 20; ++steps) {
      scene.Wait(1);
      if (open.empty()) continue;
      if (isLooking) scene.stage.SavePicture("greeting_" + open.back());
      scene.Click(buttons.at(open.back()));
    }
    EXPECT_TRUE(greeting.IsDone()) << "stuck at " << seen;
    scene.Wait(1);
    return seen;
  }

  shared::PublicProfile profile;
  std::vector<std::string> open;
  std::string seen;
  bool isLooking = false;
};

TEST_F(LobbyVisitsTest, OnlyWhatIsNewGreetsThePlayer) {
  isLooking = true;
  StartAs({.PlayerName = "Gast_6354", .Statistics = {{"GamesFinished", 1}}},
          {{"item_sc", 2400}, {"item_welcome_gift_voucher", 1}});
  shared::BackendResponseInternal gift;
  gift.Payload = R"({"DropTableIndex":-1})";
  for (int call = 0; call < 3; ++call) backend.http.Reply(200, base::ToJson(gift));
  EXPECT_EQ(ComeHome(), "WelcomeGiftPopup TableUnlockOnboardingPopup");
  ASSERT_EQ(matches.event.tickets.size(), 1u);
  EXPECT_EQ(matches.event.tickets.front().TableId, "table_1");
  EXPECT_EQ(matches.event.tickets.front().Data.at("StartedFrom"), "Onboarding");

  SetInventory({{"item_sc", 2400}});
  EXPECT_EQ(ComeHome(), "") << "the second visit";
  Play(1, 0, 2);
  EXPECT_EQ(ComeHome(), "") << "after a lost match";
  Play(2, 2, 4);
  EXPECT_EQ(ComeHome(), "ForceEditProfilePopup EditPlayerProfilePopup LeagueUnlockOnboardingPopup");
  EXPECT_NE(scene.finger.Find("LeagueScreen"), nullptr);
  for (int visit = 5; visit <= 10; ++visit) EXPECT_EQ(ComeHome(), "") << visit;
}

TEST_F(LobbyVisitsTest, WhoWouldRatherPlayLaterGoesOnIntoTheLobby) {
  StartAs({.PlayerName = "Gast_6354", .Statistics = {{"GamesFinished", 1}}}, {{"item_sc", 2400}});
  scene.GetUi().OpenMultipleCloseAllOthers({&Get<interfaces::UiCatalog>().HomeScreen}, UiCanvasList::Screens);
  const auto greeting = Get<interfaces::ICrmService>().TriggerEnterHomeScreen();
  scene.Wait(1);
  EXPECT_EQ(TextOf("PriceText"), "<sprite name=item_sc>300");
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  scene.Wait(1);
  EXPECT_TRUE(greeting.IsDone());
  EXPECT_TRUE(matches.event.tickets.empty());
  EXPECT_EQ(ComeHome(), "") << "he has just said so";
  EXPECT_FALSE(Get<interfaces::IUserPrefsService>().Remote()->GetBool("SeenFirstTableOnboarding"))
      << "the next start asks again";
}

TEST_F(LobbyVisitsTest, WhoHasPlayedForChipsIsNotLedToHisFirstTable) {
  StartAs({.PlayerName = "Gast_6354", .Statistics = {{"GamesFinished", 1}}}, {{"item_sc", 2400}});
  const auto comeHomeAfter = [this](std::vector<int> tableValues) {
    Write(shared::PlayerProfileConstants::GetPrivateProfileDocumentPath(Root, User),
          shared::ToDocument(shared::PrivateProfile{.TableValueHistory = std::move(tableValues)}));
    return ComeHome();
  };
  EXPECT_EQ(comeHomeAfter({0, 300}), "");
  EXPECT_EQ(comeHomeAfter({0}), "TableUnlockOnboardingPopup") << "the tutorial costs nothing";
}

TEST_F(LobbyVisitsTest, WhoseMatchForChipsWasSettledJustNowIsNotLedToHisFirstTable) {
  StartAs({.PlayerName = "Gast_6354", .Statistics = {{"GamesFinished", 1}}}, {{"item_sc", 2400}});
  // Written but not delivered: no listener knows of it yet.
  backend.documents.contents[shared::PlayerProfileConstants::GetPrivateProfileDocumentPath(Root, User)] =
      shared::ToDocument(shared::PrivateProfile{.TableValueHistory = {0, 300}});
  EXPECT_EQ(ComeHome(), "");
}

TEST_F(LobbyVisitsTest, WhoHasWonEverythingTodayIsAskedToRateTheApp) {
  StartAs({.PlayerNameLastChange = scene.stage.GetClock().UtcNow(),
           .Level = 20,
           .Statistics = {{"GamesFinished", 9}, {"GamesWon", 3}}},
          {});
  isLooking = true;
  EXPECT_EQ(ComeHome(), "") << "no match in this run";
  Play(2, 1, 20);
  EXPECT_EQ(ComeHome(), "") << "one of them was lost";
  Get<interfaces::ICrmService>().SetSessionStartStatistics(profile.Statistics);
  Play(1, 1, 20);
  backend.gameConfig.StorePageLinkUrl = "";
  EXPECT_EQ(ComeHome(), "") << "there is no page to rate it on";
  backend.gameConfig.StorePageLinkUrl = "https://store.example.com";
  EXPECT_EQ(ComeHome(), "AppRatingPopup");
  EXPECT_EQ(app.storeVisits, 1);
  scene.stage.clock.Step(std::chrono::days{8});
  EXPECT_EQ(ComeHome(), "") << "once is enough";
}

TEST_F(LobbyVisitsTest, WhoIsNotInTheMoodToRateIsAskedAgainAfterAWeek) {
  StartAs({.PlayerNameLastChange = scene.stage.GetClock().UtcNow(), .Level = 20, .Statistics = {{"GamesFinished", 9}}},
          {});
  Play(1, 1, 20);
  const auto decline = [this] {
    const auto greeting = Get<interfaces::ICrmService>().TriggerEnterHomeScreen();
    scene.Wait(1);
    if (open.empty()) return false;
    EXPECT_TRUE(scene.GetUi().BackButtonPressed());
    scene.Wait(1);
    EXPECT_TRUE(greeting.IsDone());
    return true;
  };
  EXPECT_TRUE(decline());
  scene.stage.clock.Step(std::chrono::days{6});
  EXPECT_FALSE(decline());
  scene.stage.clock.Step(std::chrono::days{1});
  EXPECT_TRUE(decline());
  EXPECT_EQ(app.storeVisits, 0);
}

TEST_F(LobbyVisitsTest, AnErrorKeepsNobodyOutOfTheLobby) {
  StartAs({.Level = 20, .Statistics = {{"GamesFinished", 9}}}, {});
  // Written by a version of the app that kept something else there.
  Get<interfaces::IUserPrefsService>().Remote()->SetString("SeenForceEnterPlayerName", "yes");
  EXPECT_EQ(ComeHome(), "");
}

}  // namespace
}  // namespace meta_ui
