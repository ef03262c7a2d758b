#pragma once

#include "backend/appengine/tracker.h"
#include "backend/firebase/firebase_service.h"
#include "foundation/message_bus.h"
#include "interfaces/app_service.h"
#include "interfaces/game_config.h"
#include "interfaces/inventory.h"
#include "interfaces/player_profile.h"
#include "interfaces/sharing.h"
#include "platform/device_info.h"
#include "platform/social/share_sheet.h"
#include "shell/texts/localization.h"

namespace meta {

// For devices without a list of apps to share with: copies the text, and tells the player.
class ClipboardShareSheet final : public platform::IShareSheet {
 public:
  void Share(const std::string& subject, const std::string& text, const std::string& url,
             std::function<void(platform::ShareResult, const std::string&)> onResult) override;

 private:
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
};

class NativeSharingService final : public interfaces::INativeSharingService, public base::Owner {
 public:
  void Share(const std::string& title, const std::string& text, const std::string& url,
             const std::string& trackingId) override;
  void ShareGenericAppRecommendation() override;

 private:
  base::Inject<platform::IShareSheet> shareSheet;
  base::Inject<shell::L10N> l10n;
  base::Inject<backend::ITracker> tracker;
  base::Inject<interfaces::GameConfig> gameConfig;
};

// Players rate the app on its page in the store.
class AppRatingService final : public interfaces::IAppRatingService {
 public:
  void ShowInAppRating() override { appService->OpenStorePage(); }

 private:
  base::Inject<interfaces::IAppService> appService;
};

// Leads to the operator's surveys, which learn who answers and how he plays.
class UxrSurveyService final {
 public:
  bool IsAlchemerSurveyLink(const std::string& link) const;
  void OpenAlchemerSurvey(const std::string& link);
  // `link` with the facts about the player that the survey gets.
  std::string GetSurveyUrl(const std::string& link) const;

 private:
  base::Inject<interfaces::GameConfig> gameConfig;
  base::Inject<interfaces::IAppService> appService;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::IInventoryService> inventoryService;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<platform::IDeviceInfo> deviceInfo;
  base::Inject<base::ServerClock> serverClock;
};

}  // namespace meta
