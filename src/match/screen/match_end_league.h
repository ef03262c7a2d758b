#pragma once

#include "interfaces/leagues.h"
#include "match/gameplay/match_views.h"
#include "meta_ui/league/league_leaderboard.h"
#include "shell/widgets/progress.h"

namespace match {

// The player's standing after `added` points. Without a rank, `before` gets the new one too, so that nothing jumps.
MatchEndPopupUiData::LeagueInfo GetLeagueInfoAfter(MatchEndPopupUiData::LeagueInfo& before,
                                                   const interfaces::League& league, const std::string& userId,
                                                   int added);

// The player's points in his league, which count up, and his rank, which follows.
class MatchEndPopupLeagueInfoView final : public engine::Component {
 public:
  using LeagueInfo = MatchEndPopupUiData::LeagueInfo;
  // In seconds.
  static constexpr float PlayTime = 1;

  void Init(const LeagueInfo& before, const LeagueInfo& after, int added);
  // Nothing happens where there is no league.
  void Play();
  // Jumps to the final values.
  void Complete();

 private:
  void ShowRank(const LeagueInfo& info);
  void MoveRank();

  engine::Child<shell::AnimateCountTextWidget> AdditionalLeaguePointsText, LeaguePointsText;
  engine::Child<meta_ui::ItemIconImage> DivisionIcon;
  // Hidden while the player has no rank.
  engine::Child<engine::Node> RankPlace;
  engine::Child<meta_ui::LeagueRankWidget> LeagueRankWidget;
  BOOST_DESCRIBE_CLASS(MatchEndPopupLeagueInfoView, (), (), (),
                       (AdditionalLeaguePointsText, LeaguePointsText, DivisionIcon, RankPlace, LeagueRankWidget))

  LeagueInfo leagueInfoBefore, leagueInfoAfter;
  base::Routine playing;
  base::Inject<interfaces::ILeaguesService> leaguesService;
};

}  // namespace match
