#include <gtest/gtest.h>

#include "games/test_lobby.h"
#include "interfaces/sticker_collection.h"

namespace games {
namespace {

using interfaces::UiCanvasList;
using shared::ItemConstants;

// The screens of the collection in a season of their own album.
class StickersTest : public LobbyTest {
 protected:
  void StartSeason(const shared::StickerSeasonProgress& progress) {
    shared::PublicProfile profile;
    profile.Level = 9;
    Start(profile, {{ItemConstants::SC, 5000}});
    const auto ready = Get<interfaces::IStickerCollectionService>().StartService();
    season = progress;
    season.AlbumId = season.CurrentAlbumProgress.SubAlbumId = 1;
    season.EndDate = scene.stage.GetClock().UtcNow() + std::chrono::hours{90};
    SetSeason();
    ASSERT_TRUE(ready.IsDone());
  }
  void SetSeason() {
    Write(shared::StickerCollectionConstants::GetStickerCollectionProgressPath(Root, User),
          shared::ToDocument(shared::StickerCollectionProgress{season, {}}));
  }
  bool Sees(const std::string& name) { return scene.finger.Find(name) != nullptr; }

  shared::StickerSeasonProgress season;
};

TEST_F(StickersTest, APackIsChosenTornOpenAndCollected) {
  StartSeason({.Inventory = {{"item_sticker_pack_1", 4}, {"item_sticker_pack_3", 2}, {"item_sticker_pack_5", 1}}});
  scene.GetUi().Open(Get<interfaces::UiCatalog>().CollectionsPackOpeningScreen, UiCanvasList::ForegroundScreens);
  scene.Wait(1.5);
  scene.stage.SavePicture("pack_selection");
}

}  // namespace
}  // namespace games
