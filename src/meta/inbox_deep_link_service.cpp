#include "meta/inbox_deep_link_service.h"

#include "base/log.h"
#include "interfaces/info_pages.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"

namespace meta {

using interfaces::UiCanvasList;
using shared::InboxDeepLinks;

void InboxDeepLinkService::TriggerInboxDeepLink(const std::string& deepLink) {
  if (deepLink.empty()) return;
  if (deepLink == InboxDeepLinks::LeagueScreen_Permanent) {
    CloseInboxScreen();
    leaguesService->OpenLeagueScreen(shared::LeagueIds::Permanent, UiScreenReferrer);
  } else if (deepLink == InboxDeepLinks::PlayerProfile) {
    CloseInboxScreen();
    playerProfileService->OpenMyPlayerInfoPopup();
  } else if (deepLink == InboxDeepLinks::VipInfo) {
    CloseInboxScreen();
    Open(uiCatalog->VipInfoScreen, interfaces::VipInfoScreenUiData{{}, interfaces::InfoPage::Rewards});
  } else if (deepLink == InboxDeepLinks::Tournaments) {
    Open(uiCatalog->TournamentInfoPopup);
  } else if (deepLink == InboxDeepLinks::StickerCollection) {
    Open(uiCatalog->CollectionsInfoScreen);
  } else if (uxrSurveyService->IsAlchemerSurveyLink(deepLink)) {
    uxrSurveyService->OpenAlchemerSurvey(deepLink);
  } else {
    TriggerGameSpecificDeepLink(deepLink);
  }
}

void InboxDeepLinkService::TriggerGameSpecificDeepLink(const std::string& deepLink) {
  base::LogWarning("A letter links to an unknown place: {}", deepLink);
}

void InboxDeepLinkService::CloseInboxScreen() const {
  uiSystem->Close(uiCatalog->InboxScreen, UiCanvasList::Screens);
}

void InboxDeepLinkService::Open(const foundation::UiViewDefinition& view, foundation::AnyUiData data) const {
  uiSystem->Open(view, UiCanvasList::Screens, std::move(data));
}

}  // namespace meta
