#pragma once

#include "engine/widgets/layer_composition.h"
#include "meta_ui/stickers/table_drops.h"
#include "meta_ui/tournament/tournament_leaderboard.h"
#include "meta_ui/widgets/items.h"
#include "shell/widgets/buttons.h"
#include "shell/widgets/timer_texts.h"

namespace meta_ui {

// A tournament that the player can join now, soon, or at a higher level.
class TournamentJoinTileView final : public engine::Component {
 public:
  void Init(std::shared_ptr<const interfaces::TournamentInfo> newTournamentInfo);

 private:
  void OnFirstFrame() override;
  void ShowState();
  void OnTap();

  std::shared_ptr<const interfaces::TournamentInfo> tournamentInfo;
  engine::Child<engine::LayerComposition> LayerComposition;
  engine::Child<engine::Text> HeadlineText, LockedText, GameCountText, RulesText;
  engine::Child<ItemIconImage> TrophyIcon;
  engine::Child<meta_ui::ItemListWidget> ItemListWidget;
  engine::Child<shell::SimpleTimerTextWidget> TimerWidget;
  engine::Child<shell::GenericButton> Button;
  engine::Child<engine::Node> CollectionsRewardsContainer;
  engine::Child<meta_ui::CollectionsTableDropWidget> CollectionsTableDropWidget;
  base::Inject<interfaces::ITournamentsService> tournamentsService;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(TournamentJoinTileView, (), (), (),
                       (LayerComposition, HeadlineText, LockedText, GameCountText, RulesText, TrophyIcon,
                        ItemListWidget, TimerWidget, Button, CollectionsRewardsContainer, CollectionsTableDropWidget))
};

// The tournaments that the player can join.
class TournamentJoinPresenter final : public engine::Component {
 public:
  void Show();

 private:
  engine::Child<engine::Node> ListContainer, NoAvailableTournamentsContainer, TournamentsContainer;
  engine::Child<engine::Text> InfoText;
  base::Inject<interfaces::ITournamentsService> tournamentsService;
  base::Inject<foundation::IViewLoader> viewLoader;
  BOOST_DESCRIBE_CLASS(TournamentJoinPresenter, (), (), (),
                       (ListContainer, NoAvailableTournamentsContainer, TournamentsContainer, InfoText))
};

class TournamentLeaderboardPresenter final : public engine::Component {
 public:
  engine::Child<engine::Button> GoToJoinPageButton;
  // Null while the player is in no tournament.
  void Show(std::shared_ptr<const interfaces::TournamentInfo> tournament);

 private:
  base::Task<> ShowLeaderboard(std::shared_ptr<const interfaces::TournamentInfo> tournament);

  // Only the newest request fills the list.
  int requests = 0;
  std::string shownTournamentId;
  engine::Child<engine::Node> ContentContainer, NoActiveTournamentContainer, NoGamesPlayedYetContainer;
  engine::Child<TournamentLeaderboardWidget> LeaderboardWidget;
  base::Inject<interfaces::ITournamentsService> tournamentsService;
  BOOST_DESCRIBE_CLASS(TournamentLeaderboardPresenter, (), (GoToJoinPageButton), (),
                       (ContentContainer, NoActiveTournamentContainer, NoGamesPlayedYetContainer, LeaderboardWidget))
};

// The rewards for a range of places.
class TournamentRewardItemView final : public engine::Component {
 public:
  void Init(const shared::TournamentRewardRange& rewardRange, const std::vector<shared::Item>& rewards);
  // For all places from this one on.
  void Init(int pityPlace, const std::vector<shared::Item>& rewards);

 private:
  void FillRewards(const std::vector<shared::Item>& rewards);

  engine::Child<engine::Text> RangeText;
  engine::OptionalChild<meta_ui::AvatarWidget> AvatarWidget;
  engine::Child<meta_ui::PlacementIconWidget> PlacementIconWidget;
  engine::Children<engine::Text> RewardText;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  BOOST_DESCRIBE_CLASS(TournamentRewardItemView, (), (), (), (RangeText, AvatarWidget, PlacementIconWidget, RewardText))
};

class TournamentRewardsPresenter final : public engine::Component {
 public:
  // Null while there is no tournament.
  void Show(const interfaces::TournamentInfo* tournament);

 private:
  TournamentRewardItemView& AddRow(bool isOwn);
  base::Routine ShowOwnRow();

  engine::Handle<engine::Node> ownRow;
  engine::Child<engine::Node> ContentContainer, NoAvailableTournamentsContainer;
  engine::Child<engine::Text> HeaderText;
  engine::Child<engine::ScrollView> ListScrollRect;
  base::Inject<interfaces::ITournamentsService> tournamentsService;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(TournamentRewardsPresenter, (), (), (),
                       (ContentContainer, NoAvailableTournamentsContainer, HeaderText, ListScrollRect))
};

}  // namespace meta_ui
