#include "games/maumau/maumau_game.h"
#include "games/test_lobby.h"
#include "interfaces/tables.h"

namespace games {
namespace {

class PlayerCountTest : public LobbyTest {
 protected:
  PlayerCountTest() : LobbyTest({shared::GameId::MauMau, "maumau", maumau::AddMauMauWidgets, maumau::InstallMauMau}) {}
};

TEST_F(PlayerCountTest, AChoiceCountsAsLongAsItCanBeChanged) {
  Start({}, {});
  auto& rules = Get<interfaces::IRuleSetService>();
  const char* category = shared::TableGroupCategoryIds::FixedEntry;
  rules.SetPlayerCount(category, 2);
  EXPECT_EQ(rules.GetCurrentPlayerCount(category), 2);
  Get<backend::DefaultFeatureFlags>().Values[backend::BaseFeatureFlags::PlayerCountTableSelectionEnabled] = false;
  EXPECT_EQ(rules.GetCurrentPlayerCount(category), 3);
}

}  // namespace
}  // namespace games
