#include "shell/screens/account_popups.h"

#include "interfaces/blimp_messages.h"
#include "interfaces/support.h"
#include "shell/test_player.h"

namespace shell {
namespace {

class Desk final : public interfaces::IHelpshiftService {
 public:
  void Start() override {}
  void Login(const std::string&, const std::string&, const std::string&, std::int64_t,
             interfaces::SystemLanguage) override {}
  void Logout() override {}
  bool IsLoggedIn() const override { return false; }
  void AddTags(const std::vector<std::string>&) override {}
  void AddCustomIssueField(const std::string&, const std::string&, const std::string&) override {}
  void ShowFaqs() override {}
  void ShowFaqSection(const std::string&) override {}
  void ShowSingleFaq(const std::string&) override {}
  void ShowGameInstructions() override {}
  void ShowConversation() override {}
  void ShowTermsAndConditions() override {}
  void ShowImprint() override {}
  void ShowPrivacyPolicy() override {}
  void OpenMailToLink(const std::string& subject, const std::string&) override { subjects.push_back(subject); }
  std::vector<std::string> subjects;
};

class AccountPopupsTest : public SignedInTest, public base::Owner {
 protected:
  AccountPopupsTest() {
    scene.container.Instance<interfaces::IHelpshiftService>(desk);
    scene.container.Instance(support);
    Start();
  }

  Desk desk;
  interfaces::HelpshiftSettings support{.SupportEmail = "help@example.com"};
};

TEST_F(AccountPopupsTest, ABannedPlayerCanOnlyWrite) {
  const std::pair<const char*, const char*> ids[] = {
      {"Zq83kTfN1mXb7RwLp20c", "ID Zq83kTfN1mXb7RwLp20c"}, {"Zq83 (K7QX)", "ID Zq83"}, {" Zq83", "ID  Zq83"}};
  for (const auto& [id, subject] : ids) {
    Open(catalog.AccountBannedPopup, interfaces::AccountBannedPopupUiData{{}, id});
    scene.Click("ContactSupportButton");
    EXPECT_EQ(desk.subjects.back(), subject);
    EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  }
  std::string notice;
  scene.GetBus().Subscribe<interfaces::BlimpMessages::Show>(*this, [&](const auto& message) { notice = message.Text; });
  scene.Click("CopyAccountIdButton");
  EXPECT_EQ(notice, scene.container.Get<L10N>().GetText("Settings.CopyPlayerIdToClipboard"));
  Open(catalog.AccountBannedPopup, interfaces::AccountBannedPopupUiData{{}, "Zq83kTfN1mXb7RwLp20c"});
  SavePictures("account_banned");
}

TEST_F(AccountPopupsTest, WhereNobodyReadsMailABannedPlayerIsNotToldToWrite) {
  support.SupportEmail = "";
  Open(catalog.AccountBannedPopup, interfaces::AccountBannedPopupUiData{{}, "Zq83kTfN1mXb7RwLp20c"});
  SavePictures("account_banned_no_contact");
  EXPECT_FALSE(scene.Sees("ContactSupportButton"));
  EXPECT_EQ(scene.Find("CopyText").Get<engine::Text>()->GetText(),
            scene.container.Get<L10N>().GetText("AccountBannedPopup.CopyNoContact"));
}

TEST_F(AccountPopupsTest, ADeletedAccountComesBackWhenTheServiceAgrees) {
  Open(catalog.AccountDeletedPopup, interfaces::AccountDeletedPopupUiData{{}, true});
  scene.stage.SavePicture("account_deleted");
  backend.http.Reply(200, R"({"ErrorCode": 5})");
  scene.Click("RevokeDeletionButton");
  scene.Wait(0.5);
  EXPECT_EQ(app.reloads, 0);
  backend.http.Reply(200, R"({"ErrorCode": 0})");
  scene.Click("RevokeDeletionButton");
  scene.Wait(0.5);
  EXPECT_EQ(app.reloads, 1);
  EXPECT_EQ(backend.http.requests.size(), 2u);

  Open(catalog.AccountDeletedPopup, interfaces::AccountDeletedPopupUiData{{}, false});
  scene.stage.SavePicture("account_gone");
  EXPECT_THROW(scene.Find("RevokeDeletionButton"), base::Error);
  EXPECT_TRUE(scene.GetUi().BackButtonPressed());
  scene.Click("BeginAnewButton");
  EXPECT_EQ(app.signOuts, 1) << "the next start makes a new guest";
}

}  // namespace
}  // namespace shell
