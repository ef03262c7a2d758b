#pragma once

#include "interfaces/leagues.h"
#include "meta_ui/league/leaderboard_list.h"
#include "meta_ui/widgets/items.h"
#include "meta_ui/widgets/player_widgets.h"

namespace meta_ui {

// A rank in a league, with a sign for going up, staying or going down.
class LeagueRankWidget final : public engine::Component {
 public:
  void Init(int rank, shared::PromotionStatus promoStatus, bool useLongText);

 private:
  engine::Child<engine::Text> RankText;
  engine::Child<engine::Image> Image;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(LeagueRankWidget, (), (), (), (RankText, Image))
};

class LeagueRankItemView final : public LeaderboardRow {
 public:
  void Init(const shared::FixedLeaderboardEntry& entry, int rank, shared::PromotionStatus promoStatus,
            const std::vector<shared::Item>& rewards);

 private:
  engine::Child<meta_ui::ItemListWidget> ItemListWidget;
  engine::Child<meta_ui::AvatarWidget> AvatarWidget;
  engine::Child<meta_ui::LeagueRankWidget> LeagueRankWidget;
  engine::Child<engine::Text> PlayerNameText, PlayerScoreText;
  engine::Child<meta_ui::PlacementIconWidget> PlacementIconWidget;
  BOOST_DESCRIBE_CLASS(LeagueRankItemView, (LeaderboardRow), (), (),
                       (ItemListWidget, AvatarWidget, LeagueRankWidget, PlayerNameText, PlayerScoreText,
                        PlacementIconWidget))
};

// The players of a group, with lines between those who go up, stay and go down.
class LeagueLeaderboardWidget final : public LeaderboardList {
 public:
  // `wonRewards` are the player's own at the end of a season. Until then, the design says what each rank brings.
  void Init(const interfaces::League& league, int division, const shared::FixedLeaderboard& leaderboard,
            const std::string& headerTextKey, const std::vector<shared::Item>* wonRewards = nullptr);

 private:
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(LeagueLeaderboardWidget, (LeaderboardList), (), (), ())
};

}  // namespace meta_ui
