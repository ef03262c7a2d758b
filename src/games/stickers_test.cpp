#include <gtest/gtest.h>

#include "games/test_lobby.h"
#include "interfaces/sticker_collection.h"
#include "meta_ui/stickers/duplicates_tiles.h"
#include "meta_ui/stickers/table_drops.h"

namespace games {
namespace {

using interfaces::UiCanvasList;
using shared::ItemConstants;

// The screens of the collection while the album "Autumn" runs. The test answers for the service.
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
  bool Sees(const std::string& name) { return scene.finger.Find(name) != nullptr; }
  // One picture after the other, for people who judge a movement.
  void SaveStrip(const std::string& name, int pictures, double step) {
    for (int index = 0; index < pictures; ++index) {
      scene.stage.SavePicture(name + "_" + std::to_string(index));
      scene.Wait(step);
    }
  }

  static constexpr int Autumn = 1;
  shared::StickerSeasonProgress season;
};

TEST_F(StickersTest, APackIsChosenTornOpenAndCollected) {
  StartSeason({.Inventory = {{"item_sticker_pack_1", 4}, {"item_sticker_pack_3", 2}, {"item_sticker_pack_5", 1}}});
  Open(Views().CollectionsPackOpeningScreen);
  SaveStrip("strip_select", 8, 0.1);
  scene.Wait(0.5);
  scene.stage.SavePicture("pack_selection");
  backend.http.Reply(
      200,
      R"({"Payload":"{\"AlbumId\":1,\"DropResult\":[{\"StickerId\":1009},{\"StickerId\":1001,\"DuplicatePoints\":2},{\"StickerId\":1007},{\"StickerId\":1006,\"DuplicatePoints\":3},{\"StickerId\":1008},{\"StickerId\":1004,\"DuplicatePoints\":2},{\"StickerId\":1010,\"DuplicatePoints\":4}]}"})");
  scene.Click("Pack5");
  SaveStrip("strip_open", 24, 0.1);
  scene.Wait(4);
  scene.stage.SavePicture("pack_reveal");
  scene.Click("CollectButton");
  SaveStrip("strip_collect", 16, 0.2);
}

TEST_F(StickersTest, ACompleteChapterIsCelebratedAndPaid) {
  StartSeason({});
  Open(Views().CollectionsCompleteScreen, interfaces::CollectionsCompleteScreenUiData{{}, Autumn, Autumn, 101, {}});
  SaveStrip("strip_complete", 10, 0.6);
  scene.stage.SavePicture("chapter_complete");
  Open(Views().CollectionsCompleteScreen, interfaces::CollectionsCompleteScreenUiData{{}, Autumn, Autumn, {}, {}});
  scene.Wait(6);
  scene.stage.SavePicture("album_complete");
}

TEST_F(StickersTest, RewardsForDuplicatesWaitOnATimeline) {
  StartSeason({.DuplicateRank = {12, 40}, .PendingDuplicateRewards = {11, 12}});
  scene.GetUi().Open(Views().CollectionsDuplicatesScreen, UiCanvasList::Screens);
  scene.Wait(1);
  scene.stage.SavePicture("duplicates");
  scene.Click("InfoButton");
  scene.Wait(1);
  scene.stage.SavePicture("duplicates_info");
}

TEST_F(StickersTest, TheLobbyTellsWhichPacksTablesGiveAndWhatWaits) {
  StartSeason({.Inventory = {{"item_sticker_pack_1", 4}}, .PendingDuplicateRewards = {3}});
  scene.GetUi().Open(Views().HomeScreen, UiCanvasList::Screens);
  scene.Wait(1);
  scene.stage.SavePicture("lobby_stickers");
}

}  // namespace
}  // namespace games
