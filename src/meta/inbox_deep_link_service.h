#pragma once

#include "foundation/ui_system.h"
#include "interfaces/inbox.h"
#include "interfaces/leagues.h"
#include "interfaces/player_profile.h"
#include "meta/sharing_service.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta {

// The links that all games know. A game with links of its own derives from it.
class InboxDeepLinkService : public interfaces::IInboxDeepLinkService {
 public:
  void TriggerInboxDeepLink(const std::string& deepLink) final;

 protected:
  static constexpr const char* UiScreenReferrer = "InboxMessage";

  virtual void TriggerGameSpecificDeepLink(const std::string& deepLink);
  void CloseInboxScreen() const;

 private:
  void Open(const foundation::UiViewDefinition& view, foundation::AnyUiData data = {}) const;

  base::Inject<interfaces::ILeaguesService> leaguesService;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<UxrSurveyService> uxrSurveyService;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
};

}  // namespace meta
