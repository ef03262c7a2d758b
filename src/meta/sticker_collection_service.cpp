#include "meta/sticker_collection_service.h"

#include <algorithm>

#include "base/collections.h"
#include "base/log.h"
#include "interfaces/blimp_messages.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shared/design/amounts.h"
#include "shared/design/eco_scaling_helper.h"
#include "shared/firebase/document_record.h"

namespace meta {
namespace {

using interfaces::CollectionsChapterOverviewScreenUiData;
using interfaces::CollectionsCompleteScreenUiData;
using interfaces::PreferredAlbumViewState;
using interfaces::UiCanvasList;
using shared::StickerAlbumProgress;
using shared::StickerChapterProgress;
using shared::StickerCollectionExtensions;

constexpr std::chrono::seconds SeasonGrace{1};

template <class Reply>
bool IsSuccess(const Reply& reply) {
  return reply && reply->ErrorCode == shared::RequestErrorCode::Success;
}

}  // namespace

// --- Seasons

// A collection that can't be read must not keep the player out of the lobby.
base::Task<> StickerCollectionService::StartService() {
  if (!featureFlagsService->IsOn(backend::BaseFeatureFlags::StickerCollectionEnabled)) co_return;
  try {
    co_await progressListener.StartListenAsync(
        firebaseService->Firestore().Document(shared::StickerCollectionConstants::GetStickerCollectionProgressPath(
            firebaseSettings->RootDocumentPath, firebaseService->GetCurrentUserId())),
        [this](const auto& document) { OnProgress(document); });
    co_await CheckSeasonFinish();
    co_await CheckFreshSeason();
  } catch (const base::Error& error) {
    base::LogError("The sticker collection can't be loaded: {}", error.what());
  }
  messageBus->Subscribe(*this, &StickerCollectionService::OnEverySecond);
  messageBus->Subscribe(*this, &StickerCollectionService::OnLevelChanged);
}

void StickerCollectionService::OnProgress(const platform::DocumentSnapshot& document) {
  if (!document.Exists()) return;
  myStickerCollectionProgress = shared::FromDocument<shared::StickerCollectionProgress>(document.ToDictionary());
  messageBus->PublishOnMainThread(interfaces::StickerCollectionMessages::ProgressUpdated{});
}

void StickerCollectionService::OnEverySecond(const interfaces::TickMessages::EverySecond&) {
  if (seasonCheck.IsDone()) seasonCheck = CheckSeasonFinish();
}

void StickerCollectionService::OnLevelChanged(const interfaces::PlayerProfileMessages::PlayerLevelChanged& message) {
  // One match may bring two levels.
  if (message.NewLevel >= GetFeatureUnlockLevel()) CheckFreshSeason().Forget();
}

int StickerCollectionService::GetFeatureUnlockLevel() const {
  return shared::GetUnlockLevel(*configService->Values().FeatureUnlock,
                                shared::StickerCollectionConstants::FeatureUnlockName);
}

bool StickerCollectionService::IsUnlocked() const {
  const auto* profile = playerProfileService->MyPublicProfile();
  return profile && profile->Level >= GetFeatureUnlockLevel();
}

base::Task<> StickerCollectionService::CheckSeasonFinish() {
  const auto& season = myStickerCollectionProgress.CurrentSeasonProgress;
  if (!IsUnlocked() || !season || season->EndDate + SeasonGrace >= serverClock->UtcServer()) co_return;
  if (!IsSuccess(co_await stickerCollectionFunctions->FinishStickerSeason())) co_return;
  myStickerCollectionProgress.CurrentSeasonProgress.reset();
  co_await stickerCollectionFunctions->StartStickerSeason();
}

base::Task<> StickerCollectionService::CheckFreshSeason() {
  if (!IsUnlocked() || myStickerCollectionProgress.CurrentSeasonProgress) co_return;
  const auto& seasons = *configService->Values().StickerSeasons;
  const base::TimePoint now = serverClock->UtcServer();
  const bool isRunning = std::any_of(seasons.begin(), seasons.end(), [now](const auto& season) {
    return season.StartDate <= now && now <= season.EndDate;
  });
  if (isRunning) co_await stickerCollectionFunctions->StartStickerSeason();
}

const shared::StickerSeasonProgress* StickerCollectionService::GetCurrentSeasonProgress() const {
  const auto& season = myStickerCollectionProgress.CurrentSeasonProgress;
  return IsUnlocked() && season && serverClock->UtcServer() < season->EndDate ? &*season : nullptr;
}

// --- Albums

const std::vector<StickerAlbumProgress>& StickerCollectionService::GetOldAlbumProgress() const {
  return myStickerCollectionProgress.OldAlbumProgress;
}

const StickerAlbumProgress* StickerCollectionService::GetOldAlbumProgress(int albumId) const {
  return base::FindBy(GetOldAlbumProgress(), &StickerAlbumProgress::SubAlbumId, albumId);
}

const shared::StickerAlbumDefinition* StickerCollectionService::FindAlbum(int albumId) const {
  return base::FindBy(*configService->Values().StickerAlbums, &shared::StickerAlbumDefinition::AlbumId, albumId);
}

const shared::StickerSubAlbumDefinition* StickerCollectionService::FindSubAlbum(int albumId, int subAlbumId) const {
  const auto* album = FindAlbum(albumId);
  return album ? StickerCollectionExtensions::GetSubAlbumDefinition(*album, subAlbumId) : nullptr;
}

std::optional<shared::StickerCollectionAlbum> StickerCollectionService::GetStickerCollectionAlbum(int albumId) const {
  const auto* album = FindAlbum(albumId);
  const auto* stickers =
      base::FindBy(*configService->Values().StickerList, &shared::StickerListDefinition::AlbumId, albumId);
  if (!album || !stickers) return std::nullopt;
  return std::make_optional<shared::StickerCollectionAlbum>(*album, *stickers);
}

std::optional<shared::StickerDefinition> StickerCollectionService::GetStickerDefinition(int albumId,
                                                                                        int stickerId) const {
  const auto* stickers =
      base::FindBy(*configService->Values().StickerList, &shared::StickerListDefinition::AlbumId, albumId);
  const auto* sticker =
      stickers ? base::FindBy(stickers->Sticker, &shared::StickerDefinition::StickerId, stickerId) : nullptr;
  return sticker ? std::make_optional(*sticker) : std::nullopt;
}

std::optional<StickerChapterProgress> StickerCollectionService::GetStickerChapterProgress(int albumId, int chapterId,
                                                                                          bool isOldAlbum) const {
  const StickerAlbumProgress* album = nullptr;
  if (isOldAlbum) {
    album = GetOldAlbumProgress(albumId);
  } else if (const auto* season = GetCurrentSeasonProgress()) {
    album = &season->CurrentAlbumProgress;
  } else {
    return StickerChapterProgress{};
  }
  const auto* chapter = album ? StickerCollectionExtensions::GetChapterProgress(*album, chapterId) : nullptr;
  return chapter ? std::make_optional(*chapter) : std::nullopt;
}

// --- Rewards

std::vector<shared::Item> StickerCollectionService::Scale(const std::vector<shared::Item>& rewards) const {
  return shared::EcoScalingHelperShared::GetScaledItemList(
      rewards, ecoScalingService->GetCurrentScaleFactor(shared::EcoScalingIds::VipScalingGroupId,
                                                        shared::EcoScalingFeatureIds::CollectionRewards));
}

std::vector<shared::Item> StickerCollectionService::GetChapterCompletionReward(int albumId, int subAlbumId,
                                                                               int chapterId) const {
  const auto* album = FindSubAlbum(albumId, subAlbumId);
  const auto* chapter = album ? base::FindBy(album->Chapters, &shared::StickerChapter::ChapterId, chapterId) : nullptr;
  return chapter ? Scale(chapter->CompletionReward) : std::vector<shared::Item>{};
}

std::vector<shared::Item> StickerCollectionService::GetAlbumCompletionReward(int albumId, int subAlbumId) const {
  const auto* album = FindSubAlbum(albumId, subAlbumId);
  return album ? Scale(album->CompletionReward) : std::vector<shared::Item>{};
}

std::vector<shared::Item> StickerCollectionService::GetTotalRewards(int albumId, int subAlbumId) const {
  const auto* album = FindSubAlbum(albumId, subAlbumId);
  if (!album) return {};
  std::vector<shared::Item> total;
  const auto find = [&total](const shared::Item& item) {
    return std::find_if(total.begin(), total.end(), [&item](const auto& one) { return one.Id == item.Id; });
  };
  for (const shared::Item& item : Scale(album->CompletionReward)) {
    if (const auto same = find(item); same != total.end()) {
      *same = item;
    } else {
      total.push_back(item);
    }
  }
  for (const shared::StickerChapter& chapter : album->Chapters) {
    for (const shared::Item& item : Scale(chapter.CompletionReward)) {
      if (const auto same = find(item); same != total.end()) {
        same->Amount = shared::AddAmounts(same->Amount, item.Amount);
      } else {
        total.push_back(item);
      }
    }
  }
  return total;
}

// --- Screens

void StickerCollectionService::OpenStickerCollectionScreen(PreferredAlbumViewState preferredAlbumViewState,
                                                           std::optional<int> oldAlbumId,
                                                           const std::string& uiReferrer) {
  if (!featureFlagsService->IsOn(backend::BaseFeatureFlags::StickerCollectionEnabled))
    return ShowBlimp(l10n->GetText("Generic.ComingSoon"));
  if (!IsUnlocked())
    return ShowBlimp(l10n->GetText("Generic.PlayerLevelUnlock", {std::to_string(GetFeatureUnlockLevel())}));
  OpenAlbum({{}, preferredAlbumViewState, oldAlbumId, uiReferrer});
  uiSystem->Preload(uiCatalog->CollectionsStickerOverviewScreen, UiCanvasList::Screens);
  uiSystem->Preload(uiCatalog->CollectionsDuplicatesScreen, UiCanvasList::Screens);
  uiSystem->Preload(uiCatalog->CollectionsPackOpeningScreen, UiCanvasList::ForegroundScreens);
  if (preferredAlbumViewState == PreferredAlbumViewState::ActiveSubAlbum) ContinueWithRunningAlbum().Forget();
}

void StickerCollectionService::ShowBlimp(std::string text) {
  messageBus->PublishOnMainThread(interfaces::BlimpMessages::Show{{}, std::move(text)});
}

base::Task<> StickerCollectionService::ContinueWithRunningAlbum() {
  co_await CheckForCompletion();
  CheckShortAlbumStartFlow();
}

void StickerCollectionService::OpenAlbum(const CollectionsChapterOverviewScreenUiData& album) {
  // An open chapter closes first, so that its stickers count as seen when the album shows how many are new.
  uiSystem->Close(uiCatalog->CollectionsStickerOverviewScreen, UiCanvasList::Screens);
  uiSystem->Open(uiCatalog->CollectionsChapterOverviewScreen, UiCanvasList::Screens, album);
}

void StickerCollectionService::OpenRunningAlbum() {
  OpenAlbum({{}, PreferredAlbumViewState::ActiveSubAlbum, {}, {}});
}

void StickerCollectionService::OpenPackOpeningScreen(const std::string&) {
  OpenRunningAlbum();
  uiSystem->Open(uiCatalog->CollectionsPackOpeningScreen, UiCanvasList::ForegroundScreens);
}

void StickerCollectionService::CheckShortAlbumStartFlow() {
  const auto* season = GetCurrentSeasonProgress();
  if (season && season->CurrentAlbumProgress.RewardCollected)
    uiSystem->Open(uiCatalog->CollectionsShortAlbumTeaserPopup, UiCanvasList::Popups);
}

base::Task<> StickerCollectionService::StartShortAlbum(int subAlbumId) {
  if (IsSuccess(co_await stickerCollectionFunctions->StartSubAlbum({.SubAlbumId = subAlbumId}))) OpenRunningAlbum();
}

// --- What is complete

base::Task<> StickerCollectionService::CheckForCompletion() {
  if (completionCheck.IsDone()) completionCheck = ShowCompletions();
  return completionCheck;
}

base::Task<> StickerCollectionService::ShowCompletions() {
  co_await ShowCompletionScreens(FindCompletedChapters());
  co_await ShowCompletionScreens(FindCompletedAlbum());
}

base::Task<> StickerCollectionService::ShowCompletionScreens(Screens screens) {
  if (screens.empty()) co_return;
  co_await foundation::ShowInTurn(*this, *uiSystem, *views, uiCatalog->CollectionsCompleteScreen,
                                  UiCanvasList::ForegroundScreens, std::move(screens));
  // The last screen reports what it has collected right after it closes.
  co_await base::NextFrame();
}

StickerCollectionService::Screens StickerCollectionService::FindCompletedChapters() {
  Screens screens;
  const auto* season = GetCurrentSeasonProgress();
  if (!season) return screens;
  const StickerAlbumProgress& album = season->CurrentAlbumProgress;
  for (const StickerChapterProgress& chapter : album.ChapterProgress) {
    if (chapter.RewardCollected || static_cast<int>(chapter.StickerIds.size()) != chapter.TotalStickers) continue;
    screens.emplace_back(
        CollectionsCompleteScreenUiData{{},
                                        season->AlbumId,
                                        album.SubAlbumId,
                                        chapter.ChapterId,
                                        [this, subAlbumId = album.SubAlbumId, chapterId = chapter.ChapterId] {
                                          MarkChapterRewardCollected(subAlbumId, chapterId);
                                        }});
  }
  return screens;
}

StickerCollectionService::Screens StickerCollectionService::FindCompletedAlbum() const {
  const auto* season = GetCurrentSeasonProgress();
  if (!season || season->CurrentAlbumProgress.RewardCollected ||
      !StickerCollectionExtensions::AllChapterCompleted(season->CurrentAlbumProgress))
    return {};
  Screens screens;
  screens.emplace_back(
      CollectionsCompleteScreenUiData{{}, season->AlbumId, season->CurrentAlbumProgress.SubAlbumId, {}, {}});
  return screens;
}

// The next update says so too, but the album is checked before it arrives.
void StickerCollectionService::MarkChapterRewardCollected(int subAlbumId, int chapterId) {
  auto& season = myStickerCollectionProgress.CurrentSeasonProgress;
  if (!season || season->CurrentAlbumProgress.SubAlbumId != subAlbumId) return;
  auto* chapter =
      base::FindBy(season->CurrentAlbumProgress.ChapterProgress, &StickerChapterProgress::ChapterId, chapterId);
  if (chapter) chapter->RewardCollected = true;
}

// --- Packs

base::Task<std::optional<std::vector<shared::StickerDrop>>> StickerCollectionService::OpenStickerCollectionPack(
    std::string stickerPackId) {
  const auto reply = co_await stickerCollectionFunctions->OpenStickerPack({.StickerPackId = stickerPackId});
  if (!IsSuccess(reply) || !reply->Payload) co_return std::nullopt;
  for (const shared::StickerDrop& drop : reply->Payload->DropResult) {
    if (!drop.DuplicatePoints) AddNewUnseenSticker(reply->Payload->AlbumId, drop.StickerId);
  }
  // The progress arrived before the answer: views that show it don't know yet which stickers are new.
  messageBus->PublishOnMainThread(interfaces::StickerCollectionMessages::ProgressUpdated{});
  co_return reply->Payload->DropResult;
}

void StickerCollectionService::ViewUnseenSticker(int albumId, int stickerId) {
  if (const auto album = newUnseenSticker.find(albumId); album != newUnseenSticker.end())
    album->second.erase(stickerId);
}

std::set<int> StickerCollectionService::GetUnseenSticker(int albumId) const {
  const auto album = newUnseenSticker.find(albumId);
  return album == newUnseenSticker.end() ? std::set<int>{} : album->second;
}

}  // namespace meta
