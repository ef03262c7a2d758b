#pragma once

#include <string>

#include "shared/wire/tracking.h"

namespace backend {

struct LoadingSteps {
  static constexpr const char* InitializeApp = "InitializeApp";
  static constexpr const char* FirebaseInitialized = "FirebaseInitialized";
  static constexpr const char* FirebaseAuthenticated = "FirebaseAuthenticated";
  static constexpr const char* LoginSuccessful = "LoginSuccessful";
  static constexpr const char* BootComplete = "BootComplete";
  static constexpr const char* EnterGame = "EnterGame";
};

struct FuteSteps {
  static constexpr const char* GameExperienceStart = "game_experience_start";
  static constexpr const char* GameExperienceResult = "game_experience_result";
  static constexpr const char* PreferredVariantStart = "preferred_variant_start";
  static constexpr const char* PreferredVariantResult = "preferred_variant_result";
  static constexpr const char* StartFirstGame = "start_first_game";
  static constexpr const char* WelcomeGiftStart = "welcome_gift_start";
  static constexpr const char* WelcomeGiftCollected = "welcome_gift_collected";
  static constexpr const char* SelectCardStyleStart = "select_card_style_start";
  static constexpr const char* SelectCardStyleResult = "select_card_style_result";
  static constexpr const char* ShowRulesPopupStart = "show_rules_popup_start";
  static constexpr const char* ShowRulesPopupResult = "show_rules_popup_result";
};

// Reports to the game's own statistics what players do. No caller waits for it.
class ITracker {
 public:
  virtual ~ITracker() = default;
  // Only for players who are signed in.
  virtual void ActivateApp(bool fromBackground) = 0;
  // These two are held back until the login.
  virtual void EnterScreen(const std::string& screenName, const std::string& referrer) = 0;
  virtual void ScreenAction(const std::string& screenName, const std::string& screenAction) = 0;
  virtual void SetUserInteractionDuringLoadingStep() = 0;
  // Only the first step is sent.
  virtual void LoadingStep(const std::string& stepId) = 0;
  virtual void Ftue(const std::string& stepId, const shared::FtueValues& values) = 0;
  // Called after the login: sends what was held back.
  virtual void FlushPreLoginEvents() = 0;
};

}  // namespace backend
