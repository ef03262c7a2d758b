#include "games/romme/romme_game.h"
#include "games/test_lobby.h"
#include "interfaces/info_pages.h"
#include "interfaces/ui_catalog.h"

namespace romme {
namespace {

class RommeRulesPopupTest : public games::LobbyTest {
 protected:
  RommeRulesPopupTest() : LobbyTest({shared::GameId::Romme, "romme", AddRommeWidgets, InstallRomme}) {}

  std::string TitleFor(const std::string& ruleSetOfMatch) {
    const auto& popup = Get<interfaces::UiCatalog>().GameRulesPopup;
    scene.GetUi().Open(popup, interfaces::UiCanvasList::Popups,
                       interfaces::GameRulesPopupUiData{.GameVariant = ruleSetOfMatch});
    scene.Wait(0.5);
    const std::string title = TextOf("GameRulesPopup/HeaderText");
    scene.GetUi().Close(popup, interfaces::UiCanvasList::Popups);
    scene.Wait(0.5);
    return title;
  }
};

TEST_F(RommeRulesPopupTest, ExplainsWhatIsPlayed) {
  Start({}, {});
  EXPECT_EQ(TitleFor(""), "Klassisches Rommé");
  Get<backend::DefaultFeatureFlags>().Values[backend::RommeFeatureFlags::CasualRuleset] = true;
  EXPECT_EQ(TitleFor(""), "Freies Rommé");
  EXPECT_EQ(TitleFor("romme-classic"), "Klassisches Rommé") << "a tournament has rules of its own";
}

TEST_F(RommeRulesPopupTest, HidesWhatIsBehindWhenAsked) {
  Start({}, {});
  for (const bool isSolid : {true, false}) {
    scene.GetUi().Open(Get<interfaces::UiCatalog>().GameRulesPopup, interfaces::UiCanvasList::Popups,
                       interfaces::GameRulesPopupUiData{.ShowSolidBackground = isSolid});
    scene.Wait(0.5);
    scene.stage.SavePicture(isSolid ? "romme_rules_solid" : "romme_rules_dimmed");
    EXPECT_EQ(Sees("BgSolid"), isSolid);
  }
}

}  // namespace
}  // namespace romme
