#include "meta_ui/tournament/tournament_popups.h"

#include "interfaces/flying_rewards.h"
#include "shared/design/item_list.h"
#include "shared/design/level_up_helper.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace meta_ui {

using interfaces::FlyingRewardsMessages;
using interfaces::FlyingRewardsStyle;
using interfaces::TournamentEndPopupUiData;
using shared::ItemConstants;
using shared::ItemListExtensions;
using shared::TournamentExtensions;
using shell::LocaKeyHelper;

namespace {

// From the fourth place on there is no medal, and what is beside it moves to the middle.
void ShowMedal(PlacementIconWidget& medal, int rank) {
  medal.Init(rank);
  medal.GetNode().SetActive(medal.IsShown());
}

}  // namespace

void TournamentEndPopupResultPresenter::Show(const TournamentEndPopupUiData& end, bool firstTime) {
  const auto& [hasJoined, hasRanked, finalRank, finalScore, totalRanks, rewards] = end.TournamentResult;
  if (hasRanked) {
    l10n->SetText(ResultText.Get(), "TournamentEndPopup.Rank",
                  {tournamentsService->GetRankText(finalRank, totalRanks, hasRanked)});
  } else {
    l10n->SetText(ResultText.Get(), "TournamentEndPopup.NotPlayed");
  }
  ShowMedal(*PlacementIconWidget, hasRanked ? finalRank : -1);
  const std::string& trophyId = end.TournamentProgress.TrophyId;
  l10n->SetText(HeaderText.Get(), "TournamentEndPopup.Header", {l10n->GetText(LocaKeyHelper::GetTrophyName(trophyId))});
  if (const auto* trophy = trophyCollectionService->GetTrophyDefinition(trophyId))
    TrophyWidget->Init(*trophy, trophyCollectionService->GetMyTrophyProgress(trophyId));
  messageBus->Publish(FlyingRewardsMessages::ClearTargets{});
  ItemListWidget->FillList(rewards);
  Confetti->SetActive(!rewards.empty());
  TapToCloseInfo->SetKey(rewards.empty() ? "Generic.TapToClose" : "Generic.TapToCollect");
  Celebration->SetTrigger("Start");
  TapToCloseInfo->GetNode().SetActive(!firstTime);
  hint.Stop();
  if (firstTime) hint = base::CallAfter(*this, 2, [this] { TapToCloseInfo->GetNode().SetActive(true); });
}

void TournamentEndPopupResultPresenter::HideHint() {
  hint.Stop();
  TapToCloseInfo->GetNode().SetActive(false);
}

bool TournamentEndPopupResultPresenter::PrepareTrophy(const TournamentEndPopupUiData& end) {
  const auto* won = ItemListExtensions::GetItem(end.TournamentResult.Rewards, ItemConstants::TournamentTrophy);
  const std::string& trophyId = end.TournamentProgress.TrophyId;
  const auto* definition = won ? trophyCollectionService->GetTrophyDefinition(trophyId) : nullptr;
  if (!definition) return false;
  // As it was shown: the service may have credited the cups meanwhile.
  const auto& shown = TrophyWidget->TrophyProgress();
  const shared::TrophyLevel before = shown ? shown->TrophyLevel : shared::TrophyLevel{};
  std::vector<int> pointsToNextLevel;
  for (const auto& level : definition->Levels) pointsToNextLevel.push_back(level.PointsToNextLevel);
  const auto after =
      shared::LevelUpHelper::GetLevelUpResult(before.Level - 1, before.Points, won->Amount, pointsToNextLevel);
  TrophyWidget->InitForAnimation(*definition, before, {after.NewLevel, after.NewPoints});
  return true;
}

// Rewards fly half a second apart; a cup grows a second after its flight began.
base::Routine TournamentEndPopupResultPresenter::Collect(TournamentEndPopupUiData end) {
  constexpr double Step = 0.5;
  const bool grows = PrepareTrophy(end);
  double growth = 0;
  int flights = 0;
  for (ItemBoxWidget* box : ItemListWidget->ListItems()) {
    const shared::Item& item = box->GetItem();
    const bool isTrophy = item.Id == ItemConstants::TournamentTrophy;
    if (item.Amount < 1 || !(isTrophy || item.Id == ItemConstants::SC || item.Id == ItemConstants::HC)) continue;
    const engine::Handle<engine::Node> start = box->GetNode();
    if (isTrophy) {
      messageBus->Publish(
          FlyingRewardsMessages::ShowTransforms{{}, item, start, *TrophyRewardTarget, FlyingRewardsStyle::MultipleFew});
      if (grows) base::CallAfter(*this, 1, [this] { TrophyWidget->Play(); }).Forget();
      growth += 2;
    } else {
      messageBus->Publish(
          FlyingRewardsMessages::ShowDefaultOnTargets{{}, item, start, FlyingRewardsStyle::MultipleFew});
    }
    ++flights;
    co_await base::RealSeconds(Step);
  }
  if (flights > 0) co_await base::RealSeconds(growth + 2);
}

