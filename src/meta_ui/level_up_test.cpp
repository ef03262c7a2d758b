#include <gtest/gtest.h>

#include "engine/nodes/canvas.h"
#include "engine/widgets/text.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/test_lobby.h"
#include "meta_ui/widgets/items.h"

namespace meta_ui {
namespace {

using interfaces::UiCanvasList;

class LevelUpTest : public LobbyTest {
 protected:
  void Reach(std::vector<int> levels) {
    Write(shared::PlayerProfileConstants::GetPrivateProfileDocumentPath(Root, User),
          shared::ToDocument(shared::PrivateProfile{.PendingLevelUpRewards = std::move(levels)}));
  }
  std::string Level() { return scene.Find("NewLevelText").Get<engine::Text>()->GetText(); }
  std::size_t CountClaims() const { return backend.http.requests.size(); }
};

TEST_F(LevelUpTest, EachLevelIsCelebratedAndItsRewardClaimedOnce) {
  Start({}, {{"item_sc", 1000}});
  const auto& catalog = Get<interfaces::UiCatalog>();
  scene.GetUi().Open(catalog.FlyingRewardsScreen, UiCanvasList::Rewards);
  Reach({9, 10});
  bool isDone = false;
  Get<interfaces::IPlayerProfileService>().CheckPendingLevelUps([&] { isDone = true; }, false,
                                                                UiCanvasList::ForegroundScreens);
  scene.Wait(3);
  EXPECT_EQ(Level(), "9");
  // A reward, and the table that opens.
  EXPECT_EQ(scene.Find("RewardsContainer").GetChildren().size(), 2u);
  scene.stage.SavePicture("level_up");

  for (int tap = 0; tap < 2; ++tap) {
    backend.http.Reply(200, "{}");
    scene.Click("CloseButton");
    scene.Wait(0.5);
  }
  EXPECT_EQ(CountClaims(), 1u);
  EXPECT_EQ(backend.http.requests.back().Body, R"({"Level":9})");
  scene.Wait(1);
  scene.stage.SavePicture("level_up_flight");
  Reach({10});
  scene.Wait(2.5);
  EXPECT_EQ(Level(), "10");
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  Reach({});
  scene.Wait(4);
  EXPECT_EQ(CountClaims(), 2u);
  EXPECT_TRUE(isDone);
}

TEST_F(LevelUpTest, WhoTapsAtOnceStillSeesHisLevel) {
  Start({}, {{"item_sc", 1000}});
  Reach({9});
  Get<interfaces::IPlayerProfileService>().CheckPendingLevelUps([] {}, false, UiCanvasList::ForegroundScreens);
  scene.Wait(0.1);
  backend.http.Reply(200, "{}");
  scene.finger.Tap(scene.Find("CloseButton"));
  scene.Wait(1);
  EXPECT_EQ(scene.Find("MainObject").Get<engine::CanvasGroup>()->Alpha, 1);
}

}  // namespace
}  // namespace meta_ui
