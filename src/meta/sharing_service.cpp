#include "meta/sharing_service.h"

#include "base/log.h"
#include "base/record.h"
#include "base/url.h"
#include "engine/device.h"
#include "interfaces/blimp_messages.h"
#include "shared/design/item_list.h"
#include "shared/design/player_statistics.h"

namespace meta {

using platform::ShareResult;
using shared::BasePlayerStatistics;

void ClipboardShareSheet::Share(const std::string&, const std::string& text, const std::string& url,
                                std::function<void(ShareResult, const std::string&)> onResult) {
  engine::CopyToClipboard(url.empty() ? text : text + " " + url);
  messageBus->Publish(interfaces::BlimpMessages::Show{{}, l10n->GetText("Share.Copied")});
  onResult(ShareResult::Shared, "Clipboard");
}

void NativeSharingService::Share(const std::string& title, const std::string& text, const std::string& url,
                                 const std::string& trackingId) {
  const std::string screen = "NativeShare_" + trackingId;
  tracker->EnterScreen(screen, "");
  shareSheet->Share(title, text, url, [this, screen](ShareResult result, const std::string& target) {
    tracker->ScreenAction(screen, base::NameOf(result) + "_" + target);
  });
}

void NativeSharingService::ShareGenericAppRecommendation() {
  Share(l10n->GetText("Share.App.Titile"), l10n->GetText("Share.App.Text"), gameConfig->LandingPageUrl,
        "AppRecommendation");
}

bool UxrSurveyService::IsAlchemerSurveyLink(const std::string& link) const {
  const std::string host = base::OriginOf(gameConfig->SurveyUrl);
  return !host.empty() && base::OriginOf(link) == host;
}

void UxrSurveyService::OpenAlchemerSurvey(const std::string& link) {
  if (link.empty()) return base::LogError("Provided link is empty");
  if (!IsAlchemerSurveyLink(link)) return base::LogError("Provided link is not an alchemer survey link");
  engine::OpenLink(GetSurveyUrl(link));
}

std::string UxrSurveyService::GetSurveyUrl(const std::string& link) const {
  const shared::PublicProfile& profile = *playerProfileService->MyPublicProfile();
  const int finished = profile.GetStatistic(BasePlayerStatistics::GamesFinished);
  const int won = profile.GetStatistic(BasePlayerStatistics::GamesWon);
  const int chips = shared::ItemListExtensions::GetAmount(inventoryService->Inventory(), shared::ItemConstants::SC);
  const auto age = std::chrono::floor<std::chrono::days>(serverClock->UtcServer() - profile.JoinDate);
  const std::pair<const char*, std::string> facts[] = {{"uid", firebaseService->GetCurrentUserId()},
                                                       {"soft_currency_balance", std::to_string(chips)},
                                                       {"install_platform", engine::GetPlatformName()},
                                                       {"device_model", deviceInfo->GetDeviceModel()},
                                                       {"version", appService->GetAppVersion()},
                                                       {"xp_level", std::to_string(profile.Level)},
                                                       {"number_games", std::to_string(finished)},
                                                       {"number_games_win", std::to_string(won)},
                                                       {"number_games_lost", std::to_string(finished - won)},
                                                       {"day_of_lifetime", std::to_string(age.count())}};
  std::string url = link;
  char separator = link.find('?') == std::string::npos ? '?' : '&';
  for (const auto& [name, value] : facts) {
    url += separator + std::string{name} + "=" + base::ToUrlValue(value);
    separator = '&';
  }
  return url;
}

}  // namespace meta
