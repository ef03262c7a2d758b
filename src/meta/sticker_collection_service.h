#pragma once

#include <map>

#include "backend/config/config_service.h"
#include "backend/config/feature_flags_service.h"
#include "backend/firebase/firebase_settings.h"
#include "backend/firebase/listeners.h"
#include "backend/functions/sticker_collection_functions.h"
#include "base/container.h"
#include "foundation/view_sequence.h"
#include "interfaces/eco_scaling_service.h"
#include "interfaces/player_profile.h"
#include "interfaces/sticker_collection.h"
#include "interfaces/timers.h"
#include "shell/texts/localization.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta {

// Mirrors the player's collection, and moves it on from season to season. Changes are requested from the backend.
class StickerCollectionService final : public interfaces::IStickerCollectionService, public base::Owner {
 public:
  void Dispose() { progressListener.StopListen(); }

  base::Task<> StartService() override;
  const shared::StickerSeasonProgress* GetCurrentSeasonProgress() const override;
  const std::vector<shared::StickerAlbumProgress>& GetOldAlbumProgress() const override;
  const shared::StickerAlbumProgress* GetOldAlbumProgress(int albumId) const override;
  std::optional<shared::StickerCollectionAlbum> GetStickerCollectionAlbum(int albumId) const override;
  std::optional<shared::StickerChapterProgress> GetStickerChapterProgress(int albumId, int chapterId,
                                                                          bool isOldAlbum) const override;
  std::vector<shared::Item> GetChapterCompletionReward(int albumId, int subAlbumId, int chapterId) const override;
  std::vector<shared::Item> GetAlbumCompletionReward(int albumId, int subAlbumId) const override;
  std::vector<shared::Item> GetTotalRewards(int albumId, int subAlbumId) const override;

  void OpenStickerCollectionScreen(interfaces::PreferredAlbumViewState preferredAlbumViewState,
                                   std::optional<int> oldAlbumId, const std::string& uiReferrer) override;
  void OpenPackOpeningScreen(const std::string& uiReferrer) override;
  base::Task<std::optional<std::vector<shared::StickerDrop>>> OpenStickerCollectionPack(
      std::string stickerPackId) override;
  int GetFeatureUnlockLevel() const override;
  std::optional<shared::StickerDefinition> GetStickerDefinition(int albumId, int stickerId) const override;
  base::Task<> CheckForCompletion() override;
  void CheckShortAlbumStartFlow() override;
  base::Task<> StartShortAlbum(int subAlbumId) override;

  void AddNewUnseenSticker(int albumId, int stickerId) override { newUnseenSticker[albumId].insert(stickerId); }
  void ViewUnseenSticker(int albumId, int stickerId) override;
  std::set<int> GetUnseenSticker(int albumId) const override;

 private:
  using Screens = std::vector<foundation::AnyUiData>;

  void OnProgress(const platform::DocumentSnapshot& document);
  void OnEverySecond(const interfaces::TickMessages::EverySecond&);
  void OnLevelChanged(const interfaces::PlayerProfileMessages::PlayerLevelChanged& message);
  bool IsUnlocked() const;
  // Ends a season that is over, and enters the next.
  base::Task<> CheckSeasonFinish();
  base::Task<> CheckFreshSeason();

  void ShowBlimp(std::string text);
  base::Task<> ContinueWithRunningAlbum();
  void OpenAlbum(const interfaces::CollectionsChapterOverviewScreenUiData& album);
  void OpenRunningAlbum();
  base::Task<> ShowCompletions();
  base::Task<> ShowCompletionScreens(Screens screens);
  Screens FindCompletedChapters();
  Screens FindCompletedAlbum() const;
  void MarkChapterRewardCollected(int subAlbumId, int chapterId);

  const shared::StickerAlbumDefinition* FindAlbum(int albumId) const;
  const shared::StickerSubAlbumDefinition* FindSubAlbum(int albumId, int subAlbumId) const;
  std::vector<shared::Item> Scale(const std::vector<shared::Item>& rewards) const;

  shared::StickerCollectionProgress myStickerCollectionProgress;
  // By album; forgotten when the app ends.
  std::map<int, std::set<int>> newUnseenSticker;
  base::Task<> seasonCheck = base::Task<>::Done();
  // Callers that ask meanwhile wait for the same screens.
  base::Task<> completionCheck = base::Task<>::Done();
  backend::DocumentListener progressListener;

  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<backend::ConfigService> configService;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::FirebaseSettings> firebaseSettings;
  base::Inject<backend::StickerCollectionFunctions> stickerCollectionFunctions;
  base::Inject<base::ServerClock> serverClock;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<engine::ViewLoader> views;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::IEcoScalingService> ecoScalingService;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<shell::L10N> l10n;
};

}  // namespace meta
