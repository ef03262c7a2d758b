#include "meta_ui/tournament/tournament_leaderboard.h"

#include "shell/texts/text_format.h"

namespace meta_ui {

using shared::TopLeaderboardEntry;
using shared::TopLeaderboardExtensions;
using shared::TournamentExtensions;

namespace {

constexpr const char* GameCount = "GameCount";

}  // namespace

void TournamentRankItemView::Init(const TopLeaderboardEntry& entry, int rank, int totalGames,
                                  const std::string& rankPattern) {
  userId = entry.Uid;
  PlayerNameText->SetText(entry.Name);
  PlayerScoreText->SetText(shell::GetFormattedNumber(entry.Score));
  const auto games = entry.ExtraInfo.find(GameCount);
  if (games != entry.ExtraInfo.end()) PlayedGamesText->SetText(fmt::format("{}/{}", games->second, totalGames));
  PlacementIconWidget->Init(rank);
  // The medal already shows the rank.
  RankText->SetText(
      PlacementIconWidget->IsShown() ? "" : shell::FormatText(rankPattern, {shell::GetFormattedNumber(rank + 1)}));
  AvatarWidget->SetAvatar(entry.Avatar, 0, "");
}

void TournamentLeaderboardWidget::Init(const shared::TopLeaderboard& leaderboard,
                                       const shared::TournamentProgress& progress, int totalGames) {
  Clear();
  AddRow("tournament/ListHeader");
  const std::string ownId = firebaseService->GetCurrentUserId();
  const auto entries = TopLeaderboardExtensions::GetOrderedEntries(leaderboard);
  const auto ranks = TopLeaderboardExtensions::GetRanks(leaderboard);
  bool isListed = false;
  for (std::size_t place = 0; place < entries.size(); ++place) {
    const bool isOwn = entries[place].Uid == ownId;
    engine::Node& row = AddRow(isOwn ? "tournament/OwnRow" : "tournament/Row");
    row.GetInChildren<TournamentRankItemView>(true)->Init(entries[place], ranks[place], totalGames, "{0}");
    if (!isOwn) continue;
    isListed = true;
    SetOwnRow(row);
    for (engine::Node* copy : GetStickyRows())
      copy->GetInChildren<TournamentRankItemView>(true)->Init(entries[place], ranks[place], totalGames, "{0}");
  }
  if (!isListed && TournamentExtensions::HasAnyProgress(progress)) ShowBelowTheList(leaderboard, progress, totalGames);
  ShowOwnRow().Forget();
}

void TournamentLeaderboardWidget::ShowBelowTheList(const shared::TopLeaderboard& leaderboard,
                                                   const shared::TournamentProgress& progress, int totalGames) {
  const auto* profile = playerProfileService->MyPublicProfile();
  const auto rows = GetStickyRows();
  if (!profile || rows.empty()) return;
  TopLeaderboardEntry own{.Uid = firebaseService->GetCurrentUserId(),
                          .Name = profile->PlayerName,
                          .Avatar = profile->Avatar,
                          .Score = TournamentExtensions::GetBestScore(progress)};
  own.ExtraInfo[GameCount] = std::to_string(TournamentExtensions::GetBestScoreGameCount(progress, totalGames));
  rows.back()->GetInChildren<TournamentRankItemView>(true)->Init(own, leaderboard.MaxEntries, totalGames, "{0}+");
  KeepBottomRow();
}

}  // namespace meta_ui
