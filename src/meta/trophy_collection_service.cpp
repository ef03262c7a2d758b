#include "meta/trophy_collection_service.h"

#include "base/collections.h"
#include "base/log.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shared/firebase/document_record.h"

namespace meta {

using shared::TrophyCollectionExtensions;
using shared::TrophyCollectionProgress;
using shared::TrophyDefinition;

platform::DocumentReference TrophyCollectionService::DocumentOf(const std::string& userId) const {
  return firebaseService->Firestore().Document(
      shared::TrophyCollectionConstants::GetTrophyCollectionPath(firebaseSettings->RootDocumentPath, userId));
}

base::Task<> TrophyCollectionService::StartService() {
  if (!featureFlagsService->IsOn(backend::BaseFeatureFlags::TournamentsEnabled)) co_return;
  co_await listener.StartListenAsync(DocumentOf(firebaseService->GetCurrentUserId()),
                                     [this](const auto& document) { OnSnapshot(document); });
  isInitialized = true;
}

void TrophyCollectionService::OnSnapshot(const platform::DocumentSnapshot& document) {
  if (!document.Exists()) return;
  try {
    auto changed = shared::FromDocument<TrophyCollectionProgress>(document.ToDictionary());
    pendingTrophyRankUps.clear();
    if (isInitialized) NoteRankUps(changed);
    myTrophyCollectionProgress = std::move(changed);
  } catch (const base::Error& error) {
    // The start of the app waits for the first snapshot: cups that can't be read must not lock the player out.
    return base::LogError("The trophies can't be read: {}", error.what());
  }
  messageBus->PublishOnMainThread(interfaces::TrophyCollectionMessages::Updated{});
}

void TrophyCollectionService::NoteRankUps(const TrophyCollectionProgress& changed) {
  for (const shared::TrophyProgress& trophy : changed.Trophies) {
    const auto* before = GetMyTrophyProgress(trophy.TrophyId);
    const int oldLevel = before ? before->TrophyLevel.Level : shared::TrophyLevel{}.Level;
    if (oldLevel < trophy.TrophyLevel.Level)
      pendingTrophyRankUps.push_back({trophy.TrophyId, oldLevel, trophy.TrophyLevel.Level});
  }
}

base::Task<> TrophyCollectionService::CheckPendingTrophyRankUps(bool showInfoText) {
  while (!popups.IsDone()) co_await popups;
  std::vector<foundation::AnyUiData> data;
  for (auto& rankUp : std::exchange(pendingTrophyRankUps, {}))
    data.emplace_back(interfaces::TournamentTrophyRankUpPopupUiData{{}, std::move(rankUp), showInfoText});
  popups = foundation::ShowInTurn(*this, *uiSystem, *views, uiCatalog->TournamentTrophyRankUpPopup,
                                  interfaces::UiCanvasList::ForegroundScreens, std::move(data));
  co_await popups;
}

const TrophyDefinition* TrophyCollectionService::GetTrophyDefinition(const std::string& trophyId) const {
  const auto* definition =
      base::FindBy(*configService->Values().TrophyCollection, &TrophyDefinition::TrophyId, trophyId);
  if (!definition) base::LogWarning("TournamentDefinition {} not found", trophyId);
  return definition;
}

std::vector<TrophyDefinition> TrophyCollectionService::GetTrophyDefinitionsByCollectionId(
    const std::string& collectionId) const {
  auto definitions = *configService->Values().TrophyCollection;
  std::erase_if(definitions, [&](const auto& one) { return one.TrophyCollectionId != collectionId; });
  return definitions;
}

const shared::TrophyProgress* TrophyCollectionService::GetMyTrophyProgress(const std::string& trophyId) const {
  return TrophyCollectionExtensions::GetTrophyProgress(&myTrophyCollectionProgress, trophyId);
}

base::Task<std::optional<TrophyCollectionProgress>> TrophyCollectionService::GetTrophyCollectionProgressForUser(
    std::string userId) {
  if (userId == firebaseService->GetCurrentUserId()) co_return myTrophyCollectionProgress;
  const auto document = co_await DocumentOf(userId).GetSnapshotAsync();
  if (!document.Exists()) co_return std::nullopt;
  co_return shared::FromDocument<TrophyCollectionProgress>(document.ToDictionary());
}

}  // namespace meta
