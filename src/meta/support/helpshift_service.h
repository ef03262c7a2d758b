#pragma once

#include "base/container.h"
#include "foundation/message_bus.h"
#include "interfaces/support.h"
#include "platform/support/support_desk.h"

namespace meta {

// Leads players to the support desk, and tells it who asks, in which language, and what is known of him.
class HelpshiftService final : public interfaces::IHelpshiftService, public base::Owner {
 public:
  void Start() override;
  void Login(const std::string& platformUserId, const std::string& playerName, const std::string& firebaseUserId,
             std::int64_t registrationTimeStamp, interfaces::SystemLanguage systemLanguage) override;
  void Logout() override;
  bool IsLoggedIn() const override { return isLoggedIn; }
  void AddTags(const std::vector<std::string>& tags) override;
  void AddCustomIssueField(const std::string& name, const std::string& typeCode, const std::string& value) override;
  void ShowFaqs() override;
  void ShowFaqSection(const std::string& sectionId) override;
  void ShowSingleFaq(const std::string& faqId) override;
  void ShowGameInstructions() override { ShowSingleFaq(settings->PageGameInstructions); }
  void ShowConversation() override;
  void ShowTermsAndConditions() override { ShowSingleFaq(settings->PageTermsAndConditions); }
  void ShowImprint() override { ShowSingleFaq(settings->PageImprint); }
  void ShowPrivacyPolicy() override { ShowSingleFaq(settings->PagePrivacyPolicy); }
  void OpenMailToLink(const std::string& subject, const std::string& body) override;

 private:
  // A language that the desk doesn't speak changes nothing.
  void SetLanguage(std::optional<interfaces::SystemLanguage> language);

  platform::SupportScreenConfig screenConfig;
  bool isInstalled = false;
  bool isLoggedIn = false;
  base::Inject<interfaces::HelpshiftSettings> settings;
  base::Inject<platform::ISupportDesk> supportDesk;
  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace meta
