#include "games/romme/screens/going_out_banner.h"

namespace romme {

void GoingOutBannerPresenter::OnLoaded() {
  for (const char* state : {"Win Banner", "Lost Banner", "Played Out Banner"})
    Animator->OnLeave(state, *this, [this] { Finish(); });
}

void GoingOutBannerPresenter::OnSetUiData() {
  const bool isWon = UiData->IsLocalPlayerRoundWinner;
  audioService->PlaySfx(isWon ? rommeAudioCatalog->LastCardWon : rommeAudioCatalog->LastCardLost);
  if (UiData->IsPlayedOut) {
    Animator->SetTrigger("PlayedOutBanner");
    return l10n->SetText(PlayedOutText.Get(),
                         isWon ? "CoreGame.PlayedOutNotification.OwnPlayer" : "CoreGame.PlayedOutNotification.Opponent",
                         {UiData->RoundWinnerName});
  }
  Animator->SetTrigger(isWon ? "WinBanner" : "LostBanner");
  l10n->SetText(
      isWon ? LocalPlayerText.Get() : OpponentText.Get(),
      isWon ? "CoreGame.LastCardDiscardedNotification.OwnPlayer" : "CoreGame.LastCardDiscardedNotification.Opponent",
      {UiData->RoundWinnerName});
}

void GoingOutBannerPresenter::Finish() {
  // A banner that was closed for a new round must not start the count of the old one.
  if (IsClosing()) return;
  Close();
  messageBus->Publish(RommeCoreGameBusMessages::GoingOutBannerAnimationFinished{});
}

}  // namespace romme
