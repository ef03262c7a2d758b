#include <gtest/gtest.h>

#include "interfaces/sticker_collection.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/stickers/duplicates_tiles.h"
#include "meta_ui/stickers/table_drops.h"
#include "meta_ui/test_lobby.h"

namespace meta_ui {
namespace {

using interfaces::UiCanvasList;
using shared::ItemConstants;

// The screens of the collection while the album "Autumn" runs. The test plays the service.
class StickersTest : public LobbyTest {
 protected:
  void StartSeason(const shared::StickerSeasonProgress& progress) {
    shared::PublicProfile profile;
    profile.Level = 9;
    Start(profile, {{ItemConstants::SC, 5000}});
    const auto ready = Get<interfaces::IStickerCollectionService>().StartService();
    season = progress;
    season.AlbumId = season.CurrentAlbumProgress.SubAlbumId = Autumn;
    season.EndDate = scene.stage.GetClock().UtcNow() + std::chrono::hours{90};
    SetSeason();
    ASSERT_TRUE(ready.IsDone());
  }
  void SetSeason() {
    Write(shared::StickerCollectionConstants::GetStickerCollectionProgressPath(Root, User),
          shared::ToDocument(shared::StickerCollectionProgress{season, {}}));
  }
  const interfaces::UiCatalog& Views() { return Get<interfaces::UiCatalog>(); }
  void Open(const foundation::UiViewDefinition& view, foundation::AnyUiData data = {}) {
    scene.GetUi().Open(view, UiCanvasList::ForegroundScreens, std::move(data));
  }
  std::string LastRequest() const { return backend.http.requests.back().Body; }
  CollectionsDuplicatesScreenRewardItem* FindReward(int rank) {
    for (auto* tile : scene.stage.GetRoot().GetAllInChildren<CollectionsDuplicatesScreenRewardItem>()) {
      if (tile->GetRankIndex() == rank) return tile;
    }
    return nullptr;
  }

