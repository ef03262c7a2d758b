#include <gtest/gtest.h>

#include "engine/widgets/layer_composition.h"
#include "engine/widgets/scroll_view.h"
#include "interfaces/sticker_collection.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/test_lobby.h"

namespace meta_ui {
namespace {

using namespace std::chrono_literals;
using interfaces::PreferredAlbumViewState;
using interfaces::UiCanvasList;
using shared::StickerAlbumProgress;
using shared::StickerCollectionExtensions;

constexpr int Autumn = 1;
constexpr int LostAlbum = 99;

class AlbumTest : public LobbyTest {
 protected:
  // Two albums are finished, the design has lost a third one, and the running one has `stickers` stickers.
  void StartSeason(int stickers, int subAlbumId = Autumn) {
    Start(Profile(), {});
    const auto ready = Get<interfaces::IStickerCollectionService>().StartService();
    season = shared::StickerSeasonProgress{.AlbumId = Autumn,
                                           .EndDate = scene.stage.GetClock().UtcNow() + 24h * 12 + 4h + 30min,
                                           .CurrentAlbumProgress = Album(Autumn, subAlbumId, stickers),
                                           .Inventory = {{"item_sticker_pack_3", 3}},
                                           .DuplicateRank = {3, 5},
                                           .PendingDuplicateRewards = {3}};
    Put();
    ASSERT_TRUE(ready.IsDone());
  }
  static shared::PublicProfile Profile() {
    shared::PublicProfile profile;
    profile.Level = 9;
    profile.Albums = {{2, 60, 60}, {LostAlbum, 60, 60}, {3, 60, 41}};
    return profile;
  }
  void Put() {
    shared::StickerCollectionProgress collection;
    collection.CurrentSeasonProgress = season;
    collection.OldAlbumProgress = {Album(2, 2, 60), {.SubAlbumId = LostAlbum}, Album(3, 3, 41)};
    if (season && season->CurrentAlbumProgress.SubAlbumId != Autumn)
      collection.OldAlbumProgress.push_back(Album(Autumn, Autumn, 96));
    Write(shared::StickerCollectionConstants::GetStickerCollectionProgressPath(Root, User),
          shared::ToDocument(collection));
  }

  // An album with its first `stickers` stickers collected, chapter by chapter.
  StickerAlbumProgress Album(int albumId, int subAlbumId, int stickers) {
    const auto album = *Get<interfaces::IStickerCollectionService>().GetStickerCollectionAlbum(albumId);
    StickerAlbumProgress progress{.SubAlbumId = subAlbumId};
    for (const auto& part :
         StickerCollectionExtensions::GetSubAlbumDefinition(album.StickerAlbumDefinition, subAlbumId)->Chapters) {
      const auto& all = album.GetStickerForChapter(part.ChapterId);
      auto& chapter = progress.ChapterProgress.emplace_back();
      chapter.ChapterId = part.ChapterId;
      chapter.TotalStickers = static_cast<int>(all.size());
      for (const auto& sticker : all) {
        if (stickers-- > 0) chapter.StickerIds.push_back(sticker.StickerId);
      }
      chapter.RewardCollected = chapter.StickerIds.size() == all.size();
    }
    return progress;
  }
  void Open(PreferredAlbumViewState state, std::optional<int> oldAlbumId = {}) {
    Get<interfaces::IStickerCollectionService>().OpenStickerCollectionScreen(state, oldAlbumId, "Test");
    scene.Wait(0.8);
  }
  std::vector<std::string> Layers() {
    std::vector<std::string> layers;
    for (const auto& tile : scene.Find("ListContainer").GetChildren())
      layers.push_back(tile->FindBelow("LayerComposition1")->Get<engine::LayerComposition>()->GetActiveLayer());
    return layers;
  }

