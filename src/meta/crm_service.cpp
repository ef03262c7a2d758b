#include "meta/crm_service.h"

#include <algorithm>

#include "base/log.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shared/design/item_list.h"
#include "shared/design/player_statistics.h"

namespace meta {

using interfaces::UiCanvasList;
using shared::BasePlayerStatistics;
using Flags = backend::BaseFeatureFlags;

namespace {

constexpr const char* StartedAppRating = "crm_StartedAppRating";
// In seconds since 1970.
constexpr const char* LastSeenAppRatingPopup = "crm_LastSeenAppRatingPopup";
constexpr const char* SeenForceEnterPlayerName = "SeenForceEnterPlayerName";
constexpr const char* SeenFirstTableOnboarding = "SeenFirstTableOnboarding";
constexpr const char* SeenLeagueOnboarding = "SeenLeagueOnboarding";
constexpr const char* SeenTournamentsOnboarding = "SeenTournamentsOnboarding";
constexpr const char* SeenCollectionsOnboarding = "SeenCollectionsOnboarding";

constexpr const char* WelcomeGiftPack = "pack_welcome_gift";

constexpr int MinGamesBeforeRating = 5;
constexpr std::chrono::days MinRestBetweenRatings{7};
constexpr int MinGamesBeforeName = 4;

std::chrono::seconds SecondsSince1970() {
  return std::chrono::floor<std::chrono::seconds>(base::MainLoop::Current().GetClock().UtcNow().time_since_epoch());
}

}  // namespace

void CrmService::SetSessionStartStatistics(const std::map<std::string, int>& statistics) {
  for (const auto& [name, count] : statistics) sessionStartStatistics[name] = count;
  shopCloseWithoutPurchase = 0;
}

int CrmService::GetSessionStartStatistic(const std::string& name) const {
  return shared::BasePlayerStatistics::GetStatistic(sessionStartStatistics, name);
}

int CrmService::CountSinceStart(const char* statistic) const {
  return Profile().GetStatistic(statistic) - GetSessionStartStatistic(statistic);
}

base::Task<> CrmService::TriggerEnterHomeScreen() {
  try {
    co_await ShowHomeScreenPrompts();
  } catch (const std::exception& error) {
    base::LogError("The prompts of the lobby end early: {}", error.what());
  }
  // Saves at once, so that nothing the player has seen comes again, however the app ends.
  userPrefsService->Save().Forget();
}

void CrmService::LeaveHomeScreen() {
  EndWork();
  userPrefsService->Save().Forget();
}

base::Task<> CrmService::WaitUntilClosed(const foundation::UiViewDefinition& view) {
  co_await foundation::WaitUntilClosed(*this, *uiSystem, view, UiCanvasList::Popups);
  // Popups may call back a moment after they close.
  co_await base::NextFrame();
}

// Asks only players who have won every match since the app started, and only if there is a page to rate the app on.
bool CrmService::MayAskForRating() const {
  const auto* remote = userPrefsService->Remote();
  const int finished = CountSinceStart(BasePlayerStatistics::GamesFinished);
  const std::chrono::seconds lastSeen{remote->GetInt(LastSeenAppRatingPopup)};
  return featureFlagsService->IsOn(Flags::EnableRateMeFlow) && !gameConfig->StorePageLinkUrl.empty() &&
         remote->GetInt(StartedAppRating) < 1 &&
         Profile().GetStatistic(BasePlayerStatistics::GamesFinished) >= MinGamesBeforeRating && finished != 0 &&
         finished == CountSinceStart(BasePlayerStatistics::GamesWon) &&
         SecondsSince1970() - lastSeen >= MinRestBetweenRatings;
}

base::Task<bool> CrmService::CheckRateMe() {
  if (!views->Exists(uiCatalog->AppRatingPopup.AssetReference) || !MayAskForRating()) co_return false;
  userPrefsService->Remote()->SetInt(LastSeenAppRatingPopup, static_cast<int>(SecondsSince1970().count()));
  const auto rates = std::make_shared<bool>(false);
  uiSystem->Open(uiCatalog->AppRatingPopup, UiCanvasList::Popups,
                 interfaces::AppRatingPopupUiData{{}, [rates](bool answer) { *rates = answer; }});
  co_await WaitUntilClosed(uiCatalog->AppRatingPopup);
  if (*rates) userPrefsService->Remote()->SetInt(StartedAppRating, 1);
  co_return true;
}

base::Task<bool> CrmService::CheckPersonalizedAdConsent() {
  if (adSettings->RewardedAdUnitIds.empty() || playerProfileService->MyPrivateProfile()->VideosWatched < 1)
    co_return false;
  const auto done = std::make_shared<base::TaskSource<>>();
  adMobIntegrationService->TryShowConsentFlow([done] { done->TrySetResult(); });
  co_await done->GetTask();
  co_return true;
}

base::Task<bool> CrmService::CheckWelcomeGift() {
  const auto& held = inventoryService->Inventory();
  if (shared::ItemListExtensions::GetAmount(held, shared::ItemConstants::WelcomeGiftVoucher) < 1) co_return false;
  uiSystem->Open(uiCatalog->WelcomeGiftPopup, UiCanvasList::Popups,
                 interfaces::WelcomeGiftPopupUiData{{}, WelcomeGiftPack, nullptr});
  co_await WaitUntilClosed(uiCatalog->WelcomeGiftPopup);
  co_return true;
}

// The popup leads to the profile's editor and has no other way out.
base::Task<bool> CrmService::CheckForceEnterPlayerName() {
  const base::TimePoint lastChange = Profile().PlayerNameLastChange;
  const bool hasChosen = lastChange != base::NoTime && lastChange != base::TimePoint{};
  auto* remote = userPrefsService->Remote();
  if (hasChosen || Profile().GetStatistic(BasePlayerStatistics::GamesFinished) < MinGamesBeforeName ||
      remote->GetInt(SeenForceEnterPlayerName) != 0)
    co_return false;
  remote->SetInt(SeenForceEnterPlayerName, 1);
  uiSystem->Open(uiCatalog->ForceEditProfilePopup, UiCanvasList::Popups);
  co_await WaitUntilClosed(uiCatalog->EditPlayerProfilePopup);
  co_return true;
}

bool CrmService::IsNew(const char* seenKey, const foundation::UiViewDefinition& popup) const {
  return !userPrefsService->Remote()->GetBool(seenKey) && views->Exists(popup.AssetReference);
}

base::Task<bool> CrmService::Introduce(const char* seenKey, const foundation::UiViewDefinition& popup,
                                       std::optional<std::vector<shared::Item>> price) {
  const auto goesOn = std::make_shared<bool>(false);
  uiSystem->Open(popup, UiCanvasList::Popups,
                 interfaces::UnlockOnboardingPopupUiData{{}, [goesOn] { *goesOn = true; }, std::move(price)});
  co_await WaitUntilClosed(popup);
  if (*goesOn) userPrefsService->Remote()->SetBool(seenKey, true);
  co_return *goesOn;
}

// Asks the service itself: if the start of the app has just settled a match, the news of it may still be on its way.
base::Task<bool> CrmService::HasPlayedForStake() const {
  const auto path = shared::PlayerProfileConstants::GetPrivateProfileDocumentPath(firebaseSettings->RootDocumentPath,
                                                                                  firebaseService->GetCurrentUserId());
  const auto document = co_await firebaseService->Firestore().Document(path).GetSnapshotAsync();
  const auto profile = document.ConvertTo<shared::PrivateProfile>();
  if (!profile) co_return false;
  co_return std::ranges::any_of(profile->TableValueHistory, [](int value) { return value > 0; });
}

base::Task<bool> CrmService::CheckFirstTableOnboarding(shared::TicketData ticketData) {
  const auto& popup = uiCatalog->TableUnlockOnboardingPopup;
  const auto table = tableGroupProvider->GetTableDefinition(ticketData.TableGroupId, ticketData.TableId);
  if (wantsFirstTableLater || !table || !featureFlagsService->IsOn(shared::DebugFeatureFlags::IsOnboardingEnabled) ||
      Profile().GetStatistic(BasePlayerStatistics::GamesFinished) > 1 || !IsNew(SeenFirstTableOnboarding, popup))
    co_return false;
  if (co_await HasPlayedForStake()) co_return false;
  wantsFirstTableLater = !co_await Introduce(SeenFirstTableOnboarding, popup, table->EntryCost);
  if (!wantsFirstTableLater) tablesService->PlayTableWithTicketData(std::move(ticketData));
  co_return true;
}

base::Task<bool> CrmService::CheckLeagueOnboarding() {
  const auto league = co_await leaguesService->GetLeagueAsync(shared::LeagueIds::Permanent);
  const auto& popup = uiCatalog->LeagueUnlockOnboardingPopup;
  if (!league || Profile().Level > MaxOnboardingLevel || Profile().Level < league->LeagueDefinition.MinLevel ||
      !IsNew(SeenLeagueOnboarding, popup))
    co_return false;
  if (co_await Introduce(SeenLeagueOnboarding, popup))
    leaguesService->OpenLeagueScreen(shared::LeagueIds::Permanent, UiReferrer);
  co_return true;
}

base::Task<bool> CrmService::CheckTournamentOnboarding() {
  const auto& popup = uiCatalog->TournamentsUnlockOnboardingPopup;
  if (!featureFlagsService->IsOn(Flags::TournamentsEnabled) ||
      Profile().Level != tournamentsService->GetFeatureUnlockLevel() || !IsNew(SeenTournamentsOnboarding, popup))
    co_return false;
  if (co_await Introduce(SeenTournamentsOnboarding, popup)) tournamentsService->OpenTournamentScreen(false, UiReferrer);
  co_return true;
}

base::Task<bool> CrmService::CheckCollectionsOnboarding() {
  const auto& popup = uiCatalog->CollectionsUnlockOnboardingPopup;
  if (!featureFlagsService->IsOn(Flags::StickerCollectionEnabled) ||
      Profile().Level != stickerCollectionService->GetFeatureUnlockLevel() || !IsNew(SeenCollectionsOnboarding, popup))
    co_return false;
  if (co_await Introduce(SeenCollectionsOnboarding, popup))
    stickerCollectionService->OpenStickerCollectionScreen(interfaces::PreferredAlbumViewState::ActiveSubAlbum, {},
                                                          UiReferrer);
  co_return true;
}

}  // namespace meta
