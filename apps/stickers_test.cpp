#include <gtest/gtest.h>

#include "backend/functions/sticker_collection_functions.h"
#include "driven_app.h"
#include "engine/test_stage.h"
#include "games/skat/skat_game.h"
#include "interfaces/sticker_collection.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/stickers/duplicates_tiles.h"
#include "shared/design/item_list.h"
#include "shared/domains/cheats.h"

namespace {

struct Cheats {
  backend::Quiet<shared::CheatsRequests::SetLevel> SetLevel;
  backend::Quiet<shared::CheatsRequests::AddRewards> AddRewards;
  backend::Quiet<shared::CheatsRequests::FillChapterInCurrentAlbum> FillChapter;
};

class StickerAlbumTest : public testing::Test {
 protected:
  using RewardItem = meta_ui::CollectionsDuplicatesScreenRewardItem;

  interfaces::IStickerCollectionService& Collection() { return app.Get<interfaces::IStickerCollectionService>(); }
  // Runs the app until `task` is done.
  template <class Task>
  void Finish(const Task& task) {
    ASSERT_TRUE(app.RunUntil([&] { return task.IsDone(); }));
  }
  // The lobby behind a screen has buttons of the same names.
  void ClickOn(const std::string& screen, const std::string& button) {
    const auto find = [&]() -> const engine::Node* {
      const engine::Node* view = app.GetFinger().Find(screen);
      const engine::Node* found = view ? view->FindBelow(button) : nullptr;
      return found && found->IsActiveInHierarchy() ? found : nullptr;
    };
    ASSERT_TRUE(app.RunUntil([&] { return find() != nullptr; })) << screen << " " << button;
    app.Wait(0.8);
    app.GetFinger().Tap(*find());
  }
  void SavePicture(const std::string& name) { engine::SaveTestPicture(app.Screen(), name); }

  void EnterSeason() {
    app.Start();
    ASSERT_TRUE(app.EnterLobby());
    // Otherwise the lobby's popups about the new level would cover the album.
    app.Wait(1);
    cheats = app.app->GetScene().Create<Cheats>();
    Finish(cheats->SetLevel({.LevelToSet = Collection().GetFeatureUnlockLevel()}));
    ASSERT_TRUE(app.RunUntil([&] { return Collection().GetCurrentSeasonProgress() != nullptr; }));
    // The new levels are celebrated first.
    app.Wait(2);
    while (app.Sees("LevelUpScreen")) {
      app.Click("CloseButton");
      app.Wait(5);
    }
  }
  void OpenPack(const std::string& pack) {
    Collection().OpenPackOpeningScreen("");
    ASSERT_TRUE(app.WaitFor(pack));
    app.Wait(1.5);
    app.Click(pack);
    ClickOn("CollectionsPackOpeningScreen", "CollectButton");
  }

