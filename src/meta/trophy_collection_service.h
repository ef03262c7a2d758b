#pragma once

#include "backend/config/config_service.h"
#include "backend/config/feature_flags_service.h"
#include "backend/firebase/firebase_settings.h"
#include "backend/firebase/listeners.h"
#include "base/container.h"
#include "foundation/view_sequence.h"
#include "interfaces/collections.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta {

class TrophyCollectionService final : public interfaces::ITrophyCollectionService, public base::Owner {
 public:
  base::Task<> StartService() override;
  const shared::TrophyDefinition* GetTrophyDefinition(const std::string& trophyId) const override;
  std::vector<shared::TrophyDefinition> GetTrophyDefinitionsByCollectionId(
      const std::string& collectionId) const override;
  const shared::TrophyProgress* GetMyTrophyProgress(const std::string& trophyId) const override;
  base::Task<std::optional<shared::TrophyCollectionProgress>> GetTrophyCollectionProgressForUser(
      std::string userId) override;
  base::Task<> CheckPendingTrophyRankUps(bool showInfoText) override;

 private:
  platform::DocumentReference DocumentOf(const std::string& userId) const;
  void OnSnapshot(const platform::DocumentSnapshot& document);
  void NoteRankUps(const shared::TrophyCollectionProgress& changed);

  shared::TrophyCollectionProgress myTrophyCollectionProgress;
  // What the last change brought.
  std::vector<interfaces::PendingTrophyRankUp> pendingTrophyRankUps;
  bool isInitialized = false;
  base::Task<> popups = base::Task<>::Done();
  backend::DocumentListener listener;

  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::FirebaseSettings> firebaseSettings;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<backend::ConfigService> configService;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<engine::ViewLoader> views;
  base::Inject<interfaces::UiCatalog> uiCatalog;
};

}  // namespace meta
