#pragma once

#include "base/container.h"
#include "interfaces/account_linking.h"
#include "interfaces/support.h"
#include "shell/absent/coming_soon.h"

// Places of the lobby that are not open yet: nothing ever happens there.
namespace shell::absent {

class HelpshiftService : public interfaces::IHelpshiftService {
 public:
  void Initialize() override {}
  void Login(const std::string&, const std::string&, const std::string&, std::int64_t,
             interfaces::SystemLanguage) override {}
  void Logout() override {}
  bool IsLoggedIn() const override { return false; }
  void AddTags(const std::vector<std::string>&) override {}
  void AddCustomIssueField(const std::string&, const std::string&, const std::string&) override {}
  void ShowFaqs() override { comingSoon.Tell(); }
  void ShowFaqSection(const std::string&) override { comingSoon.Tell(); }
  void ShowSingleFaq(const std::string&) override { comingSoon.Tell(); }
  void ShowGameInstructions() override { comingSoon.Tell(); }
  void ShowConversation() override { comingSoon.Tell(); }
  void ShowTermsAndConditions() override { comingSoon.Tell(); }
  void ShowImprint() override { comingSoon.Tell(); }
  void ShowPrivacyPolicy() override { comingSoon.Tell(); }
  void OpenMailToLink(const std::string&, const std::string&) override { comingSoon.Tell(); }

 private:
  ComingSoon comingSoon;
};

class AccountLinkingService final : public interfaces::IAccountLinkingService {
 public:
  void LinkGooglePlay() override { comingSoon.Tell(); }
  void LinkApple() override { comingSoon.Tell(); }
  void LinkFacebook() override { comingSoon.Tell(); }
  void LinkGuestAccountToEmailAndPassword(const std::string&, const std::string&) override {}

 private:
  ComingSoon comingSoon;
};

void InstallAbsentLobbyServices(base::Container& container);

}  // namespace shell::absent
