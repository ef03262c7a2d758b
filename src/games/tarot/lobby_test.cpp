#include <gtest/gtest.h>

#include "games/tarot/tarot_game.h"
#include "games/test_lobby.h"
#include "interfaces/crm.h"
#include "interfaces/ui_catalog.h"

namespace tarot {
namespace {

class LobbyTest : public games::LobbyTest, public base::Owner {
 protected:
  LobbyTest() : games::LobbyTest({shared::GameId::Tarot, "tarot", AddTarotWidgets, InstallTarot}) {}
  ~LobbyTest() override { EndWork(); }
};

TEST_F(LobbyTest, GivesTheWelcomeGiftOnceAndAsksNothing) {
  // Other games would ask him for his name, and to rate the app.
  backend.gameConfig.StorePageLinkUrl = "https://store.example.com";
  Start({.PlayerName = "Gast_6354", .Level = 6, .Statistics = {{"GamesFinished", 9}, {"GamesWon", 9}}},
        {{"item_welcome_gift_voucher", 1}});
  std::vector<std::string> popups;
  scene.GetUi().UiOpened.Subscribe(*this, [&](const auto& view, const auto&) { popups.push_back(view.UiViewName); });
  scene.GetUi().Open(Get<interfaces::UiCatalog>().HomeScreen, interfaces::UiCanvasList::Screens);
  scene.Wait(1);
  popups.clear();

  shared::BackendResponseInternal gift;
  gift.Payload = R"({"DropTableIndex":-1})";
  for (int call = 0; call < 3; ++call) backend.http.Reply(200, base::ToJson(gift));
  auto& greeter = Get<interfaces::ICrmService>();
  const auto greeting = greeter.TriggerEnterHomeScreen();
  scene.Wait(1);
  Picture("tarot_welcome_gift");
  scene.Click("CollectButton");
  SetInventory({{"item_sc", 2400}});
  EXPECT_TRUE(scene.WaitUntil([&] { return greeting.IsDone(); }));
  EXPECT_TRUE(greeter.TriggerEnterHomeScreen().IsDone()) << "the second visit";
  EXPECT_EQ(popups, std::vector<std::string>{"WelcomeGiftPopup"});
}

}  // namespace
}  // namespace tarot
