#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/widgets/slider.h"
#include "games/skat/cent_skat_service.h"
#include "games/test_lobby.h"
#include "interfaces/crm.h"
#include "interfaces/leagues.h"
#include "interfaces/sticker_collection.h"
#include "interfaces/ui_catalog.h"

namespace games {
namespace {

using interfaces::UiCanvasList;

class CentSkatTest : public LobbyTest {
 protected:
  void StartAt(int level, int chips) {
    Start({.Level = level}, {{"item_sc", chips}});
    const auto season = Get<interfaces::IStickerCollectionService>().StartService();
    Write(shared::StickerCollectionConstants::GetStickerCollectionProgressPath(Root, User),
          shared::ToDocument(shared::StickerCollectionProgress{
              shared::StickerSeasonProgress{.AlbumId = 1,
                                            .EndDate = scene.stage.GetClock().UtcNow() + std::chrono::hours{90},
                                            .CurrentAlbumProgress = {.SubAlbumId = 1}},
              {}}));
    ASSERT_TRUE(season.IsDone());
    const auto& catalog = Get<interfaces::UiCatalog>();
    scene.GetUi().Open(catalog.HomeScreen, UiCanvasList::Screens);
    scene.GetUi().Open(catalog.BlimpScreen, UiCanvasList::Blimps);
    scene.Wait(1);
  }
};

TEST_F(CentSkatTest, OpensAtTheHighestTableAndPlaysTheChosenOne) {
  StartAt(10, 20'000);
  scene.stage.SavePicture("home_cent");
  scene.Find("GameTab").FindBelow("Button")->Get<engine::Button>()->Click();
  scene.Wait(0.6);
  ShowOn("cent_skat", 1920, 1080);
  ShowOn("cent_skat", 2400, 1080);
  ShowOn("cent_skat", 1440, 1080);
  EXPECT_EQ(TextOf("TableTierText"), "Salon");
  const engine::Node& stickers = *scene.Find("CentSkatTableSelectionPopup").FindBelow("CollectionsTableDropWidget");
  EXPECT_TRUE(stickers.FindBelow("Icon2")->IsActive()) << "two kinds of packs lie at this table";
  EXPECT_FALSE(stickers.FindBelow("Icon3")->IsActive());
  scene.Click("PlusButton");
  scene.Wait(0.1);
  scene.stage.SavePicture("cent_skat_locked");
  EXPECT_EQ(TextOf("LockedText"), "Ab Level 14");
  EXPECT_FALSE(Sees("PlayButton"));
  SetProfile({.Level = 14});
  EXPECT_TRUE(Sees("PlayButton")) << "a new level opens the table at once";
  scene.Click("MinusTableButton");
  scene.Click("MinusTableButton");
  scene.Click("PlayButton");
  ASSERT_EQ(matches.event.tickets.size(), 1u);
  const shared::TicketData& ticket = matches.event.tickets.front();
  EXPECT_EQ(ticket.TableGroupId, "CentSkat");
  EXPECT_EQ(ticket.TableId, "table_2");
  EXPECT_EQ(ticket.Data.at("AccountingMode"), "cent-skat");
  EXPECT_EQ(ticket.Data.at("StartedFrom"), "tableSelection");

  scene.Click("CloseButton");
  scene.Wait(0.5);
  Get<skat::CentSkatService>().OpenCentSkatPopup("test");
  scene.Wait(0.5);
  EXPECT_EQ(TextOf("TableTierText"), "Sommerterrasse") << "where the player has left it";
}

TEST_F(CentSkatTest, TheTileOpensWithTheLevel) {
  StartAt(5, 100);
  const engine::Node& tile = scene.Find("TileCentSkat");
  const auto says = [&] { return tile.FindBelow("CopyText")->Get<engine::Text>()->GetText(); };
  Picture("home_cent_locked");
  EXPECT_TRUE(tile.FindBelow("Lock")->IsActive());
  EXPECT_EQ(says(), "Ab Level 6");
  SetProfile({.Level = 6});
  EXPECT_FALSE(tile.FindBelow("Lock")->IsActive());
  EXPECT_EQ(says(), "Jeder Punkt zählt");
}

TEST_F(CentSkatTest, TheSliderRestsAtTables) {
  StartAt(30, 100);
  Get<skat::CentSkatService>().OpenCentSkatPopup("test");
  scene.Wait(0.5);
  const engine::Node& track = scene.Find("Slider");
  const auto& slider = *track.Get<engine::Slider>();
  EXPECT_EQ(slider.GetValue(), 5);
  // By the half of the knob that sticks out beyond the track.
  const engine::Rect rect = track.GetRect();
  scene.Drag(track.FindBelow("Knob")->ToWorld({15, 0}), track.ToWorld({rect.x + 0.48f * rect.width, 0}));
  EXPECT_EQ(slider.GetValue(), 2);
  EXPECT_EQ(TextOf("TableTierText"), "Salon");
  EXPECT_TRUE(Sees("MinBalanceText")) << "who can't afford it wants to know most of all";
}

TEST_F(CentSkatTest, HasTheTablesOfTheServiceThatItCanShow) {
  StartAt(30, 100'000);
  const auto open = [this](const std::string& tables) {
    SetTableGroups(R"([{"TableGroupId":"CentSkat","Tables":[)" + tables + "]}]");
    Get<skat::CentSkatService>().OpenCentSkatPopup("test");
    scene.Wait(0.5);
  };
  open("");
  EXPECT_FALSE(Sees("CentSkatTableSelectionPopup"));
  open(R"({"TableId":"table_9","TableTier":9},{"TableId":"table_1"},{"TableId":"table_2","TableTier":1,
           "EntryCost":[{"Id":"item_sc","Amount":300},{"Id":"item_hc","Amount":2}]})");
  scene.Find("Slider").Get<engine::Slider>()->SetValue(5);
  EXPECT_EQ(TextOf("TableTierText"), "Sommerterrasse");
  EXPECT_THAT(TextOf("MinBalanceText"), testing::HasSubstr("<sprite name=item_sc>300  <sprite name=item_hc>2"));
  scene.Click("PlusButton");
  SetInventory({{"item_sc", 300}, {"item_hc", 2}});
  scene.Click("PlayButton");
  EXPECT_EQ(matches.event.tickets.size(), 1u);
}

TEST_F(CentSkatTest, ALetterLeadsThereOrTellsTheLevel) {
  StartAt(5, 100);
  auto& links = Get<interfaces::IInboxDeepLinkService>();
  const auto follow = [&] {
    scene.GetUi().Open(Get<interfaces::UiCatalog>().InboxScreen, UiCanvasList::Screens);
    scene.Wait(0.5);
    links.TriggerInboxDeepLink("CentSkat");
    scene.Wait(0.5);
    EXPECT_FALSE(Sees("InboxScreen"));
  };
  follow();
  scene.stage.SavePicture("cent_skat_level");
  EXPECT_FALSE(Sees("CentSkatTableSelectionPopup"));
  SetProfile({.Level = 6});
  follow();
  EXPECT_TRUE(Sees("CentSkatTableSelectionPopup"));
}

TEST_F(CentSkatTest, IsIntroducedOnceAfterWhatOpensEarlier) {
  StartAt(6, 100);
  Write(shared::PlayerProfileConstants::GetPrivateProfileDocumentPath(Root, User),
        shared::ToDocument(shared::PrivateProfile{.TableValueHistory = {300}}));
  Write(shared::LeaguesConstants::GetLeagueInfoPath(Root, shared::LeagueIds::Permanent),
        shared::ToDocument(shared::LeagueInfo{.LeagueId = shared::LeagueIds::Permanent}));
  Write(shared::LeaguesConstants::GetParticipantInfoPath(Root, shared::LeagueIds::Permanent, User),
        shared::ToDocument(shared::ParticipantInfo{}));
  Get<interfaces::IUserPrefsService>().Remote()->SetBool("SeenLeagueOnboarding", true);
  auto& greeter = Get<interfaces::ICrmService>();
  const auto greeting = greeter.TriggerEnterHomeScreen();
  scene.Wait(1);
  ASSERT_TRUE(Sees("CentSkatUnlockOnboardingPopup"));
  scene.Click("ContinueButton");
  scene.Wait(1);
  EXPECT_TRUE(greeting.IsDone());
  EXPECT_TRUE(Sees("CentSkatTableSelectionPopup"));
  EXPECT_TRUE(greeter.TriggerEnterHomeScreen().IsDone()) << "the second visit";
}

}  // namespace
}  // namespace games
