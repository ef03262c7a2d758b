#include "meta_ui/gifts/stand_in_video.h"

namespace meta_ui {

void StandInVideoPresenter::OnLoaded() {
  CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
}

void StandInVideoPresenter::OnSetUiData() {
  Count(Length);
}

void StandInVideoPresenter::Count(int secondsLeft) {
  CountText->SetText(std::to_string(secondsLeft));
  if (secondsLeft > 0) {
    base::CallAfter(WhileOpen(), 1, [this, secondsLeft] { Count(secondsLeft - 1); }).Forget();
    return;
  }
  if (UiData && UiData->RewardAction) UiData->RewardAction();
  Close();
}

void StandInVideoPresenter::OnClosed() {
  if (!UiData) return;
  if (const auto closed = std::exchange(UiData->ClosedAction, nullptr)) closed();
}

bool StandInVideoPresenter::BackButtonPressed() {
  Close();
  return true;
}

}  // namespace meta_ui
