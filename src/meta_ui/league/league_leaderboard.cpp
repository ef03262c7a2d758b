#include "meta_ui/league/league_leaderboard.h"

#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace meta_ui {

using shared::PromotionStatus;

namespace {

const char* DividerFor(PromotionStatus status) {
  switch (status) {
    case PromotionStatus::Up:
      return "league/DividerUp";
    case PromotionStatus::Standing:
      return "league/DividerStanding";
    case PromotionStatus::Down:
      return "league/DividerDown";
  }
  return "";
}

const char* SignFor(PromotionStatus status) {
  switch (status) {
    case PromotionStatus::Up:
      return "icons/promotion_up";
    case PromotionStatus::Down:
      return "icons/promotion_down";
    case PromotionStatus::Standing:
      break;
  }
  // Also for a status that only newer apps know.
  return "icons/promotion_standing";
}

}  // namespace

void LeagueRankWidget::Init(int rank, PromotionStatus promoStatus, bool useLongText) {
  const std::string number = shell::GetFormattedNumber(rank + 1);
  RankText->SetText(useLongText ? l10n->GetText("Generic.Rank", {number}) : number);
  Image->SetSprite(SignFor(promoStatus));
}

void LeagueRankItemView::Init(const shared::FixedLeaderboardEntry& entry, int rank, PromotionStatus promoStatus,
                              const std::vector<shared::Item>& rewards) {
  userId = entry.UID;
  PlayerNameText->SetText(entry.Name);
  PlayerScoreText->SetText(
      shell::LocaKeyHelper::GetItemIconAmountText(shared::ItemConstants::LeaguePoint, entry.Count));
  PlacementIconWidget->Init(rank);
  LeagueRankWidget->Init(rank, promoStatus, false);
  ItemListWidget->FillList(rewards);
  AvatarWidget->SetAvatar(entry.Avatar, 0, "");
}

void LeagueLeaderboardWidget::Init(const interfaces::League& league, int division,
                                   const shared::FixedLeaderboard& leaderboard, const std::string& headerTextKey,
                                   const std::vector<shared::Item>* wonRewards) {
  Clear();
  const shared::LeagueDivisionDefinition& definition = league.GetDivision(division);
  const auto entries = leaderboard.GetOrderedEntries();
  const int count = static_cast<int>(entries.size());
  std::optional<PromotionStatus> shownStatus;
  for (int rank = 0; rank < count; ++rank) {
    const auto& entry = entries[static_cast<std::size_t>(rank)];
    const auto status = shared::LeagueExtensions::GetPromotionStatus(definition, rank, count);
    if (rank == 0) l10n->SetText(AddRow("league/ListHeader").GetInChildren<engine::Text>(true), headerTextKey);
    if (shownStatus != status) AddRow(DividerFor(status));
    shownStatus = status;
    const bool isOwn = entry.UID == league.UserId;
    engine::Node& row = AddRow(isOwn ? "league/OwnRow" : "league/Row");
    const auto rewards =
        isOwn && wonRewards ? *wonRewards : shared::LeagueExtensions::GetRewardsForRank(definition, rank);
    row.GetInChildren<LeagueRankItemView>(true)->Init(entry, rank, status, rewards);
    if (!isOwn) continue;
    SetOwnRow(row);
    for (engine::Node* copy : GetStickyRows())
      copy->GetInChildren<LeagueRankItemView>(true)->Init(entry, rank, status, rewards);
  }
  ShowOwnRow().Forget();
}

}  // namespace meta_ui
