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
  registry.Add<GenericButton>();
  registry.Add<GenericToggle>();
  registry.Add<ActivatableButton>();
  registry.Add<TabBar>();
  registry.Add<CloseUiArea>();
  registry.Add<PaginationWidget>();
  registry.Add<HeaderBarNavigationPresenter>();
  registry.Add<InfoHeaderBarPresenter>();
  registry.Add<Confetti>();
  registry.Add<AppearInTurn>();
  registry.Add<ChoiceMark>();
  registry.Add<ImageProgressBarWidget>();
  registry.Add<SliderProgressBarWidget>();
  registry.Add<ProgressFilledImageWidget>();
  registry.Add<InfoTextWidget>();
  registry.Add<AnimateCountTextWidget>();
  registry.Add<ScrollRectPositionResetter>();
  registry.Add<ScrollBar>();
  registry.Add<PopupTextWidget>();
  registry.Add<ScrollRectScrollDisabler>();
  registry.Add<TextColorPreset>();
  registry.Add<TextFieldLineLimiterWidget>();
  registry.Add<SimpleTimerTextWidget>();
  registry.Add<TimerServiceTextWidget>();
  registry.Add<TimeOutTextWidget>();

  registry.Add<DevLauncher>();
  registry.Add<GameSelectionView>();
  registry.Add<AppThemeAdditiveContent>();
  registry.Add<AppThemeExchangeContent>();

  registry.Add<AlertPopupPresenter>();
  registry.Add<ConfirmPopupPresenter>();
  registry.Add<ErrorReloadPopupPresenter>();
  registry.Add<OutdatedClientPopupPresenter>();
  registry.Add<QuitGamePopupPresenter>();
  registry.Add<LoadingScreenPresenter>();
  registry.Add<AuthenticationScreenPresenter>();
  registry.Add<ConnectWithGooglePlayButton>();
  registry.Add<SignWithAppleButton>();
  registry.Add<LoginWithFacebookButton>();
  registry.Add<AgeVerificationScreenPresenter>();
  registry.Add<AgeVerificationDescriptionPresenter>();
  registry.Add<AgeVerificationInputPresenter>();
  registry.Add<AgeVerificationTimeoutPresenter>();
  registry.Add<AccountBannedPopupPresenter>();
  registry.Add<AccountDeletedPopupPresenter>();
  registry.Add<BlackScreenPresenter>();
  registry.Add<InteractionBlockScreenPresenter>();
  registry.Add<WaitForServerBlockScreenPresenter>();
  registry.Add<FadeTransitionScreenPresenter>();
  registry.Add<BlimpTextView>();
  registry.Add<BlimpScreenPresenter>();
}

}  // namespace shell