  static constexpr int Autumn = 1;
  shared::StickerSeasonProgress season;
};

TEST_F(StickersTest, APackIsTornOpenAndItsStickersGoToTheirPlaces) {
  StartSeason({.Inventory = {{"item_sticker_pack_1", 4}, {"item_sticker_pack_3", 2}, {"item_sticker_pack_5", 1}}});
  Open(Views().CollectionsPackOpeningScreen);
  scene.Wait(1.5);
  scene.stage.SavePicture("pack_selection");
  const std::size_t calls = backend.http.requests.size();
  scene.Click("Pack2");
  EXPECT_EQ(backend.http.requests.size(), calls) << "there is no such pack";
  backend.http.Reply(
      200,
      R"({"Payload":"{\"AlbumId\":1,\"DropResult\":[{\"StickerId\":1009},{\"StickerId\":1001,\"DuplicatePoints\":2},{\"StickerId\":1007},{\"StickerId\":1006,\"DuplicatePoints\":3},{\"StickerId\":1008},{\"StickerId\":1004,\"DuplicatePoints\":2},{\"StickerId\":1010,\"DuplicatePoints\":4}]}"})");
  scene.Click("Pack5");
  EXPECT_NE(LastRequest().find("item_sticker_pack_5"), std::string::npos);
  scene.Wait(1.3);
  EXPECT_TRUE(Sees("InteractionBlockScreen"));
  EXPECT_EQ(backend.blocker.count, 0) << "the sign for long waits would cover the pack";
  scene.stage.SavePicture("pack_opening");
  scene.Wait(2);
  EXPECT_FALSE(Sees("InteractionBlockScreen"));
  EXPECT_FALSE(Sees("CollectButton")) << "most stickers are still face down";
  scene.Wait(3);
  scene.stage.SavePicture("pack_reveal");
  scene.Click("CollectButton");
  scene.Wait(1.5);
  scene.stage.SavePicture("pack_collect");
  scene.Wait(2.5);
  EXPECT_FALSE(Sees("CollectionsPackOpeningScreen")) << "it closes by itself";
  Open(Views().CollectionsPackOpeningScreen);
  scene.Wait(1.5);
  scene.stage.SavePicture("pack_selection_again");
  EXPECT_FALSE(Sees("RewardTargetDuplicates")) << "it would lie over the packs";
  EXPECT_EQ(Get<interfaces::IStickerCollectionService>().GetUnseenSticker(Autumn), (std::set{1007, 1008, 1009}));
}

TEST_F(StickersTest, APackThatStillFallsIsOpenedLikeAnyOther) {
  StartSeason({.Inventory = {{"item_sticker_pack_1", 1}}});
  Open(Views().CollectionsPackOpeningScreen);
  scene.Step();
  const engine::Node& whole = *scene.Find("Pack1").FindBelow("Animator");
  const engine::Node& pack = *whole.FindBelow("Pack");
  const engine::Vec2 place = pack.GetAnchoredPosition();
  scene.Wait(0.05);
  backend.http.Reply(200, R"({"Payload":"{\"AlbumId\":1,\"DropResult\":[{\"StickerId\":1009}]}"})");
  scene.finger.Tap(scene.Find("Pack1"));
  scene.Wait(0.8);
  EXPECT_EQ(whole.Get<engine::CanvasGroup>()->Alpha, 1);
  EXPECT_EQ(pack.GetAnchoredPosition(), place);
}

TEST_F(StickersTest, ARefusedPackLeavesNothingBehind) {
  StartSeason({.Inventory = {{"item_sticker_pack_1", 1}}});
  Open(Views().CollectionsPackOpeningScreen);
  scene.Wait(1.5);
  backend.http.Reply(200, R"({"ErrorCode":1})");
  scene.Click("Pack1");
  scene.Wait(1);
  EXPECT_FALSE(Sees("Pack1"));
  EXPECT_FALSE(Sees("InteractionBlockScreen"));
}

TEST_F(StickersTest, OnlyWhatWasPaidCountsAsCollected) {
  StartSeason({});
  int collected = 0;
  const interfaces::CollectionsCompleteScreenUiData chapter{{}, Autumn, Autumn, 101, [&] { ++collected; }};
  Open(Views().CollectionsCompleteScreen, chapter);
  scene.Wait(6);
  scene.stage.SavePicture("chapter_complete");
  backend.http.Reply(200, "{}");
  scene.Click("CloseButton");
  EXPECT_NE(LastRequest().find("101"), std::string::npos);
  scene.Wait(4);
  EXPECT_FALSE(Sees("ChapterTargetView"));
  EXPECT_EQ(collected, 1);

  Open(Views().CollectionsCompleteScreen, interfaces::CollectionsCompleteScreenUiData{{}, Autumn, Autumn, {}, {}});
  scene.Wait(6);
  scene.stage.SavePicture("album_complete");
  Open(Views().CollectionsCompleteScreen, chapter);
  scene.Wait(1);
  backend.http.Reply(200, R"({"ErrorCode":1})");
  scene.Click("CloseButton");
  scene.Wait(1);
  EXPECT_FALSE(Sees("ChapterTargetView"));
  EXPECT_EQ(collected, 1);
}

TEST_F(StickersTest, HastyTapsHideNothingOfACompleteChapter) {
  StartSeason({});
  Open(Views().CollectionsCompleteScreen,
       interfaces::CollectionsCompleteScreenUiData{{}, Autumn, Autumn, 101, nullptr});
  const std::size_t calls = backend.http.requests.size();
  for (int tap = 0; tap < 3; ++tap) {
    scene.Wait(0.1);
    backend.http.Reply(200, "{}");
    scene.finger.Tap(scene.Find("CloseButton"));
  }
  scene.Wait(0.5);
  EXPECT_EQ(scene.Find("Tick").GetScale().x, 1) << "all stickers are in";
  EXPECT_EQ(backend.http.requests.size(), calls + 1);
}

TEST_F(StickersTest, RewardsForDuplicatesAreTakenFromTheTimeline) {
  using State = CollectionsDuplicatesScreenRewardItem::State;
  StartSeason({.DuplicateRank = {12, 9}, .PendingDuplicateRewards = {11, 12}});
  scene.GetUi().Open(Views().CollectionsDuplicatesScreen, UiCanvasList::Screens);
  scene.Wait(1);
  scene.stage.SavePicture("duplicates");
  EXPECT_EQ(TextOf("CurrentRankText"), "12");
  ASSERT_TRUE(FindReward(4) && FindReward(15));
  EXPECT_FALSE(FindReward(3) || FindReward(16));
  EXPECT_EQ(FindReward(9)->GetState(), State::RewardCollected);
  EXPECT_EQ(FindReward(10)->GetState(), State::RewardUnlocked);
  EXPECT_EQ(FindReward(12)->GetState(), State::RewardLocked);

  backend.http.Reply(200, "{}");
  scene.finger.Tap(*FindReward(10)->GetNode().FindBelow("Button"));
  scene.Wait(0.1);
  EXPECT_NE(LastRequest().find("10"), std::string::npos);
  EXPECT_EQ(FindReward(10)->GetState(), State::RewardCollected) << "before the service tells the new state";
  season.PendingDuplicateRewards = {12};
  SetSeason();
  EXPECT_EQ(FindReward(10)->GetState(), State::RewardCollected);
  EXPECT_EQ(FindReward(11)->GetState(), State::RewardUnlocked);

  scene.Click("InfoButton");
  scene.Wait(1);
  scene.stage.SavePicture("duplicates_info");
}

TEST_F(StickersTest, TheLadderPromisesNoMoreThanItHas) {
  using State = CollectionsDuplicatesScreenRewardItem::State;
  const int last = 40;
  StartSeason({.DuplicateRank = {last, 0}, .PendingDuplicateRewards = {last}});
  scene.GetUi().Open(Views().CollectionsDuplicatesScreen, UiCanvasList::Screens);
  scene.Wait(1);
  const auto hidden = [&] {
    return scene.stage.GetRoot().GetAllInChildren<CollectionsDuplicatesScreenHiddenRewardItem>().size();
  };
  ASSERT_TRUE(FindReward(last - 1));
  EXPECT_EQ(FindReward(last - 1)->GetState(), State::RewardUnlocked);
  season.PendingDuplicateRewards = {};
  SetSeason();
  EXPECT_EQ(FindReward(last - 1)->GetState(), State::RewardCollected);
  EXPECT_EQ(hidden(), 0u);
  EXPECT_FALSE(Sees("NextRank"));
  scene.stage.SavePicture("duplicates_all");
  season.DuplicateRank = {last - 1, 5};
  SetSeason();
  EXPECT_EQ(hidden(), 1u) << "the last one";
  EXPECT_TRUE(Sees("NextRank"));
}

TEST_F(StickersTest, TheLobbyTellsWhichPacksTablesGiveAndWhatWaits) {
  StartSeason({.Inventory = {{"item_sticker_pack_1", 4}}, .PendingDuplicateRewards = {3}});
  scene.GetUi().Open(Views().HomeScreen, UiCanvasList::Screens);
  scene.Wait(1);
  scene.stage.SavePicture("lobby_stickers");
  EXPECT_TRUE(scene.stage.GetRoot().GetInChildren<CollectionsTableDropWidget>()->IsVisible());
  const auto badge = [&] { return scene.Find("StickerCollectionButton").FindBelow("NotificationContainer"); };
  EXPECT_EQ(badge()->GetInChildren<engine::Text>()->GetText(), "5");
  season.CurrentAlbumProgress.ChapterProgress = {{.ChapterId = 101, .RewardCollected = true}};
  SetSeason();
  EXPECT_EQ(badge()->GetInChildren<engine::Text>()->GetText(), "!") << "the album is full";
}

}  // namespace
}  // namespace meta_ui
