#include "meta/support/helpshift_service.h"

#include "base/collections.h"
#include "base/log.h"
#include "base/url.h"
#include "engine/device.h"

namespace meta {

using interfaces::SystemLanguage;

namespace {

bool IsNumber(const std::string& id) {
  if (!id.empty() && id.find_first_not_of("0123456789") == std::string::npos) return true;
  base::LogError("Input string is not a sequence of digits : {}", id);
  return false;
}

}  // namespace

void HelpshiftService::Start() {
  base::LogInfo("Helpshift - Init");
  if (settings->PlatformId.empty()) return base::LogWarning("Helpshift - PlatformId not set");
  isInstalled = true;
  supportDesk->Install(settings->PlatformId, settings->DomainName);
  supportDesk->EventReceived.Subscribe(*this, [](const auto& name, const auto& data) {
    std::string facts;
    for (const auto& [key, value] : data) facts += key + ":" + value;
    base::LogInfo("Helpshift - event_{} {}", name, facts);
  });
  supportDesk->AuthenticationFailed.Subscribe(*this, [](const std::string& reason) {
    base::LogInfo("Helpshift - Authentication Failed for reason: {}", reason);
  });
  messageBus->Subscribe<interfaces::LocalizationMessages::LanguageChanged>(
      *this, [this](const auto& message) { SetLanguage(message.CurrentLanguage); });
}

// The player's name is nobody's business in a log.
void HelpshiftService::Login(const std::string& platformUserId, const std::string& playerName,
                             const std::string& firebaseUserId, std::int64_t registrationTimeStamp,
                             SystemLanguage systemLanguage) {
  base::LogInfo("Helpshift - Login userId: {}", platformUserId);
  if (isInstalled) supportDesk->LogIn(platformUserId, playerName);
  AddCustomIssueField("firebaseid", "sl", firebaseUserId);
  AddCustomIssueField("registrationdate", "dt", std::to_string(registrationTimeStamp));
  isLoggedIn = true;
  SetLanguage(systemLanguage);
}

void HelpshiftService::SetLanguage(std::optional<SystemLanguage> language) {
  static const std::map<SystemLanguage, const char*> codes{{SystemLanguage::English, "en"},
                                                           {SystemLanguage::French, "fr"},
                                                           {SystemLanguage::German, "de"},
                                                           {SystemLanguage::Italian, "it"},
                                                           {SystemLanguage::Spanish, "es"}};
  const auto code = language ? codes.find(*language) : codes.end();
  if (isInstalled && code != codes.end()) supportDesk->SetLanguage(code->second);
}

void HelpshiftService::Logout() {
  base::LogInfo("Helpshift - Logout");
  if (isInstalled) supportDesk->LogOut();
  isLoggedIn = false;
}

void HelpshiftService::AddTags(const std::vector<std::string>& tags) {
  auto& known = screenConfig.Tags;
  for (const std::string& tag : tags)
    if (!base::Contains(known, tag)) known.push_back(tag);
}

void HelpshiftService::AddCustomIssueField(const std::string& name, const std::string& typeCode,
                                           const std::string& value) {
  screenConfig.CustomIssueFields[name] = {typeCode, value};
}

void HelpshiftService::ShowFaqs() {
  base::LogInfo("Helpshift - ShowFaqs");
  if (isInstalled) supportDesk->ShowFaqs(screenConfig);
}

void HelpshiftService::ShowFaqSection(const std::string& sectionId) {
  base::LogInfo("Helpshift - ShowFaqSection {}", sectionId);
  if (isInstalled && IsNumber(sectionId)) supportDesk->ShowFaqSection(sectionId, screenConfig);
}

void HelpshiftService::ShowSingleFaq(const std::string& faqId) {
  base::LogInfo("Helpshift - ShowSingleFaq {}", faqId);
  if (isInstalled && IsNumber(faqId)) supportDesk->ShowSingleFaq(faqId, screenConfig);
}

void HelpshiftService::ShowConversation() {
  base::LogInfo("Helpshift - ShowConversation");
  if (isInstalled) supportDesk->ShowConversation(screenConfig);
}

void HelpshiftService::OpenMailToLink(const std::string& subject, const std::string& body) {
  if (!settings->HasContact()) return;
  engine::OpenLink("mailto:" + settings->SupportEmail + "?subject=" + base::ToUrlValue(subject) +
                   "&body=" + base::ToUrlValue(body));
}

}  // namespace meta
