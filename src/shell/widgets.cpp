#include "shell/widgets.h"

#include "engine/views/view_loader.h"
#include "shell/developer/dev_launcher.h"
#include "shell/developer/game_selection.h"
#include "shell/screens/account_popups.h"
#include "shell/screens/age_verification.h"
#include "shell/screens/overlays.h"
#include "shell/screens/popups.h"
#include "shell/screens/sign_in.h"
#include "shell/themes/app_theme_service.h"
#include "shell/widgets/buttons.h"
#include "shell/widgets/carousel.h"
#include "shell/widgets/celebration.h"
#include "shell/widgets/choice_mark.h"
#include "shell/widgets/header_bars.h"
#include "shell/widgets/info_text.h"
#include "shell/widgets/progress.h"
#include "shell/widgets/scroll_helpers.h"
#include "shell/widgets/text_colors.h"
#include "shell/widgets/timer_texts.h"

namespace shell {

void AddShellWidgets(engine::WidgetRegistry& registry) {
  registry.Add<GenericButton>("GenericButton");
  registry.Add<GenericToggle>("GenericToggle");
  registry.Add<ActivatableButton>("ActivatableButton");
  registry.Add<TabBar>("TabBar");
  registry.Add<CloseUiArea>("CloseUiArea");
  registry.Add<PaginationWidget>("PaginationWidget");
  registry.Add<HeaderBarNavigationPresenter>("HeaderBarNavigationPresenter");
  registry.Add<InfoHeaderBarPresenter>("InfoHeaderBarPresenter");
  registry.Add<Confetti>("Confetti");
  registry.Add<AppearInTurn>("AppearInTurn");
  registry.Add<ChoiceMark>("ChoiceMark");
  registry.Add<ImageProgressBarWidget>("ImageProgressBarWidget");
  registry.Add<SliderProgressBarWidget>("SliderProgressBarWidget");
  registry.Add<ProgressFilledImageWidget>("ProgressFilledImageWidget");
  registry.Add<InfoTextWidget>("InfoTextWidget");
  registry.Add<AnimateCountTextWidget>("AnimateCountTextWidget");
  registry.Add<ScrollRectPositionResetter>("ScrollRectPositionResetter");
  registry.Add<ScrollBar>("ScrollBar");
  registry.Add<PopupTextWidget>("PopupTextWidget");
  registry.Add<ScrollRectScrollDisabler>("ScrollRectScrollDisabler");
  registry.Add<TextColorPreset>("TextColorPreset");
  registry.Add<TextFieldLineLimiterWidget>("TextFieldLineLimiterWidget");
  registry.Add<SimpleTimerTextWidget>("SimpleTimerTextWidget");
  registry.Add<TimerServiceTextWidget>("TimerServiceTextWidget");
  registry.Add<TimeOutTextWidget>("TimeOutTextWidget");

  registry.Add<DevLauncher>("DevLauncher");
  registry.Add<GameSelectionView>("GameSelectionView");
  registry.Add<AppThemeAdditiveContent>("AppThemeAdditiveContent");
  registry.Add<AppThemeExchangeContent>("AppThemeExchangeContent");

  registry.Add<AlertPopupPresenter>("AlertPopupPresenter");
  registry.Add<ConfirmPopupPresenter>("ConfirmPopupPresenter");
  registry.Add<ErrorReloadPopupPresenter>("ErrorReloadPopupPresenter");
  registry.Add<OutdatedClientPopupPresenter>("OutdatedClientPopupPresenter");
  registry.Add<QuitGamePopupPresenter>("QuitGamePopupPresenter");
  registry.Add<LoadingScreenPresenter>("LoadingScreenPresenter");
  registry.Add<AuthenticationScreenPresenter>("AuthenticationScreenPresenter");
  registry.Add<ConnectWithGooglePlayButton>("ConnectWithGooglePlayButton");
  registry.Add<SignWithAppleButton>("SignWithAppleButton");
  registry.Add<LoginWithFacebookButton>("LoginWithFacebookButton");
  registry.Add<AgeVerificationScreenPresenter>("AgeVerificationScreenPresenter");
  registry.Add<AgeVerificationDescriptionPresenter>("AgeVerificationDescriptionPresenter");
  registry.Add<AgeVerificationInputPresenter>("AgeVerificationInputPresenter");
  registry.Add<AgeVerificationTimeoutPresenter>("AgeVerificationTimeoutPresenter");
  registry.Add<AccountBannedPopupPresenter>("AccountBannedPopupPresenter");
  registry.Add<AccountDeletedPopupPresenter>("AccountDeletedPopupPresenter");
  registry.Add<BlackScreenPresenter>("BlackScreenPresenter");
  registry.Add<InteractionBlockScreenPresenter>("InteractionBlockScreenPresenter");
  registry.Add<WaitForServerBlockScreenPresenter>("WaitForServerBlockScreenPresenter");
  registry.Add<FadeTransitionScreenPresenter>("FadeTransitionScreenPresenter");
  registry.Add<BlimpTextView>("BlimpTextView");
  registry.Add<BlimpScreenPresenter>("BlimpScreenPresenter");
}

}  // namespace shell
