#pragma once

#include "backend/appengine/tracker.h"
#include "backend/functions/sticker_collection_functions.h"
#include "engine/nodes/canvas.h"
#include "engine/widgets/scroll_view.h"
#include "interfaces/flying_rewards.h"
#include "interfaces/sticker_collection.h"
#include "meta_ui/stickers/duplicate_ladder.h"
#include "meta_ui/stickers/duplicates_tiles.h"
#include "shell/widgets/header_bars.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// What duplicates bring: the player's rank, and a timeline of the rewards around it, where he collects them.
class CollectionsDuplicatesScreenPresenter final : public foundation::UiPresenter {
 public:
  bool BackButtonPressed() override;

 private:
  using RewardItem = CollectionsDuplicatesScreenRewardItem;

  static constexpr int RanksBehind = 8;
  static constexpr int RanksAhead = 4;
  static constexpr int MostHidden = 2;
  static constexpr float FadeTime = 0.2f;

  void OnLoaded() override;
  void OnBeforeOpen() override;
  void OnOpened() override;

  void Refresh();
  // Used only when the screen opens, so that tiles keep their places when the first reward is collected.
  int FindStartRank(const shared::StickerSeasonProgress& season) const;
  // The rank after the last tile that shows its reward.
  int FindEndRank(const shared::LevelRankInfo& rank) const;
  void AddRank(int rank, const shared::StickerSeasonProgress& season);
  void AddHiddenRewards(int count);
  // The first reward that can be collected, or else the next one. Null at the end of the ladder.
  engine::Node* FindRewardToShow() const;
  base::Routine ShowTimeline();

  base::Task<> CollectReward(int rank);

  int startRankOnOpen = 1;
  std::vector<RewardItem*> rewardItems;
  DuplicateLadder ladder;
  engine::Child<shell::InfoHeaderBarPresenter> InfoHeaderBarPresenter;
  engine::Child<engine::Button> InfoButton;
  engine::Child<engine::Node> ListContainer, NextRank, HintText;
  engine::Child<shell::ProgressBarWidget> DuplicateProgressBar;
  engine::Child<engine::Text> ExplanationText, CurrentRankText, NextRankText;
  engine::Child<engine::ScrollView> ContentScrollRect;
  engine::Child<engine::CanvasGroup> ContentCanvasGroup;
  base::Inject<interfaces::IStickerCollectionService> stickerCollectionService;
  base::Inject<backend::StickerCollectionFunctions> stickerCollectionFunctions;
  base::Inject<backend::ITracker> tracker;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  BOOST_DESCRIBE_CLASS(CollectionsDuplicatesScreenPresenter, (), (), (),
                       (InfoHeaderBarPresenter, InfoButton, ListContainer, NextRank, HintText, DuplicateProgressBar,
                        ExplanationText, CurrentRankText, NextRankText, ContentScrollRect, ContentCanvasGroup))
};

}  // namespace meta_ui
