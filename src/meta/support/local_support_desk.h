#pragma once

#include "foundation/ui_system.h"
#include "interfaces/account_linking.h"
#include "interfaces/game_config.h"
#include "interfaces/support.h"
#include "platform/support/support_desk.h"
#include "shell/texts/localization.h"

namespace meta {

// A desk without people: pages with rules and common questions, and mail for the rest if the operator has an address.
class LocalSupportDesk final : public platform::ISupportDesk {
 public:
  using Config = platform::SupportScreenConfig;

  void Install(const std::string&, const std::string&) override {}
  void LogIn(const std::string& newUserId, const std::string&) override { userId = newUserId; }
  void LogOut() override { userId.clear(); }
  void SetLanguage(const std::string&) override {}
  void ShowFaqs(const Config&) override;
  void ShowFaqSection(const std::string&, const Config& config) override { ShowFaqs(config); }
  void ShowSingleFaq(const std::string& faqId, const Config& config) override;
  void ShowConversation(const Config& config) override;

 private:
  // `text` is a key, or the text itself.
  void ShowPage(const std::string& headerKey, const std::string& text);

  const foundation::UiViewDefinition pagePopup{"HelpPagePopup"};
  std::string userId;
  base::Inject<interfaces::HelpshiftSettings> settings;
  base::Inject<interfaces::OperatorPages> operatorPages;
  base::Inject<interfaces::GameConfig> gameConfig;
  base::Inject<interfaces::IHelpshiftService> helpshiftService;
  base::Inject<interfaces::IAccountLinkingService> accountLinkingService;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<shell::L10N> l10n;
};

}  // namespace meta
