#pragma once

#include "backend/appengine/tracker.h"
#include "base/container.h"
#include "engine/views/parts.h"
#include "engine/widgets/text.h"
#include "foundation/message_bus.h"
#include "foundation/ui_presenter.h"
#include "interfaces/age_verification.h"
#include "interfaces/sign_in_views.h"
#include "shell/texts/localization.h"
#include "shell/widgets/buttons.h"
#include "shell/widgets/timer_texts.h"

namespace shell {

class AgeVerificationScreenPresenter;

// One of the panels of the screen, of which only one is visible.
class AgeVerificationPanel : public foundation::UiChildPresenter {
 public:
  void SetScreen(AgeVerificationScreenPresenter& screen) { ageVerificationScreen = &screen; }
  void Show();
  void Hide();

 protected:
  virtual void OnShown() = 0;
  virtual void OnHidden() {}

  AgeVerificationScreenPresenter* ageVerificationScreen = nullptr;
  base::Inject<backend::ITracker> tracker;
};

// Says why the game asks.
class AgeVerificationDescriptionPresenter final : public AgeVerificationPanel {
  void OnLoaded() override;
  void OnShown() override { tracker->EnterScreen("AgeVerificationDescription", ""); }

  engine::Child<GenericButton> OkButton;
  BOOST_DESCRIBE_CLASS(AgeVerificationDescriptionPresenter, (), (), (), (OkButton))
};

// A keypad for up to three digits.
class AgeVerificationInputPresenter final : public AgeVerificationPanel {
  static constexpr const char* TrackingScreenName = "AgeVerificationInput";

  void OnLoaded() override;
  void OnShown() override;
  void Enter(int digit);
  void SetAge(int newAge);
  void Confirm();
  void OnAgeTooLow();

  int age = 0;
  int ageToLowCount = 0;
  engine::Child<engine::Text> EnterAgeText, CurrentInputText;
  // Shown as soon as something is typed.
  engine::Child<engine::Node> CurrentInput;
  engine::Child<ActivatableButton> OkButton, ClearButton, Button0;
  // From 1 to 9.
  engine::Children<ActivatableButton> Button;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<L10N> l10n;
  base::Inject<interfaces::IAgeVerificationService> ageVerificationService;
  BOOST_DESCRIBE_CLASS(AgeVerificationInputPresenter, (), (), (),
                       (EnterAgeText, CurrentInputText, CurrentInput, OkButton, ClearButton, Button0, Button))
};

// After too many wrong answers the player waits.
class AgeVerificationTimeoutPresenter final : public AgeVerificationPanel {
  void OnShown() override;
  void OnHidden() override { waiting.Stop(); }
  base::Routine CountDown();

  base::Routine waiting;
  engine::Child<SimpleTimerTextWidget> TimerTextWidget;
  base::Inject<interfaces::IAgeVerificationService> ageVerificationService;
  base::Inject<base::ServerClock> serverClock;
  BOOST_DESCRIBE_CLASS(AgeVerificationTimeoutPresenter, (), (), (), (TimerTextWidget))
};

// Asks for the player's age, and stops those who are too young.
class AgeVerificationScreenPresenter final
    : public foundation::UiPresenterWith<interfaces::AgeVerificationScreenUiData> {
 public:
  void ShowDescription() { Show(*Description); }
  void ShowInput() { Show(*Input); }
  void ShowTimeout() { Show(*Timeout); }
  void CloseScreen();

 private:
  void OnLoaded() override;
  void OnBeforeOpen() override { ShowDescription(); }
  void Show(AgeVerificationPanel& panel);

  engine::Child<AgeVerificationDescriptionPresenter> Description;
  engine::Child<AgeVerificationInputPresenter> Input;
  engine::Child<AgeVerificationTimeoutPresenter> Timeout;
  BOOST_DESCRIBE_CLASS(AgeVerificationScreenPresenter, (), (), (), (Description, Input, Timeout))
};

}  // namespace shell
