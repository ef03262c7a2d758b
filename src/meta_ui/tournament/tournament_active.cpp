#include "meta_ui/tournament/tournament_active.h"

#include "interfaces/blimp_messages.h"
#include "interfaces/timers.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shared/design/item_list.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"
#include "shell/widgets/scroll_helpers.h"

namespace meta_ui {

using interfaces::TournamentInfo;
using shared::ItemConstants;
using shared::ItemListExtensions;
using shared::TournamentExtensions;
using shell::LocaKeyHelper;

void TournamentGameView::Init(int gameIndex, const shared::TournamentGame& game,
                              const shared::TournamentGameProgress* progress) {
  GameNumber->SetText(shell::GetFormattedNumber(gameIndex + 1));
  const auto* trophy = ItemListExtensions::GetItem(game.Rewards, ItemConstants::TournamentTrophy);
  const bool isLost = progress && progress->Rank != 0;
  TrophyRewardContainer->SetActive(trophy && !isLost);
  if (LostContainer) LostContainer->SetActive(isLost);
  if (trophy) TrophyRewardText->SetText(LocaKeyHelper::GetItemIconAmountText(*trophy));
  if (PointsText && progress) {
    l10n->SetText(PointsText.Get(), "TournamentsScreen.Active.Tile.Points",
                  {shell::GetFormattedNumber(progress->Score)});
  }
}

void TournamentActivePresenter::OnFirstFrame() {
  RestartButton->Clicked.Subscribe(*this, [this] { AskToRestart(); });
}

void TournamentActivePresenter::OnEnabled() {
  messageBus->Subscribe<interfaces::TournamentMessages::LeaderboardUpdated>(*this, [this](const auto&) {
    if (tournamentInfo) RefreshScores();
  });
  messageBus->Subscribe<interfaces::TickMessages::EverySecond>(*this, [this](const auto&) {
    if (tournamentInfo) ShowWhatIsTooLate();
  });
}

void TournamentActivePresenter::Show(std::shared_ptr<const TournamentInfo> newTournamentInfo) {
  tournamentInfo = std::move(newTournamentInfo);
  HeadlineText->SetKey(LocaKeyHelper::GetTrophyName(tournamentInfo->GetTrophyId()));
  EndsInTimer->SetEndTime(tournamentInfo->Tournament->EndTime, "Generic.EndsIn");
  RestartButton->SetButtonActive(IsComplete());
  ShowRestartReminder(IsComplete() && TournamentExtensions::RestartPossible(
                                          *tournamentInfo->Tournament, base::MainLoop::Current().GetClock().UtcNow()));
  CollectionsTableDropWidget->Init(tournamentInfo->Definition.TableGroupId,
                                   TournamentInfo::GetTournamentTableId(tournamentInfo->GetSegmentIndex()));
  CollectionsRewardsContainer->SetActive(CollectionsTableDropWidget->IsVisible());
  RefreshScores();
  ShowGames();
  ShowWhatIsTooLate();
}

void TournamentActivePresenter::ShowWhatIsTooLate() {
  const base::TimePoint now = base::MainLoop::Current().GetClock().UtcNow();
  const auto& tournament = *tournamentInfo->Tournament;
  const bool hasPlayed = !tournamentInfo->Progress->GameProgresses.empty();
  RestartButton->SetButtonDisabled(!hasPlayed || !TournamentExtensions::RestartPossible(tournament, now));
  // A tap still says why.
  RestartButton->SetInteractable(hasPlayed);
  for (const TournamentGameView* game : gameViews) {
    if (!game->Button) continue;
    game->Button->SetButtonDisabled(!TournamentExtensions::GameStartPossible(tournament, now));
    game->Button->SetInteractable(true);
  }
  const bool canPlayOn = TournamentExtensions::RestartPossible(tournament, now) ||
                         (!IsComplete() && TournamentExtensions::GameStartPossible(tournament, now));
  ShowNextTournament(canPlayOn ? nullptr : tournamentsService->GetNextTournament().get());
}

void TournamentActivePresenter::ShowNextTournament(const TournamentInfo* next) {
  if (next && !NextTournament->IsActive())
    NextStartTimer->SetEndTime(next->Tournament->StartTime, "TournamentsScreen.Active.NextStartsIn");
  NextTournament->SetActive(next != nullptr);
}

void TournamentActivePresenter::RefreshScores() {
  const auto& progress = *tournamentInfo->Progress;
  const bool hasAnyProgress = TournamentExtensions::HasAnyProgress(progress);
  const int rank = tournamentsService->GetCurrentRank(tournamentInfo->TournamentId);
  const auto rewards = tournamentInfo->GetRewardForRank(rank);
  const auto* chips = ItemListExtensions::GetItem(rewards, ItemConstants::SC);
  CurrentScoreText->SetText(progress.GameProgresses.empty()
                                ? "-"
                                : shell::GetFormattedNumber(TournamentExtensions::GetCurrentScore(progress)));
  BestScoreText->SetText(hasAnyProgress
                             ? l10n->GetText("TournamentsScreen.Active.BestScore",
                                             {shell::GetFormattedNumber(TournamentExtensions::GetBestScore(progress))})
                             : "-");
  CurrentRankText->SetText(tournamentsService->GetRankText(
      rank, TournamentExtensions::GetMaxRewardPlace(tournamentInfo->Definition), hasAnyProgress));
  CurrentScRewardText->SetText(hasAnyProgress && chips ? LocaKeyHelper::GetItemIconAmountText(*chips) : "-");
}

void TournamentActivePresenter::ShowGames() {
  TimeLineScrollRect->GetContent().DestroyChildren();
  gameViews.clear();
  const auto& played = tournamentInfo->Progress->GameProgresses;
  const auto& games = tournamentInfo->Definition.Games;
  for (std::size_t game = 0; game < games.size(); ++game) {
    const bool isPlayed = game < played.size();
    const bool isNext = game == played.size();
    const char* view = isPlayed ? "tournament/PreviousGame" : isNext ? "tournament/CurrentGame" : "tournament/NextGame";
    auto& tile = *viewLoader->Build(view, TimeLineScrollRect->GetContent()).Get<TournamentGameView>();
    const int index = static_cast<int>(game);
    tile.Init(index, games[game], isPlayed ? &played[game] : nullptr);
    if (tile.Button) {
      tile.Button->SetButtonActive(true);
      tile.Button->Clicked.Subscribe(
          *this, [this, index] { tournamentsService->PlayTournamentGame(tournamentInfo->TournamentId, index); });
    }
    gameViews.push_back(&tile);
  }
  ScrollToCurrentGame().Forget();
}

base::Routine TournamentActivePresenter::ScrollToCurrentGame() {
  co_await base::EndOfFrame();
  if (gameViews.empty()) co_return;
  const std::size_t current = std::min(tournamentInfo->Progress->GameProgresses.size(), gameViews.size() - 1);
  const engine::Node& tile = gameViews[current]->GetNode();
  shell::ScrollRectExtensions::ScrollToCenter(*TimeLineScrollRect, tile, 0, shell::ScrollRectAxis::Horizontal);
}

engine::Node* TournamentActivePresenter::GetFlyingRewardSource(int gameIndex) const {
  const auto index = static_cast<std::size_t>(gameIndex);
  return index < gameViews.size() ? &gameViews[index]->GetFlyingRewardSource() : nullptr;
}

void TournamentActivePresenter::AskToRestart() {
  if (!tournamentInfo || tournamentInfo->Progress->GameProgresses.empty()) return;
  if (!TournamentExtensions::RestartPossible(*tournamentInfo->Tournament,
                                             base::MainLoop::Current().GetClock().UtcNow())) {
    return messageBus->PublishOnMainThread(
        interfaces::BlimpMessages::Show{{}, l10n->GetText("Tournaments.Message.ToLateToRestart")});
  }
  uiSystem->Open(uiCatalog->TournamentRestartPopup, interfaces::UiCanvasList::Popups,
                 interfaces::TournamentRestartPopupUiData{{}, tournamentInfo});
}

}  // namespace meta_ui
