#pragma once

#include <optional>

#include "engine/widgets/scroll_view.h"
#include "foundation/view_loader.h"
#include "interfaces/blimp_messages.h"
#include "interfaces/collections.h"
#include "interfaces/competitions.h"
#include "meta_ui/widgets/items.h"
#include "meta_ui/widgets/player_widgets.h"
#include "shell/widgets/buttons.h"
#include "shell/widgets/progress.h"

namespace meta_ui {

// A cup with the level, points and best place that a player has reached; also one that isn't won yet, or is growing.
class TrophyWidget final : public engine::Component {
 public:
  // Level 1 is a cup that isn't won yet; players see one level less.
  static constexpr int FirstLevelWon = 2;

  // `progress` is null for a player who has never won anything for this cup.
  void Init(const shared::TrophyDefinition& definition, const shared::TrophyProgress* progress);
  void InitForAnimation(const shared::TrophyDefinition& definition, const shared::TrophyLevel& before,
                        const shared::TrophyLevel& after);
  // Returns the length of the animation in seconds.
  float Play();
  // What was shown last.
  const std::optional<shared::TrophyProgress>& TrophyProgress() const { return trophyProgress; }

 private:
  void ShowDefinition(const shared::TrophyDefinition& definition, bool isUnlocked);
  void ShowLevel(int level);
  void ShowPoints(int level, int points);
  int PointsOfLevel(int level) const;

  shared::TrophyDefinition trophyDefinition;
  std::optional<shared::TrophyProgress> trophyProgress;
  shared::TrophyLevel levelBefore, levelAfter;
  engine::Tween growth;

  engine::OptionalChild<engine::Node> ContainerLocked, ContainerUnlocked, HighestRankContainer;
  engine::OptionalChild<engine::Text> HighestRankText, LevelText, TrophyNameText;
  engine::OptionalChild<meta_ui::PlacementIconWidget> PlacementIconWidget;
  // A view can have one for a locked cup and one for an unlocked cup.
  engine::Children<ItemIconImage> TrophyIcon;
  engine::OptionalChild<shell::ProgressBarWidget> ProgressBarWidget;
  BOOST_DESCRIBE_CLASS(TrophyWidget, (), (), (),
                       (ContainerLocked, ContainerUnlocked, HighestRankContainer, HighestRankText, LevelText,
                        TrophyNameText, PlacementIconWidget, TrophyIcon, ProgressBarWidget))
};

// A cup in the collection, with a sign while a tournament is played for it.
class TrophyCollectionTileView final : public engine::Component {
 public:
  void Init(const shared::TrophyDefinition& definition, const shared::TrophyProgress* progress, bool hasJoined,
            bool isRunning);

 private:
  void OnFirstFrame() override;

  engine::Child<meta_ui::TrophyWidget> TrophyWidget;
  engine::OptionalChild<engine::Node> BannerNew, BannerRunning, BannerJoined;
  // Shown behind the cup while there is a tournament for it.
  engine::OptionalChild<engine::Node> EventGround;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(TrophyCollectionTileView, (), (), (),
                       (TrophyWidget, BannerNew, BannerRunning, BannerJoined, EventGround))
};

// All cups of a collection, then a tile for those to come. tile: the view of a cup; coming-soon: the view of that tile.
class TrophyCollectionWidget final : public foundation::UiChildPresenter {
 public:
  // Follows the player's cups until the view closes.
  void Init(const std::string& collectionId, const std::string& uid, bool withBanners);
  void Configure(engine::Attributes& attributes);

 private:
  void OnBeforeOpen() override;
  base::Task<> Refresh();

  std::string tileView, comingSoonView;
  std::string trophyCollectionId, userId;
  bool showBanners = false;
  int refreshes = 0;

  engine::Child<engine::ScrollView> ListContainer;
  base::Inject<interfaces::ITrophyCollectionService> trophyCollectionService;
  base::Inject<interfaces::ITournamentsService> tournamentsService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IViewLoader> viewLoader;
  BOOST_DESCRIBE_CLASS(TrophyCollectionWidget, (foundation::UiChildPresenter), (), (), (ListContainer))
};

}  // namespace meta_ui
