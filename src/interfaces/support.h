#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "foundation/ui_data.h"
#include "interfaces/localization.h"

namespace interfaces {

// A page of text.
struct HelpPagePopupUiData : foundation::IUiData {
  std::string HeaderKey;
  // A key, or the text itself.
  std::string TextKey;
};

// How the app is known at the support desk.
struct HelpshiftSettings {
  std::string DomainName = "localhost";
  std::string PlatformId = "cards";
  // The numbers of its pages there.
  std::string PageTermsAndConditions = "1";
  std::string PageImprint = "2";
  std::string PagePrivacyPolicy = "3";
  std::string PageGameInstructions = "4";
  std::string SupportEmail;

  // Without an address, nothing tells players to write.
  bool HasContact() const { return !SupportEmail.empty(); }
};

// Pages that only the operator of the app can write. Nothing leads to an empty one.
struct OperatorPages {
  std::string TermsAndConditions, Imprint, PrivacyPolicy;
};

// The desk that answers players' questions, with its pages of rules and terms.
class IHelpshiftService {
 public:
  virtual ~IHelpshiftService() = default;
  virtual void Start() = 0;
  virtual void Login(const std::string& platformUserId, const std::string& playerName,
                     const std::string& firebaseUserId, std::int64_t registrationTimeStamp,
                     SystemLanguage systemLanguage) = 0;
  virtual void Logout() = 0;
  virtual bool IsLoggedIn() const = 0;
  virtual void AddTags(const std::vector<std::string>& tags) = 0;
  virtual void AddCustomIssueField(const std::string& name, const std::string& typeCode, const std::string& value) = 0;
  virtual void ShowFaqs() = 0;
  virtual void ShowFaqSection(const std::string& sectionId) = 0;
  virtual void ShowSingleFaq(const std::string& faqId) = 0;
  virtual void ShowGameInstructions() = 0;
  virtual void ShowConversation() = 0;
  virtual void ShowTermsAndConditions() = 0;
  virtual void ShowImprint() = 0;
  virtual void ShowPrivacyPolicy() = 0;
  virtual void OpenMailToLink(const std::string& subject, const std::string& body) = 0;
};

}  // namespace interfaces
