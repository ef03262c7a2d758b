#include "games/maumau/logic/result_popups.h"

#include "interfaces/ui_canvas_list.h"

namespace maumau {

using interfaces::UiCanvasList;

namespace {

constexpr double RoundResultDelay = 2.5;

}  // namespace

void MauMauResultPopups::Initialize() {
  messageBus->Subscribe(*this, &MauMauResultPopups::OnShowIntermediateResult);
}

void MauMauResultPopups::OpenRoundResult(std::optional<base::TimePoint> timeToClose,
                                         std::function<void()> pressedContinueAction) {
  // The scores that the player was just reading would lie in front.
  uiSystem->Close(mauMauUiCatalog->RoundResultPopup, UiCanvasList::Popups);
  match::RoundResultPopupUiData data = GetScores();
  data.PressedContinueAction = std::move(pressedContinueAction);
  data.TimeToClose = timeToClose;
  delayedPopup->Open(mauMauUiCatalog->RoundResultPopup, UiCanvasList::GameplayPopups, std::move(data), RoundResultDelay,
                     false);
}

void MauMauResultPopups::OnShowIntermediateResult(const MauMauCoreGameMessages::ShowIntermediateResult&) {
  uiSystem->Open(mauMauUiCatalog->RoundResultPopup, UiCanvasList::Popups, GetScores());
}

match::RoundResultPopupUiData MauMauResultPopups::GetScores() const {
  const MauMauClientDataModel& match = *model->Data;
  const MauMauCoreGameScoreInfo& score = match.CurrentRound().ScoreInfo;
  match::RoundResultPopupUiData data;
  data.MatchModel = matchModel->shared_from_this();
  data.LocalPlayerIndex = match.LocalPlayerIndex;
  data.NumberOfRounds = match.NumberOfRounds;
  data.RoundIndex = match.RoundIndex;
  data.GamePlaces = score.GamePlaces;
  data.GameScores = score.GameScores;
  data.CardAmounts = match.CurrentRound().NumCardsOnPlayerHands;
  data.IsGameOver = score.IsGameOver;
  const int over = match.RoundIndex + (match.Phase < SimMauMauPhase::RoundOver ? 0 : 1);
  for (int index = 0; index < over; ++index) {
    const MauMauCoreGameScoreInfo& round = match.Round.at(static_cast<std::size_t>(index)).ScoreInfo;
    data.Rounds.push_back({round.RoundPlacement, round.RoundScores});
  }
  return data;
}

}  // namespace maumau
