#pragma once

#include "backend/firebase/firebase_service.h"
#include "interfaces/competitions.h"
#include "meta_ui/league/leaderboard_list.h"
#include "meta_ui/widgets/player_widgets.h"

namespace meta_ui {

class TournamentRankItemView final : public LeaderboardRow {
 public:
  // `rankPattern` has a place for the rank.
  void Init(const shared::TopLeaderboardEntry& entry, int rank, int totalGames, const std::string& rankPattern);

 private:
  engine::Child<meta_ui::AvatarWidget> AvatarWidget;
  engine::Child<engine::Text> RankText, PlayerNameText, PlayerScoreText, PlayedGamesText;
  engine::Child<meta_ui::PlacementIconWidget> PlacementIconWidget;
  BOOST_DESCRIBE_CLASS(TournamentRankItemView, (LeaderboardRow), (), (),
                       (AvatarWidget, RankText, PlayerNameText, PlayerScoreText, PlayedGamesText, PlacementIconWidget))
};

// The best players of a tournament. If the player has played but is not among them, his row is below the list.
class TournamentLeaderboardWidget final : public LeaderboardList {
 public:
  void Init(const shared::TopLeaderboard& leaderboard, const shared::TournamentProgress& progress, int totalGames);

 private:
  void ShowBelowTheList(const shared::TopLeaderboard& leaderboard, const shared::TournamentProgress& progress,
                        int totalGames);

  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  BOOST_DESCRIBE_CLASS(TournamentLeaderboardWidget, (LeaderboardList), (), (), ())
};

}  // namespace meta_ui
