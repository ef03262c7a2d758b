#include "match/screen/match_end_league.h"

#include "base/collections.h"
#include "engine/motion/node_tweens.h"
#include "shared/design/item.h"

namespace match {

using shared::ItemConstants;

MatchEndPopupUiData::LeagueInfo GetLeagueInfoAfter(MatchEndPopupUiData::LeagueInfo& before,
                                                   const interfaces::League& league, const std::string& userId,
                                                   int added) {
  MatchEndPopupUiData::LeagueInfo after = before;
  after.LeaguePoints += added;
  // The leaderboard from before the match lacks the new points. The league's current one has them, if it has arrived.
  const bool isOldBoard = before.Leaderboard.has_value();
  auto board =
      isOldBoard ? *std::exchange(before.Leaderboard, {}) : league.Leaderboard.value_or(shared::FixedLeaderboard{});
  auto* own = base::FindBy(board.Entries, &shared::FixedLeaderboardEntry::UID, userId);
  if (own && isOldBoard) own->Count += added;
  after.Rank = interfaces::League::GetCurrentRank(board, userId);
  after.PromotionStatus = league.GetCurrentPromotionStatus(board, after.Rank);
  after.Leaderboard = std::move(board);
  if (before.Rank < 0) {
    before.Rank = after.Rank;
    before.PromotionStatus = after.PromotionStatus;
  }
  return after;
}

void MatchEndPopupLeagueInfoView::Init(const LeagueInfo& before, const LeagueInfo& after, int added) {
  playing.Stop();
  leagueInfoBefore = before;
  leagueInfoAfter = after;
  const auto league = leaguesService->GetLeague(before.LeagueId);
  const int division = league && league->ParticipantInfo ? league->ParticipantInfo->CurrentDivision : 0;
  DivisionIcon->SetItem(meta_ui::IconHelper::GetDivisionIcon(before.LeagueId, division));
  LeaguePointsText->InitWithIcon(before.LeaguePoints, "{0}", ItemConstants::LeaguePoint, true);
  AdditionalLeaguePointsText->InitWithIcon(added, added > 0 ? "+{0}" : "{0}", ItemConstants::LeaguePoint, true);
  AdditionalLeaguePointsText->GetNode().SetActive(false);
  ShowRank(before);
}

void MatchEndPopupLeagueInfoView::ShowRank(const LeagueInfo& info) {
  RankPlace->SetActive(info.Rank >= 0);
  LeagueRankWidget->Init(info.Rank, info.PromotionStatus, false);
}

void MatchEndPopupLeagueInfoView::Play() {
  if (!GetNode().IsActive()) return;
  LeaguePointsText->Animate(leagueInfoAfter.LeaguePoints, PlayTime);
  AdditionalLeaguePointsText->GetNode().SetActive(true);
  AdditionalLeaguePointsText->Animate(0, PlayTime);
  playing = base::CallAfter(*this, PlayTime, [this] { Complete(); });
}

void MatchEndPopupLeagueInfoView::Complete() {
  if (!GetNode().IsActive()) return;
  playing.Stop();
  LeaguePointsText->Animate(leagueInfoAfter.LeaguePoints, 0);
  AdditionalLeaguePointsText->GetNode().SetActive(false);
  ShowRank(leagueInfoAfter);
  MoveRank();
}

// Up for a better rank.
void MatchEndPopupLeagueInfoView::MoveRank() {
  constexpr float Power = 6;
  const int change = leagueInfoBefore.Rank - leagueInfoAfter.Rank;
  if (change == 0) return;
  engine::Node& rank = LeagueRankWidget->GetNode();
  engine::JumpTo(rank, rank.GetLocalPosition(), change > 0 ? Power : -Power, 1, 0.5f);
  leagueInfoBefore.Rank = leagueInfoAfter.Rank;
}

}  // namespace match
