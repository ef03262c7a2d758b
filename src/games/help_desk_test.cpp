#include <gtest/gtest.h>

#include "games/test_lobby.h"
#include "interfaces/support.h"
#include "interfaces/ui_catalog.h"
#include "meta/support/helpshift_service.h"
#include "meta/support/local_support_desk.h"
#include "meta/test_surroundings.h"

namespace games {
namespace {

// Notes what the desk hears.
class NotedDesk final : public platform::ISupportDesk {
 public:
  void Install(const std::string&, const std::string&) override { notes += "install "; }
  void LogIn(const std::string& userId, const std::string&) override { notes += "in:" + userId + " "; }
  void LogOut() override { notes += "out "; }
  void SetLanguage(const std::string& code) override { notes += code + " "; }
  void ShowFaqs(const platform::SupportScreenConfig& config) override { lastConfig = config; }
  void ShowFaqSection(const std::string& id, const platform::SupportScreenConfig&) override { notes += id + " "; }
  void ShowSingleFaq(const std::string& id, const platform::SupportScreenConfig&) override { notes += id + " "; }
  void ShowConversation(const platform::SupportScreenConfig&) override {}

  std::string notes;
  platform::SupportScreenConfig lastConfig;
};

class HelpDeskTest : public LobbyTest {
 protected:
  void Show(const std::string& name, void (interfaces::IHelpshiftService::*page)()) {
    auto& desk = Get<interfaces::IHelpshiftService>();
    desk.Initialize();
    (desk.*page)();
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
  auto& ui = scene.GetUi();
  const auto& catalog = Get<interfaces::UiCatalog>();
  for (const bool isOffered : {false, true}) {
    SCOPED_TRACE(isOffered);
    Get<interfaces::HelpshiftSettings>().SupportEmail = isOffered ? "help@example.com" : "";
    const std::string page = isOffered ? "Wer wir sind" : "";
    Get<interfaces::OperatorPages>() = {.TermsAndConditions = page, .Imprint = page, .PrivacyPolicy = page};
    ui.Open(catalog.HamburgerMenu, interfaces::UiCanvasList::Popups);
    scene.Wait(0.5);
    Picture(isOffered ? "menu_with_contact" : "menu_without_contact");
    EXPECT_EQ(Sees("SupportButton"), isOffered);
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

// The wrapper alone, with a desk that only listens.
class SupportTest : public testing::Test {
 protected:
  explicit SupportTest(const std::string& platformId = "cards") {
    container.Instance<NotedDesk, platform::ISupportDesk>(desk);
    container.Single<foundation::MainThreadDispatcher, foundation::IMainThreadDispatcher>();
    container.Single<foundation::MessageBus, foundation::IMessageBus>();
    container.Single<meta::KeyTexts, interfaces::ILocalizationService>();
    container.Single<shell::L10N>();
    container.Single<interfaces::HelpshiftSettings>(interfaces::HelpshiftSettings{.PlatformId = platformId});
    container.Single<meta::HelpshiftService, interfaces::IHelpshiftService>();
    container.Start();
  }
  ~SupportTest() override { container.Stop(); }
  interfaces::IHelpshiftService& Support() { return container.Get<interfaces::IHelpshiftService>(); }

  base::SteppedClock clock;
  base::MainLoop loop{clock};
  NotedDesk desk;
  base::Container container;
};

TEST_F(SupportTest, TellsTheDeskWhoAsksAndInWhichLanguage) {
  using interfaces::SystemLanguage;
  Support().Initialize();
  Support().Login("K7QX", "Anna", "u1", 42, SystemLanguage::Polish);
  const auto speak = [this](SystemLanguage language) {
    container.Get<foundation::IMessageBus>().Publish(interfaces::LocalizationMessages::LanguageChanged{{}, language});
  };
  speak(SystemLanguage::German);
  speak(SystemLanguage::Greek);
  Support().ShowSingleFaq("12");
  Support().ShowSingleFaq("twelve");
  EXPECT_EQ(desk.notes, "install in:K7QX de 12 ");

  Support().AddTags({"y"});
  Support().AddTags({"x", "y", "x"});
  Support().ShowFaqs();
  EXPECT_EQ(desk.lastConfig.Tags, (std::vector<std::string>{"y", "x"}));
  EXPECT_EQ(desk.lastConfig.CustomIssueFields.at("registrationdate").Value, "42");
}

class NoSupportTest : public SupportTest {
 protected:
  NoSupportTest() : SupportTest("") {}
};

TEST_F(NoSupportTest, LeavesTheDeskAlone) {
  Support().Initialize();
  Support().Login("K7QX", "Anna", "u1", 42, interfaces::SystemLanguage::German);
  Support().ShowFaqs();
  EXPECT_TRUE(Support().IsLoggedIn());
  EXPECT_EQ(desk.notes, "");
}

}  // namespace
}  // namespace games