  DrivenApp app{skat::SkatGame()};
  std::unique_ptr<Cheats> cheats;
};

TEST_F(StickerAlbumTest, APackIsOpenedAndACompleteChapterIsPaidOnce) {
  EnterSeason();
  const int chapter = Collection().GetCurrentSeasonProgress()->CurrentAlbumProgress.ChapterProgress.front().ChapterId;
  Finish(cheats->FillChapter({.ChapterId = chapter}));
  const auto packs = [&] {
    return shared::StickerCollectionExtensions::GetTotalStickerPackCount(*Collection().GetCurrentSeasonProgress());
  };
  const int packsBefore = packs();
  OpenPack("Pack1");
  EXPECT_EQ(packs(), packsBefore - 1);

  ASSERT_TRUE(app.WaitFor("ChapterTargetView"));
  app.Wait(6);
  SavePicture("album_real_chapter");
  const int before = app.Chips();
  const int reward = shared::ItemListExtensions::GetAmount(
      Collection().GetChapterCompletionReward(Collection().GetCurrentSeasonProgress()->AlbumId,
                                              Collection().GetCurrentSeasonProgress()->AlbumId, chapter),
      "item_sc");
  ClickOn("CollectionsCompleteScreen", "CloseButton");
  ASSERT_TRUE(app.RunUntil([&] { return !app.Sees("ChapterTargetView"); }));
  app.Wait(1);
  EXPECT_GT(reward, 0);
  EXPECT_EQ(app.Chips(), before + reward);
  Finish(Collection().CheckForCompletion());
  EXPECT_FALSE(app.Sees("ChapterTargetView")) << "nothing else is complete";
  EXPECT_EQ(app.Chips(), before + reward);
}

TEST_F(StickerAlbumTest, AFullAlbumPaysAndLeadsToAShortOne) {
  EnterSeason();
  const int album = Collection().GetCurrentSeasonProgress()->AlbumId;
  const auto chapters = Collection().GetCurrentSeasonProgress()->CurrentAlbumProgress.ChapterProgress;
  for (const auto& chapter : chapters) Finish(cheats->FillChapter({.ChapterId = chapter.ChapterId}));
  const int before = app.Chips();
  const int reward = shared::ItemListExtensions::GetAmount(Collection().GetTotalRewards(album, album), "item_sc");

  ClickOn("HomeScreen", "StickerCollectionButton");
  // Each chapter is celebrated, and then the album.
  for (std::size_t screen = 0; screen <= chapters.size(); ++screen) {
    ASSERT_NO_FATAL_FAILURE(ClickOn("CollectionsCompleteScreen", "CloseButton"));
    app.Wait(4);
  }
  EXPECT_GT(reward, 0);
  EXPECT_EQ(app.Chips(), before + reward);
  ClickOn("CollectionsShortAlbumTeaserPopup", "OkButton");
  ClickOn("CollectionsShortAlbumSelectionScreen", "Button");
  const auto running = [&]() -> auto& { return Collection().GetCurrentSeasonProgress()->CurrentAlbumProgress; };
  ASSERT_TRUE(app.RunUntil([&] { return running().SubAlbumId != album; }));
  app.Wait(1);
  SavePicture("album_real_short");
  EXPECT_TRUE(Collection().GetOldAlbumProgress(album)) << "the full album is kept";
  OpenPack("Pack1");
  const auto collected = shared::StickerCollectionExtensions::GetCollectedStickerCount(running());
  EXPECT_GT(collected, 0) << "the short album begins empty";
}

TEST_F(StickerAlbumTest, DuplicatesPay) {
  EnterSeason();
  Finish(cheats->AddRewards({.ItemsToAdd = {{"item_sticker_pack_1", 60}}}));
  const auto hasReward = [&] { return !Collection().GetCurrentSeasonProgress()->PendingDuplicateRewards.empty(); };
  for (int pack = 0; pack < 60 && !hasReward(); ++pack) {
    Finish(Collection().OpenStickerCollectionPack("item_sticker_pack_1"));
    app.Wait(0.1);
  }
  ASSERT_TRUE(hasReward());
  const int before = app.Chips();
  app.Get<foundation::IUiSystem>().Open(app.Get<interfaces::UiCatalog>().CollectionsDuplicatesScreen,
                                        interfaces::UiCanvasList::Screens);
  app.Wait(1);
  SavePicture("album_real_duplicates");
  const auto find = [&]() -> RewardItem* {
    for (auto* tile : app.app->GetStage().GetRoot().GetAllInChildren<RewardItem>()) {
      if (tile->GetState() == RewardItem::State::RewardUnlocked) return tile;
    }
    return nullptr;
  };
  ASSERT_TRUE(find());
  // A lucky pack brings several at once.
  while (const RewardItem* reward = find()) {
    app.GetFinger().Tap(*reward->GetNode().FindBelow("Button"));
    ASSERT_TRUE(app.RunUntil([&] { return find() != reward; }));
    app.Wait(1);
  }
  EXPECT_GT(app.Chips(), before);
  EXPECT_FALSE(hasReward());
}

}  // namespace
