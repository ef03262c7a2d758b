#include "meta/support/helpshift_service.h"

#include <gtest/gtest.h>

#include "meta/test_surroundings.h"

namespace meta {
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

class SupportTest : public testing::Test {
 protected:
  explicit SupportTest(const std::string& platformId = "cards") {
    container.Instance<NotedDesk, platform::ISupportDesk>(desk);
    container.Single<foundation::MainThreadDispatcher, foundation::IMainThreadDispatcher>();
    container.Single<foundation::MessageBus, foundation::IMessageBus>();
    container.Single<KeyTexts, interfaces::ILocalizationService>();
    container.Single<shell::L10N>();
    container.Single<interfaces::HelpshiftSettings>(interfaces::HelpshiftSettings{.PlatformId = platformId});
    container.Single<HelpshiftService, interfaces::IHelpshiftService>();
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
  Support().Start();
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
  Support().Start();
  Support().Login("K7QX", "Anna", "u1", 42, interfaces::SystemLanguage::German);
  Support().ShowFaqs();
  EXPECT_TRUE(Support().IsLoggedIn());
  EXPECT_EQ(desk.notes, "");
}

}  // namespace
}  // namespace meta
