#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace shared {

struct MarketIds {
  static constexpr const char* International = "international";
  static constexpr const char* Usa = "usa";
  static constexpr const char* Germany = "germany";
  static constexpr const char* France = "france";
  static constexpr const char* Italy = "italy";
};

struct CountryCodes {
  static constexpr const char* DE = "de";
  static constexpr const char* AT = "at";
  static constexpr const char* CH = "ch";
  static constexpr const char* FR = "fr";
  static constexpr const char* US = "us";
  static constexpr const char* UK = "uk";
  static constexpr const char* IT = "it";
};

// Decides which market a player belongs to.
class IMarketDetector {
 public:
  virtual ~IMarketDetector() = default;
  virtual std::string GetMarket(std::string_view countryCode) const = 0;
  virtual std::vector<std::string> GetAvailableMarkets() const = 0;
};

// For games that are the same everywhere.
class DefaultMarketDetector final : public IMarketDetector {
 public:
  std::string GetMarket(std::string_view) const override { return MarketIds::International; }
  std::vector<std::string> GetAvailableMarkets() const override { return {MarketIds::International}; }
};

// The texts of one language: for each key its plural forms, in the order of the language's plural rule.
using LanguageTable = std::map<std::string, std::vector<std::string>, std::less<>>;

struct DebugFeatureFlags {
  static constexpr const char* UseAnonymousSignIn = "ff_UseAnonymousSignIn";
  static constexpr const char* HumanPlayerCountDebugPopupEnabled = "ff_HumanPlayerCountDebugPopupEnabled";
  static constexpr const char* IsOnboardingEnabled = "ff_Onboarding";
};

struct UserPrefsConstants {
  static std::string GetUserPrefsDocumentPath(const std::string& root, const std::string& uid) {
    return root + "/UserPrefs/" + uid;
  }
};

}  // namespace shared
