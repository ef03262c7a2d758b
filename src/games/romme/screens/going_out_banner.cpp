#include "games/romme/screens/going_out_banner.h"

namespace romme {

void GoingOutBannerPresenter::OnLoaded() {
  for (const char* state : {"Win Banner", "Lost Banner"}) Animator->OnLeave(state, *this, [this] { Finish(); });
}

void GoingOutBannerPresenter::OnSetUiData() {
  const bool isWon = UiData->IsLocalPlayerRoundWinner;
  Animator->SetTrigger(isWon ? "WinBanner" : "LostBanner");
  audioService->PlaySfx(isWon ? rommeAudioCatalog->LastCardWon : rommeAudioCatalog->LastCardLost);
  l10N->SetText(
      isWon ? LocalPlayerText.Get() : OpponentText.Get(),
      isWon ? "CoreGame.LastCardDiscardedNotification.OwnPlayer" : "CoreGame.LastCardDiscardedNotification.Opponent",
      {UiData->RoundWinnerName});
}

void GoingOutBannerPresenter::Finish() {
  // A banner that was closed for a new round has nothing to say any more.
  if (IsClosing()) return;
  Close();
  messageBus->Publish(RommeCoreGameBusMessages::GoingOutBannerAnimationFinished{});
}

}  // namespace romme