  std::optional<shared::StickerSeasonProgress> season;
};

TEST_F(AlbumTest, ARunningAlbumLeadsToItsChaptersAndStickers) {
  StartSeason(42);
  auto& service = Get<interfaces::IStickerCollectionService>();
  for (const int sticker : {1037, 1042}) service.AddNewUnseenSticker(Autumn, sticker);
  Open(PreferredAlbumViewState::ActiveSubAlbum);
  EXPECT_EQ(Layers(), (std::vector<std::string>{"Enabled", "Enabled", "Enabled", "Cleared", "Cleared", "Cleared",
                                                "Cleared", "Cleared"}));
  EXPECT_TRUE(Sees("BonusWrapperSetBonusContainer") && Sees("CurrentIndicator"));
  EXPECT_FALSE(Sees("BonusWrapperCompletedContainer") || Sees("ShortIndicator"));
  Picture("album_chapters");

  scene.finger.Tap(*scene.Find("ListContainer").GetChildren().at(3)->FindBelow("Button"));
  scene.Wait(0.8);
  EXPECT_EQ(TextOf("HeaderText"), "Erntezeit");
  EXPECT_TRUE(Sees("NextChapterLeftButton") && Sees("NextChapterRightButton"));
  Picture("sticker_overview");
  scene.finger.Tap(*scene.Find("ListContainer").GetChildren().at(0)->GetChildren().at(0)->FindBelow("Button"));
  scene.Wait(0.8);
  Picture("sticker_zoom");
  scene.Click("CloseButton");
  scene.Wait(0.5);
  EXPECT_EQ(service.GetUnseenSticker(Autumn).size(), 2u);
  scene.Click("NextChapterRightButton");
  EXPECT_TRUE(service.GetUnseenSticker(Autumn).empty()) << "who leaves a chapter has seen its stickers";
  EXPECT_EQ(TextOf("HeaderText"), "Jahrmarkt");
}

TEST_F(AlbumTest, WhoLeavesAChapterByTheBarBelowHasSeenItsStickers) {
  StartSeason(42);
  auto& service = Get<interfaces::IStickerCollectionService>();
  Open(PreferredAlbumViewState::ActiveSubAlbum);
  const auto tapTile = [this](std::size_t index) {
    scene.finger.Tap(*scene.Find("ListContainer").GetChildren().at(index)->FindBelow("Button"));
    scene.Wait(0.8);
  };
  for (const bool toShelf : {false, true}) {
    service.AddNewUnseenSticker(Autumn, 1042);
    tapTile(3);
    scene.Click(toShelf ? "AlbumsButton" : "PacksButton");
    scene.Wait(1);
    if (toShelf) {
      tapTile(0);
    } else {
      scene.Click("CloseButton");
      scene.Wait(0.5);
    }
    EXPECT_FALSE(scene.Find("ListContainer").GetChildren().at(3)->FindBelow("NotificationBadge")->IsActive())
        << toShelf;
  }
}

TEST_F(AlbumTest, AFullAlbumGivesWayToAShortOne) {
  StartSeason(96);
  season->CurrentAlbumProgress.RewardCollected = true;
  Put();
  Get<interfaces::IStickerCollectionService>().AddNewUnseenSticker(Autumn, 1001);
  Open(PreferredAlbumViewState::ActiveMainAlbum);
  const auto& chapters = scene.Find("ListContainer").GetChildren();
  EXPECT_FALSE(chapters.at(0)->FindBelow("Tick")->IsActive()) << "the number of new stickers stands there";
  EXPECT_TRUE(chapters.at(1)->FindBelow("Tick")->IsActive());
  Picture("album_chapters_complete");
  scene.Click("StartShortAlbumButton");
  scene.Wait(0.5);
  Picture("short_album_teaser");
  scene.Click("OkButton");
  scene.Wait(0.8);
  const auto& albums = scene.Find("ListContainer").GetChildren();
  EXPECT_EQ(albums.size(), 3u);
  Picture("short_album_selection");
  backend.http.Reply(200, "{}");
  scene.finger.Tap(*albums.at(1)->FindBelow("Button"));
  EXPECT_NE(backend.http.requests.back().Body.find("102"), std::string::npos);
  season->CurrentAlbumProgress = Album(Autumn, 102, 7);
  Put();
  scene.Wait(0.8);
  EXPECT_TRUE(Sees("ShortIndicator"));
  EXPECT_EQ(Layers(), (std::vector<std::string>{"Disabled", "Disabled", "Disabled", "Cleared", "Cleared", "Cleared",
                                                "Cleared", "Disabled"}));
  Picture("album_chapters_short");
}

TEST_F(AlbumTest, TheNextSeasonHasNoFullAlbum) {
  StartSeason(96);
  season->CurrentAlbumProgress.RewardCollected = true;
  Put();
  Open(PreferredAlbumViewState::ActiveSubAlbum);
  EXPECT_TRUE(Sees("CollectionsShortAlbumTeaserPopup"));
  season->CurrentAlbumProgress = Album(Autumn, Autumn, 0);
  Put();
  scene.Wait(0.5);
  EXPECT_FALSE(Sees("CollectionsShortAlbumTeaserPopup"));
}

TEST_F(AlbumTest, TheShelfHasTheRunningAlbumFirst) {
  StartSeason(7, 101);
  scene.GetUi().Open(Get<interfaces::UiCatalog>().CollectionsAlbumOverviewScreen, UiCanvasList::Screens);
  scene.Wait(0.8);
  const auto& shelf = scene.Find("ListContainer").GetChildren();
  ASSERT_EQ(shelf.size(), 4u) << "the running one once, two old ones, and the next";
  Picture("album_overview");
  EXPECT_TRUE(shelf.at(1)->FindBelow("CompleteSign")->IsActive());
  EXPECT_FALSE(shelf.at(2)->FindBelow("CompleteSign")->IsActive());
  scene.finger.Tap(*shelf.at(2)->FindBelow("Button"));
  scene.Wait(0.8);
  EXPECT_EQ(Layers(), (std::vector<std::string>{"Enabled", "Enabled", "Enabled", "Cleared", "Cleared"}));
  EXPECT_FALSE(Sees("TimerContainer") || Sees("BonusWrapperContainer"));
  Picture("album_chapters_old");
}

TEST_F(AlbumTest, WhatFitsStandsInTheMiddle) {
  StartSeason(7);
  const auto& views = Get<interfaces::UiCatalog>();
  const auto distanceFromMiddle = [&] {
    scene.Wait(1);
    const engine::Node& list = scene.Find("ListContainer");
    const engine::Node& view = *list.GetParent()->GetParent();
    return Length(view.ToLocal(list.ToWorld(list.GetRect().Center())) - view.GetRect().Center());
  };
  scene.stage.GetScreen().Resize(2400, 1080);
  for (const auto* albums : {&views.CollectionsAlbumOverviewScreen, &views.CollectionsShortAlbumSelectionScreen}) {
    scene.GetUi().OpenMultipleCloseAllOthers({albums}, UiCanvasList::Screens);
    EXPECT_NEAR(distanceFromMiddle(), 0, 1) << albums->UiViewName;
  }
  scene.stage.GetScreen().Resize(1440, 1080);
  Open(PreferredAlbumViewState::ActiveMainAlbum);
  EXPECT_NEAR(distanceFromMiddle(), 0, 1) << "the chapters";
  scene.stage.GetScreen().Resize(1920, 1080);
}

TEST_F(AlbumTest, AFullShelfBeginsWithTheRunningAlbum) {
  StartSeason(7);
  shared::StickerCollectionProgress collection{season, {}};
  for (const int album : {2, 3, 4, 5, 6, 7}) collection.OldAlbumProgress.push_back(Album(album, album, 20));
  Write(shared::StickerCollectionConstants::GetStickerCollectionProgressPath(Root, User),
        shared::ToDocument(collection));
  scene.GetUi().Open(Get<interfaces::UiCatalog>().CollectionsAlbumOverviewScreen, UiCanvasList::Screens);
  scene.Wait(1);
  const engine::Node& list = scene.Find("ListContainer");
  EXPECT_EQ(list.GetParent()->GetParent()->Get<engine::ScrollView>()->GetNormalizedPosition().x, 0);
  scene.stage.SavePicture("album_overview_full");
}

TEST_F(AlbumTest, BetweenSeasonsOnlyOldAlbumsAreThere) {
  StartSeason(7);
  season.reset();
  Put();
  Open(PreferredAlbumViewState::ActiveMainAlbum);
  EXPECT_TRUE(Sees("NoActiveAlbum") && Sees("AlbumsButton"));
  EXPECT_FALSE(Sees("PacksButton"));
  Picture("album_no_season");
  scene.Click("InfoButton");
  scene.Wait(0.8);
  Picture("album_info");
}

TEST_F(AlbumTest, APackShinesOverTheTableAndLeaves) {
  StartSeason(7);
  auto& popup = Get<interfaces::UiCatalog>().CollectionsPackGrantingPopup;
  for (const char* pack : {"item_sticker_pack_4", "item_sticker_pack_1"}) {
    scene.GetUi().Open(popup, UiCanvasList::Rewards, interfaces::CollectionsPackGrantingPopupUiData{{}, pack});
    scene.Wait(0.3);
    EXPECT_EQ(scene.Find("Pack").GetScale().x, 1) << "while it falls";
    scene.Wait(0.7);
    EXPECT_TRUE(Sees("PackIcon1"));
    scene.stage.SavePicture(std::string("granted_") + pack);
    scene.Wait(1.6);
    EXPECT_FALSE(Sees("PackIcon1"));
  }
}

TEST_F(AlbumTest, TheProfileShowsFinishedAlbums) {
  StartSeason(7);
  Get<interfaces::IPlayerProfileService>().OpenMyPlayerInfoPopup();
  scene.Wait(0.8);
  scene.Click("AlbumsTabButton");
  scene.Wait(0.3);
  EXPECT_FALSE(Sees("NoContentInfo"));
  Picture("profile_albums");
  SetProfile({.Level = 9, .Albums = {{LostAlbum, 60, 60}}});
  EXPECT_TRUE(Sees("NoContentInfo"));
}

}  // namespace
}  // namespace meta_ui
