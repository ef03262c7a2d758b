#include "shell/screens/age_verification.h"

#include "engine/motion/node_tweens.h"
#include "interfaces/blimp_messages.h"

namespace shell {

using interfaces::BlimpMessages;

void AgeVerificationPanel::Show() {
  GetNode().SetActive(true);
  engine::CanvasGroup& group = engine::GroupOf(GetNode());
  group.Alpha = 0;
  engine::FadeTo(group, 1, 0.16f);
  OnShown();
}

void AgeVerificationPanel::Hide() {
  GetNode().SetActive(false);
  OnHidden();
}

void AgeVerificationDescriptionPresenter::OnLoaded() {
  OkButton->Clicked.Subscribe(*this, [this] { ageVerificationScreen->ShowInput(); });
}

void AgeVerificationInputPresenter::OnLoaded() {
  Button0->Pressed.Subscribe(*this, [this] { Enter(0); });
  for (std::size_t index = 0; index < Button.size(); ++index) {
    Button[index].Pressed.Subscribe(*this, [this, digit = static_cast<int>(index) + 1] { Enter(digit); });
  }
  ClearButton->Pressed.Subscribe(*this, [this] { SetAge(0); });
  OkButton->Clicked.Subscribe(*this, [this] {
    if (OkButton->IsButtonActive()) Confirm();
  });
}

void AgeVerificationInputPresenter::OnShown() {
  ageToLowCount = 0;
  SetAge(0);
  tracker->EnterScreen(TrackingScreenName, "");
}

void AgeVerificationInputPresenter::Enter(int digit) {
  if (age < 100) SetAge(age * 10 + digit);
}

void AgeVerificationInputPresenter::SetAge(int newAge) {
  age = newAge;
  const bool hasInput = age > 0;
  EnterAgeText->GetNode().SetActive(!hasInput);
  CurrentInput->SetActive(hasInput);
  CurrentInputText->SetText(std::to_string(age));
  for (ActivatableButton* button : {OkButton.Get(), ClearButton.Get(), Button0.Get()})
    button->SetButtonActive(hasInput);
}

void AgeVerificationInputPresenter::Confirm() {
  if (age < ageVerificationService->GetMinAge()) {
    OnAgeTooLow();
  } else {
    ageVerificationScreen->CloseScreen();
    tracker->ScreenAction(TrackingScreenName, "CorrectAge");
  }
  SetAge(0);
}

void AgeVerificationInputPresenter::OnAgeTooLow() {
  if (ageToLowCount++ >= ageVerificationService->GetMaxWrongTries()) {
    ageVerificationScreen->ShowTimeout();
    return;
  }
  messageBus->Publish(BlimpMessages::Show{
      {}, l10n->GetText("AgeVerificationScreen.Input.AgeToLow"), BlimpMessages::Show::Position::Top});
  tracker->ScreenAction(TrackingScreenName, "AgeToLow");
}

void AgeVerificationTimeoutPresenter::OnShown() {
  waiting.Stop();
  waiting = CountDown();
  tracker->EnterScreen("AgeVerificationTimeout", "");
}

// Counts by itself: TickService, which moves other count-downs, starts only at the end of the boot.
base::Routine AgeVerificationTimeoutPresenter::CountDown() {
  const base::TimePoint end = serverClock->UtcServer() + ageVerificationService->GetWrongAnswerTimeout();
  while (serverClock->UtcServer() < end) {
    TimerTextWidget->SetEndTime(end);
    co_await base::RealSeconds(1);
  }
  ageVerificationScreen->ShowDescription();
}

void AgeVerificationScreenPresenter::OnLoaded() {
  for (AgeVerificationPanel* panel : std::initializer_list<AgeVerificationPanel*>{&*Description, &*Input, &*Timeout}) {
    panel->SetScreen(*this);
  }
}

void AgeVerificationScreenPresenter::Show(AgeVerificationPanel& panel) {
  for (AgeVerificationPanel* other : std::initializer_list<AgeVerificationPanel*>{&*Description, &*Input, &*Timeout}) {
    if (other != &panel) other->Hide();
  }
  panel.Show();
}

void AgeVerificationScreenPresenter::CloseScreen() {
  const auto action = UiData ? std::exchange(UiData->CompleteAction, nullptr) : nullptr;
  if (action) action();
  Close();
}

}  // namespace shell