base::Task<> TournamentEndPopupLeaderboardPresenter::Show(std::string tournamentId) {
  LeaderboardWidget->GetNode().SetActive(false);
  const auto leaderboard = co_await tournamentsService->GetLeaderboard(tournamentId, false);
  const auto tournament = tournamentsService->GetTournament(tournamentId);
  if (leaderboard.Entries.empty() || !tournament || !tournament->Progress) co_return;
  LeaderboardWidget->GetNode().SetActive(true);
  LeaderboardWidget->Init(leaderboard, *tournament->Progress, static_cast<int>(tournament->Definition.Games.size()));
}

void TournamentEndPopupPresenter::OnLoaded() {
  ResultPresenter->CloseButton->Clicked.Subscribe(*this, [this] { Claim().Forget(); });
  ResultPresenter->LeaderboardButton->Clicked.Subscribe(*this, [this] { ShowLeaderboard(); });
  LeaderboardPresenter->CloseButton->Clicked.Subscribe(*this, [this] { ShowResult(false); });
}

void TournamentEndPopupPresenter::OnSetUiData() {
  isClaiming = false;
  ShowResult(true);
}

void TournamentEndPopupPresenter::ShowResult(bool firstTime) {
  LeaderboardPresenter->GetNode().SetActive(false);
  ResultPresenter->GetNode().SetActive(true);
  ResultPresenter->Show(*UiData, firstTime);
}

void TournamentEndPopupPresenter::ShowLeaderboard() {
  if (isClaiming) return;
  ResultPresenter->GetNode().SetActive(false);
  LeaderboardPresenter->GetNode().SetActive(true);
  LeaderboardPresenter->Show(UiData->TournamentId).Forget();
}

// A prize that could not be booked doesn't fly: the popup comes back later.
base::Task<> TournamentEndPopupPresenter::Claim() {
  if (std::exchange(isClaiming, true)) co_return;
  ResultPresenter->HideHint();
  const auto reply = co_await tournamentsFunctions->ClaimTournamentReward({.TournamentId = UiData->TournamentId});
  if (reply && reply->ErrorCode == shared::RequestErrorCode::Success) co_await ResultPresenter->Collect(*UiData);
  Close();
  trophyCollectionService->CheckPendingTrophyRankUps(true).Forget();
}

void TournamentResultPopupPresenter::OnLoaded() {
  for (const auto* button : {&CloseButton, &ContinueButton}) (*button)->Clicked.Subscribe(*this, [this] { Close(); });
}

void TournamentResultPopupPresenter::OnSetUiData() {
  const auto& tournament = *UiData->TournamentInfo;
  const int rank = tournamentsService->GetCurrentRank(tournament.TournamentId);
  const std::size_t games = tournament.Definition.Games.size();
  ShowMedal(*PlacementIconWidget, rank);
  RankText->SetText(tournamentsService->GetRankText(rank,
                                                    TournamentExtensions::GetMaxRewardPlace(tournament.Definition),
                                                    TournamentExtensions::HasAnyProgress(*tournament.Progress)));
  ScoreText->SetText(shell::GetFormattedNumber(TournamentExtensions::GetBestScore(*tournament.Progress)));
  GamesPlayedText->SetText(fmt::format("{}/{}", games, games));
  ItemListWidget->FillList(tournament.GetRewardForRank(rank));
  const bool canRestart =
      TournamentExtensions::RestartPossible(*tournament.Tournament, base::MainLoop::Current().GetClock().UtcNow());
  InfoText->SetKey(canRestart ? "TournamentResultPopup.Info" : "Tournaments.Message.ToLateToRestart");
}

bool TournamentResultPopupPresenter::BackButtonPressed() {
  Close();
  return true;
}

void TournamentRestartPopupPresenter::OnLoaded() {
  CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  RestartButton->Clicked.Subscribe(*this, [this] {
    Close();
    tournamentsService->RestartTournament(UiData->TournamentInfo->TournamentId);
  });
}

void TournamentRestartPopupPresenter::OnBeforeOpen() {
  messageBus->Subscribe<interfaces::TournamentMessages::TournamentUpdated>(WhileOpen(), [this](const auto&) {
    const auto now = base::MainLoop::Current().GetClock().UtcNow();
    if (UiData && !TournamentExtensions::RestartPossible(*UiData->TournamentInfo->Tournament, now)) Close();
  });
}

void TournamentRestartPopupPresenter::OnSetUiData() {
  const auto& tournament = *UiData->TournamentInfo;
  TrophyIcon->SetItem(IconHelper::GetTrophyIcon(tournament.GetTrophyId()));
  l10n->SetText(CopyText.Get(), "TournamentRestartPopup.Copy",
                {shell::GetFormattedNumber(TournamentExtensions::GetBestScore(*tournament.Progress))});
  if (const auto* segment = tournament.GetSegmentDefinition())
    RestartButton->SetLabelPlain(GetPriceText(segment->RestartCost, *l10n));
}

bool TournamentRestartPopupPresenter::BackButtonPressed() {
  Close();
  return true;
}

}  // namespace meta_ui
