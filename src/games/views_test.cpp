#include <filesystem>
#include <gtest/gtest.h>
#include <set>

#include "games/maumau/maumau_game.h"
#include "games/romme/romme_game.h"
#include "games/skat/skat_game.h"
#include "games/tarot/tarot_game.h"
#include "games/test_lobby.h"
#include "interfaces/tables.h"
#include "interfaces/ui_catalog.h"

namespace games {
namespace {

struct GameViews {
  std::string Folder;
  TestGame Game;
  std::vector<std::string> Tips;
};

class ViewsTest : public LobbyTest, public testing::WithParamInterface<GameViews> {
 protected:
  ViewsTest() : LobbyTest(GetParam().Game) {
    scene.container.Single<shell::TestAgeRules, interfaces::IAgeVerificationService>();
  }
};

// The views that the UI system opens are directly in such a folder; most of their parts are in folders below.
std::set<std::string> ViewsOf(const std::filesystem::path& folder) {
  std::set<std::string> views;
  if (!std::filesystem::exists(folder)) return views;
  for (const auto& entry : std::filesystem::directory_iterator{folder}) {
    // Emacs marks files with unsaved changes by links that lead nowhere.
    if (entry.exists() && entry.path().extension() == ".xml") views.insert(entry.path().stem());
  }
  return views;
}

// A missing part, a misspelt attribute or a missing picture is an error when the view loads. This test has to find it,
// not the first player who opens the view.
TEST_P(ViewsTest, EveryViewLoads) {
  Start({}, {});
  const auto folder = engine::TestStage::AssetFolder() / "views";
  const std::string& game = GetParam().Folder;
  engine::ViewLoader views{folder, scene.widgets};
  views.SetGameFolder(game);
  auto names = ViewsOf(folder);
  ASSERT_FALSE(names.empty());
  names.merge(ViewsOf(folder / game));
  for (const std::string& name : names) {
    EXPECT_NO_THROW(views.Load(name, scene.stage.GetRoot(), &scene.container).Destroy()) << name;
  }
  scene.Wait(0.1);
}

// The login can change flags after the lobby was loaded.
TEST_P(ViewsTest, TheLobbyFollowsEveryFlag) {
  using Flags = backend::BaseFeatureFlags;
  Start({}, {});
  auto& flags = Get<backend::IFeatureFlagsService>();
  const auto& home = Get<interfaces::UiCatalog>().HomeScreen;
  const auto& tables = Get<interfaces::ITableGroupProvider>();
  for (auto& [flagId, isOn] : Get<backend::DefaultFeatureFlags>().Values) {
    SCOPED_TRACE(flagId);
    isOn = !isOn;
    scene.GetUi().Open(home, interfaces::UiCanvasList::Screens);
    scene.Wait(0.1);
    EXPECT_EQ(scene.Find("CarouselWidget").FindBelow("TileTournament") != nullptr,
              flags.IsOn(Flags::TournamentsEnabled));
    // Skat has no choice.
    if (const engine::Node* counts = scene.Find("HomeScreen").FindBelow("PlayerCountTabBar"))
      EXPECT_EQ(counts->IsActive(), flags.IsOn(Flags::PlayerCountTableSelectionEnabled));
    scene.GetUi().Close(home, interfaces::UiCanvasList::Screens);
    // Whatever tables it leads to, the design has them.
    for (const auto* group : tables.GetAllTableGroupDefinitions()) {
      const int players = shared::TicketDataHelper::GetTicketDataInt(
          group->GetGroupTicketData(), shared::TicketDataConstants::NumberOfPlayersKey, 0);
      const std::string id = tables.GetTableGroupIdByCategoryId(group->GetTableGroupCategoryId(), players);
      EXPECT_FALSE(tables.GetTableGroupDefinition(id).GetTables().empty()) << id;
      if (flagId == backend::RommeFeatureFlags::LowCommissionTableGroup && id.starts_with("FixedEntry"))
        EXPECT_TRUE(id.ends_with("_low_commission"));
    }
    isOn = !isOn;
  }
}

TEST_P(ViewsTest, EveryTipHasItsText) {
  Start({}, {});
  for (const std::string& tip : GetParam().Tips) {
    EXPECT_TRUE(Get<interfaces::ILocalizationService>().HasKey("GameTips." + tip)) << tip;
  }
}

// The tile of a table has fewer rows in games without stickers.
TEST_P(ViewsTest, ThePriceOfATableStandsBelowItsName) {
  Start({}, {});
  scene.GetUi().Open(Get<interfaces::UiCatalog>().HomeScreen, interfaces::UiCanvasList::Screens);
  scene.Wait(0.5);
  EXPECT_LE(scene.Find("EntryCostText").GetWorldCorners()[1].y, scene.Find("TableNameText").GetWorldCorners()[0].y);
}

const TestGame MauMau{shared::GameId::MauMau, "maumau", maumau::AddMauMauWidgets, maumau::InstallMauMau};
const TestGame Romme{shared::GameId::Romme, "romme", romme::AddRommeWidgets, romme::InstallRomme};
const TestGame Tarot{shared::GameId::Tarot, "tarot", tarot::AddTarotWidgets, tarot::InstallTarot};

INSTANTIATE_TEST_SUITE_P(Games, ViewsTest,
                         testing::Values(GameViews{"skat", TestSkat, skat::SkatGame().Tips},
                                         GameViews{"maumau", MauMau, maumau::MauMauGame().Tips},
                                         GameViews{"romme", Romme, romme::RommeGame().Tips},
                                         GameViews{"tarot", Tarot, tarot::TarotGame().Tips}),
                         [](const auto& test) { return test.param.Folder; });

}  // namespace
}  // namespace games
