#include <gtest/gtest.h>

#include "interfaces/game_config.h"
#include "interfaces/support.h"
#include "interfaces/ui_catalog.h"
#include "meta_ui/test_lobby.h"

namespace meta_ui {
namespace {

class HelpDeskTest : public LobbyTest {
 protected:
  void Show(const std::string& name, void (interfaces::IHelpshiftService::*page)()) {
    (Get<interfaces::IHelpshiftService>().*page)();
    scene.Wait(0.6);
    scene.stage.SavePicture("help_" + name);
  }
  bool Says(const std::string& words) {
    const auto texts = scene.Find("InfoText").GetAllInChildren<engine::Text>();
    return std::ranges::any_of(texts, [&](auto* text) { return text->GetText().find(words) != std::string::npos; });
  }
  void Leave() {
    EXPECT_TRUE(scene.GetUi().BackButtonPressed());
    scene.Wait(0.5);
  }
};

TEST_F(HelpDeskTest, HasRulesAndAnswersAndWhatTheOperatorSays) {
  using Desk = interfaces::IHelpshiftService;
  Start({}, {});
  Get<interfaces::IHelpshiftService>().Start();
  scene.GetUi().Open(Get<interfaces::UiCatalog>().HomeScreen, interfaces::UiCanvasList::Screens);
  scene.GetUi().Open(Get<interfaces::UiCatalog>().BlimpScreen, interfaces::UiCanvasList::Blimps);
  Show("rules", &Desk::ShowGameInstructions);
  EXPECT_EQ(TextOf("HeaderText"), "So wird gespielt");
  Leave();
  auto& build = Get<interfaces::BuildTimeSettings>();
  build.GooglePlayServicesEnabled = build.SignInWithAppleEnabled = false;
  Get<backend::FacebookIntegrationSettings>().AppId = "";
  Show("questions", &Desk::ShowFaqs);
  EXPECT_EQ(TextOf("HeaderText"), "Häufige Fragen");
  EXPECT_FALSE(Says("Wie sichere ich")) << "this device has none";
  Leave();
  Get<backend::FacebookIntegrationSettings>().AppId = "1";
  Show("questions_with_accounts", &Desk::ShowFaqs);
  EXPECT_TRUE(Says("Wie sichere ich"));
  Leave();
  Show("imprint", &Desk::ShowImprint);
  EXPECT_EQ(TextOf("HeaderText"), "Impressum");
  Leave();
  Show("nothing", &Desk::ShowPrivacyPolicy);
  EXPECT_EQ(scene.finger.Find("HelpPagePopup"), nullptr) << "the operator has not written any";
}

TEST_F(HelpDeskTest, NothingLeadsToWhatTheOperatorDoesNotOffer) {
  Start({}, {});
  Get<interfaces::IHelpshiftService>().Start();
  auto& ui = scene.GetUi();
  const auto& catalog = Get<interfaces::UiCatalog>();
  for (const bool isOffered : {false, true}) {
    SCOPED_TRACE(isOffered);
    Get<interfaces::HelpshiftSettings>().SupportEmail = isOffered ? "help@example.com" : "";
    Get<interfaces::GameConfig>().LandingPageUrl = isOffered ? "https://example.com" : "";
    const std::string page = isOffered ? "Wer wir sind" : "";
    Get<interfaces::OperatorPages>() = {.TermsAndConditions = page, .Imprint = page, .PrivacyPolicy = page};
    ui.Open(catalog.HamburgerMenu, interfaces::UiCanvasList::Popups);
    scene.Wait(0.5);
    Picture(isOffered ? "menu_with_contact" : "menu_without_contact");
    for (const char* row : {"SupportButton", "ShareButton"}) EXPECT_EQ(Sees(row), isOffered) << row;
    Leave();
    ui.Open(catalog.SettingsPopup, interfaces::UiCanvasList::Popups);
    scene.Wait(0.5);
    Picture(isOffered ? "settings_with_pages" : "settings_without_pages");
    for (const char* button : {"ConditionsButton", "PrivacyButton", "ImprintButton"})
      EXPECT_EQ(Sees(button), isOffered) << button;
    Leave();
    Show("contact",
         isOffered ? &interfaces::IHelpshiftService::ShowFaqs : &interfaces::IHelpshiftService::ShowConversation);
    EXPECT_EQ(TextOf("HeaderText"), "Häufige Fragen");
    EXPECT_EQ(Says("Hilfe und Kontakt"), isOffered);
    Leave();
  }
}

}  // namespace
}  // namespace meta_ui
