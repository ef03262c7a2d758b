#include "meta/support/local_support_desk.h"

#include "base/record.h"
#include "interfaces/ui_canvas_list.h"

namespace meta {

void LocalSupportDesk::ShowFaqs(const Config&) {
  const std::string accounts = accountLinkingService->OffersAccounts() ? l10n->GetText("HelpPage.Faqs.Accounts") : "";
  const std::string contact = settings->HasContact() ? l10n->GetText("HelpPage.Faqs.Contact") : "";
  ShowPage("HelpPage.Faqs.Header", l10n->GetText("HelpPage.Faqs.Copy", {accounts, contact}));
}

void LocalSupportDesk::ShowSingleFaq(const std::string& faqId, const Config& config) {
  if (faqId == settings->PageTermsAndConditions) {
    ShowPage("HelpPage.TermsAndConditions.Header", operatorPages->TermsAndConditions);
  } else if (faqId == settings->PageImprint) {
    ShowPage("HelpPage.Imprint.Header", operatorPages->Imprint);
  } else if (faqId == settings->PagePrivacyPolicy) {
    ShowPage("HelpPage.PrivacyPolicy.Header", operatorPages->PrivacyPolicy);
  } else if (faqId == settings->PageGameInstructions) {
    ShowPage("HelpPage.Rules.Header", "HelpPage.Rules." + base::NameOf(gameConfig->GameId));
  } else {
    ShowFaqs(config);
  }
}

void LocalSupportDesk::ShowConversation(const Config& config) {
  if (!settings->HasContact()) return ShowFaqs(config);
  helpshiftService->OpenMailToLink("ID " + userId, "");
}

void LocalSupportDesk::ShowPage(const std::string& headerKey, const std::string& text) {
  if (text.empty()) return;
  uiSystem->Open(pagePopup, interfaces::UiCanvasList::Popups, interfaces::HelpPagePopupUiData{{}, headerKey, text});
}

}  // namespace meta
