#include "interfaces/crm.h"

#include <gtest/gtest.h>

#include "games/common/local_notification_service.h"
#include "games/test_lobby.h"
#include "interfaces/app_messages.h"
#include "interfaces/leagues.h"
#include "interfaces/ui_catalog.h"

namespace games {
namespace {

using namespace std::chrono_literals;
using interfaces::UiCanvasList;

// Comes home again and again, and always presses the main button of what he is shown.
class LobbyVisitsTest : public LobbyTest, public base::Owner {
 protected:
  // The main button of each popup.
  const std::map<std::string, std::string> buttons{{"WelcomeGiftPopup", "CollectButton"},
                                                   {"TableUnlockOnboardingPopup", "ContinueButton"},
                                                   {"LeagueUnlockOnboardingPopup", "ContinueButton"},
                                                   {"CentSkatUnlockOnboardingPopup", "ContinueButton"},
                                                   {"CentSkatTableSelectionPopup", "CloseButton"},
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

  // The popups in their order.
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
  Play(5, 2, 6);
  EXPECT_EQ(ComeHome(), "CentSkatUnlockOnboardingPopup CentSkatTableSelectionPopup");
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

// Delays by id of the reminder, in hours.
class RemindersTest : public LobbyTest {
 protected:
  void LeaveAt(const char* time) {
    scene.stage.clock.SetUtcNow(*base::ParseIsoTime(time));
    Tell(false);
  }
  void Tell(bool hasFocus) { scene.GetBus().Publish(interfaces::AppMessages::OnApplicationFocus{{}, hasFocus}); }
  // When it comes, to the minute where it doesn't vary.
  std::string TimeOf(LocalNotificationService::NotificationTypes type) {
    const base::TimePoint time = scene.stage.GetClock().UtcNow() + reminders.scheduled.at(static_cast<int>(type)).Delay;
    return base::FormatIsoTime(std::chrono::floor<std::chrono::hours>(time)).substr(0, 13);
  }
};

TEST_F(RemindersTest, ComeWhenPeopleAreAwake) {
  using enum LocalNotificationService::NotificationTypes;
  Start({}, {});
  // A Wednesday. The device's own clock is far behind, which must not bring anything at once.
  scene.stage.clock.SetUtcOffset(-9h);
  LeaveAt("2026-09-23T03:00:00Z");
  ASSERT_EQ(reminders.scheduled.size(), 6u);
  EXPECT_EQ(reminders.scheduled.at(2).Title, "Neue Gratis-Chips!");
  EXPECT_EQ(TimeOf(FreeChips), "2026-09-23T08") << "6 o'clock is too early";
  EXPECT_EQ(TimeOf(DailySpin), "2026-09-23T08");
  EXPECT_EQ(TimeOf(LeagueReminder), "2026-09-27T18");
  EXPECT_EQ(TimeOf(ThreeDayReminder), "2026-09-26T10");
  EXPECT_EQ(TimeOf(SevenDayReminder), "2026-09-30T10");
  EXPECT_EQ(TimeOf(ThirtyDayReminder), "2026-10-23T10");

  Tell(true);
  EXPECT_TRUE(reminders.scheduled.empty());
  LeaveAt("2026-09-27T21:30:00Z");
  EXPECT_EQ(TimeOf(FreeChips), "2026-09-28T00") << "midnight is not too late";
  EXPECT_EQ(TimeOf(DailySpin), "2026-09-28T08");
  EXPECT_EQ(TimeOf(LeagueReminder), "2026-10-04T18") << "it is Sunday already";
}

TEST_F(RemindersTest, StayAwayFromWhoDoesNotWantThem) {
  Start({}, {});
  Get<interfaces::IUserPrefsService>().Local()->SetBool(interfaces::UserPrefsKeys::NotificationsEnabled, false);
  Tell(false);
  EXPECT_TRUE(reminders.scheduled.empty());
}

}  // namespace
}  // namespace games
