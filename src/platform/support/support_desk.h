#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/event.h"

namespace platform {

struct SupportIssueField {
  // "sl" for a line of text, "dt" for a date.
  std::string Type;
  std::string Value;
};

// What the desk learns about the player with each screen that it opens.
struct SupportScreenConfig {
  std::vector<std::string> Tags;
  std::map<std::string, SupportIssueField> CustomIssueFields;
};

// Customer support, with screens of its own.
class ISupportDesk {
 public:
  virtual ~ISupportDesk() = default;

  base::Event<const std::string& /* name */, const std::map<std::string, std::string>& /* data */> EventReceived;
  base::Event<const std::string& /* reason */> AuthenticationFailed;

  virtual void Install(const std::string& platformId, const std::string& domain) = 0;
  virtual void LogIn(const std::string& userId, const std::string& userName) = 0;
  virtual void LogOut() = 0;
  // "de"
  virtual void SetLanguage(const std::string& code) = 0;
  virtual void ShowFaqs(const SupportScreenConfig& config) = 0;
  virtual void ShowFaqSection(const std::string& sectionId, const SupportScreenConfig& config) = 0;
  virtual void ShowSingleFaq(const std::string& faqId, const SupportScreenConfig& config) = 0;
  virtual void ShowConversation(const SupportScreenConfig& config) = 0;
};

}  // namespace platform
