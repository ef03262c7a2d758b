#include "meta_ui/tournament/tournament_pages.h"

#include <algorithm>
#include <utility>

#include "interfaces/blimp_messages.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"
#include "shell/widgets/scroll_helpers.h"

namespace meta_ui {

using interfaces::TournamentInfo;
using shared::TournamentExtensions;
using shared::TournamentState;
using shell::LocaKeyHelper;

namespace {

base::TimePoint Now() {
  return base::MainLoop::Current().GetClock().UtcNow();
}

}  // namespace

void TournamentJoinTileView::OnFirstFrame() {
  GetNode().Get<engine::Button>()->Clicked.Subscribe(*this, [this] { OnTap(); });
  Button->Clicked.Subscribe(*this, [this] {
    if (tournamentInfo && tournamentInfo->GetState(Now()) == TournamentState::Running && !tournamentInfo->HasJoined())
      tournamentsService->JoinTournament(tournamentInfo->TournamentId);
  });
}

void TournamentJoinTileView::OnTap() {
  if (!tournamentInfo || tournamentInfo->CanBeJoined(Now())) return;
  const bool isEarly = tournamentInfo->GetState(Now()) < TournamentState::Running;
  messageBus->PublishOnMainThread(interfaces::BlimpMessages::Show{
      {}, l10n->GetText(isEarly ? "Tournaments.Message.NotStartedYet" : "Tournaments.Message.ToLateToStartJoin")});
}

void TournamentJoinTileView::Init(std::shared_ptr<const TournamentInfo> newTournamentInfo) {
  tournamentInfo = std::move(newTournamentInfo);
  const auto& definition = tournamentInfo->Definition;
  HeadlineText->SetKey(LocaKeyHelper::GetTrophyName(tournamentInfo->GetTrophyId()));
  TrophyIcon->SetItem(IconHelper::GetTrophyIcon(tournamentInfo->GetTrophyId()));
  ItemListWidget->FillList(
      TournamentExtensions::GetScaledRewardForRank(definition, 0, tournamentInfo->GetSegmentIndex()));
  CollectionsTableDropWidget->Init(definition.TableGroupId,
                                   TournamentInfo::GetTournamentTableId(tournamentInfo->GetSegmentIndex()));
  CollectionsRewardsContainer->SetActive(CollectionsTableDropWidget->IsVisible());
  l10n->SetText(GameCountText.Get(), "TournamentsScreen.Join.Tile.GameCount", {std::to_string(definition.Games.size())},
                static_cast<int>(definition.Games.size()));
  if (!definition.Games.empty()) RulesText->SetKey(LocaKeyHelper::GetRuleSetNameKey(definition.Games.front().RuleSet));
  ShowState();
}

void TournamentJoinTileView::ShowState() {
  const TournamentState state = tournamentInfo->GetState(Now());
  Button->ClearLabel();
  if (state == TournamentState::Teasing) {
    LayerComposition->SetActiveLayer("StartingSoon");
    TimerWidget->SetEndTime(tournamentInfo->Tournament->StartTime, "Generic.StartsIn");
  } else if (state == TournamentState::Running) {
    LayerComposition->SetActiveLayer(tournamentInfo->CanBeJoined(Now()) ? "Join" : "TooLate");
    TimerWidget->SetEndTime(tournamentInfo->Tournament->EndTime, "Generic.EndsIn");
    if (const auto* segment = tournamentInfo->GetSegmentDefinition())
      Button->SetLabelPlain(GetPriceText(segment->EntryCost, *l10n));
  } else {
    LayerComposition->SetActiveLayer("Ended");
    TimerWidget->SetText("");
  }
  const auto* profile = playerProfileService->MyPublicProfile();
  const int minLevel = tournamentInfo->Definition.MinLevel;
  if (profile && profile->Level >= minLevel) return;
  LayerComposition->SetActiveLayer("Locked");
  l10n->SetText(LockedText.Get(), "TournamentsScreen.Join.Tile.MinLevel", {std::to_string(minLevel)});
}

void TournamentJoinPresenter::Show() {
  ListContainer->DestroyChildren();
  const auto tournaments = tournamentsService->GetVisibleTournaments();
  NoAvailableTournamentsContainer->SetActive(tournaments.empty());
  TournamentsContainer->SetActive(!tournaments.empty());
  const bool isAnyToJoin =
      std::ranges::any_of(tournaments, [](const auto& one) { return Now() <= one->Tournament->LastJoinTime; });
  InfoText->SetKey(isAnyToJoin ? "TournamentsScreen.Join.Info" : "TournamentsScreen.Join.NextSoon");
  for (const auto& tournament : tournaments)
    viewLoader->Build("tournament/JoinTile", *ListContainer).Get<TournamentJoinTileView>()->Init(tournament);
}

void TournamentLeaderboardPresenter::Show(std::shared_ptr<const TournamentInfo> tournament) {
  ContentContainer->SetActive(tournament != nullptr);
  NoActiveTournamentContainer->SetActive(tournament == nullptr);
  NoGamesPlayedYetContainer->SetActive(false);
  if (tournament) ShowLeaderboard(std::move(tournament)).Forget();
}

base::Task<> TournamentLeaderboardPresenter::ShowLeaderboard(std::shared_ptr<const TournamentInfo> tournament) {
  const int request = ++requests;
  // The ranking of another tournament goes at once; that of this one stays until the new one is there.
  if (std::exchange(shownTournamentId, tournament->TournamentId) != tournament->TournamentId)
    LeaderboardWidget->GetNode().SetActive(false);
  const auto leaderboard = co_await tournamentsService->GetLeaderboard(tournament->TournamentId, false);
  if (request != requests) co_return;
  const bool isEmpty = leaderboard.Entries.empty();
  LeaderboardWidget->GetNode().SetActive(!isEmpty);
  NoGamesPlayedYetContainer->SetActive(isEmpty);
  if (isEmpty || !tournament->Progress) co_return;
  LeaderboardWidget->Init(leaderboard, *tournament->Progress, static_cast<int>(tournament->Definition.Games.size()));
}

void TournamentRewardItemView::Init(const shared::TournamentRewardRange& rewardRange,
                                    const std::vector<shared::Item>& rewards) {
  const std::string first = shell::GetFormattedNumber(rewardRange.MinPlace);
  PlacementIconWidget->Init(rewardRange.MinPlace - 1);
  RangeText->SetText(rewardRange.MinPlace == rewardRange.MaxPlace
                         ? first
                         : first + "–" + shell::GetFormattedNumber(rewardRange.MaxPlace));
  FillRewards(rewards);
}

void TournamentRewardItemView::Init(int pityPlace, const std::vector<shared::Item>& rewards) {
  PlacementIconWidget->Hide();
  RangeText->SetText(std::to_string(pityPlace) + "+");
  FillRewards(rewards);
}

void TournamentRewardItemView::FillRewards(const std::vector<shared::Item>& rewards) {
  const auto* profile = playerProfileService->MyPublicProfile();
  if (AvatarWidget && profile) AvatarWidget->SetAvatar(profile->Avatar, profile->Level, profile->Region);
  for (std::size_t place = 0; place < RewardText.size(); ++place) {
    const bool isThere = place < rewards.size();
    RewardText[place].GetNode().SetActive(isThere);
    if (isThere) RewardText[place].SetText(LocaKeyHelper::GetItemIconAmountText(rewards[place]));
  }
}

void TournamentRewardsPresenter::Show(const TournamentInfo* tournament) {
  ContentContainer->SetActive(tournament != nullptr);
  NoAvailableTournamentsContainer->SetActive(tournament == nullptr);
  ListScrollRect->GetContent().DestroyChildren();
  if (!tournament || !tournament->HasSegmentAssigned()) return;
  l10n->SetText(HeaderText.Get(), "TournamentsScreen.Rewards.Header",
                {l10n->GetText(LocaKeyHelper::GetTrophyName(tournament->GetTrophyId()))});
  const auto& definition = tournament->Definition;
  const int segment = tournament->GetSegmentIndex();
  const int rank = tournamentsService->GetCurrentRank(tournament->TournamentId);
  for (const auto& range : definition.Rewards) {
    AddRow(rank >= 0 && TournamentExtensions::IsRankInRewardRange(range, rank))
        .Init(range, TournamentExtensions::GetScaledRewardForRank(definition, range.MinPlace - 1, segment));
  }
  if (!definition.PityPrize.empty()) {
    AddRow(TournamentExtensions::GetsPityPrize(*tournament->Progress, rank))
        .Init(TournamentExtensions::GetMaxRewardPlace(definition) + 1,
              TournamentExtensions::GetScaledPityPrize(definition, segment));
  }
  ShowOwnRow().Forget();
}

TournamentRewardItemView& TournamentRewardsPresenter::AddRow(bool isOwn) {
  engine::Node& row =
      viewLoader->Build(isOwn ? "tournament/OwnRewardRow" : "tournament/RewardRow", ListScrollRect->GetContent());
  if (isOwn) ownRow = row;
  return *row.GetInChildren<TournamentRewardItemView>(true);
}

base::Routine TournamentRewardsPresenter::ShowOwnRow() {
  co_await base::EndOfFrame();
  if (ownRow) {
    shell::ScrollRectExtensions::ScrollToCenter(*ListScrollRect, *ownRow, 0, shell::ScrollRectAxis::Vertical);
  }
}

}  // namespace meta_ui
