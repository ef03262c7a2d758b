#pragma once

#include "backend/appengine/tracker.h"
#include "backend/config/feature_flags_service.h"
#include "engine/motion/animator.h"
#include "engine/widgets/button.h"
#include "interfaces/audio.h"
#include "interfaces/competitions.h"
#include "interfaces/leagues.h"
#include "interfaces/player_profile.h"
#include "interfaces/sticker_collection.h"
#include "meta_ui/widgets/items.h"

namespace meta_ui {

// Celebrates a new level, with its rewards and with all that it opens. A tap collects the rewards.
class LevelUpScreenPresenter final : public foundation::UiPresenterWith<interfaces::LevelUpScreenUiData> {
 public:
  bool BackButtonPressed() override;

 private:
  // With more boxes than this, all become smaller.
  static constexpr float BoxesInRow = 8;
  // Until the last reward has landed.
  static constexpr float FlightTime = 3;

  void OnLoaded() override;
  void OnSetUiData() override;
  void FillRewardList(int level);
  void AddFeatures(int level);
  void AddTables(int level);
  void AddUnlockItem(const std::string& iconName, const std::string& textKey);
  // A second tap does nothing.
  void Collect();
  base::Task<> ClaimAndClose(int level);

  engine::Child<engine::Node> BackgroundTransparent, BackgroundOpaque, TapToCloseInfo;
  engine::Child<engine::Button> CloseButton;
  engine::Child<engine::Text> NewLevelText;
  engine::Child<meta_ui::ItemListWidget> ItemListWidget;
  engine::Child<engine::Animator> Celebration;

  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::ILeaguesService> leaguesService;
  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
  base::Inject<interfaces::ITournamentsService> tournamentsService;
  base::Inject<interfaces::ITableGroupProvider> tableGroupProvider;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<backend::ITracker> tracker;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(LevelUpScreenPresenter, (foundation::UiPresenterWith<interfaces::LevelUpScreenUiData>), (), (),
                       (BackgroundTransparent, BackgroundOpaque, TapToCloseInfo, CloseButton, NewLevelText,
                        ItemListWidget, Celebration))
};

}  // namespace meta_ui
