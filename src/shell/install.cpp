#include "shell/install.h"

#include <cstdlib>

#include "interfaces/ui_catalog.h"
#include "platform/device_info.h"
#include "shell/app/age_verification_service.h"
#include "shell/app/app_service.h"
#include "shell/app/damaged_progress_notice.h"
#include "shell/app/overlay_services.h"
#include "shell/app/timers.h"
#include "shell/audio/audio_service.h"
#include "shell/developer/app_info_overlay.h"
#include "shell/developer/console_feature_flags.h"
#include "shell/start/authentication_state.h"
#include "shell/start/boot_state.h"
#include "shell/start/login_state.h"
#include "shell/texts/localization.h"
#include "shell/texts/text_format.h"
#include "shell/themes/app_theme_service.h"
#include "shell/widgets/text_colors.h"

namespace shell {

void InstallShell(base::Container& container, const std::filesystem::path& assetFolder, const std::string& gameFolder,
                  const std::string& deviceLocale) {
  SetDateStyle(DateStyleOf(deviceLocale));
  container.Single<interfaces::UiCatalog>();
  container.Single<interfaces::AudioCatalog>();
  container.Single<LocalizationCatalog>();
  container.Single<AppThemeCatalog>();
  container.Single<TextColorCatalog>(TextColorCatalog::Load(assetFolder / "views" / "text_colors.json"));
  container.Single<BootSettings>();
  container.Single<InteractionBlockService, interfaces::IInteractionBlockService>();
  container.Single<FadeTransitionService, interfaces::IFadeTransitionService>();
  container.Single<AudioService, interfaces::IAudioService>();
  container.Single<LocalizationService, interfaces::ILocalizationService>(
      assetFolder / "texts", platform::LanguageOfLocale(deviceLocale), gameFolder);
  container.Single<L10N>();
  container.Single<AppThemeService, interfaces::IAppThemeService>();
  container.Single<AgeVerificationService, interfaces::IAgeVerificationService>();
  container.Single<TimerService, interfaces::ITimerService>();
  container.Single<TickService>();
  container.Single<AppService, interfaces::IAppService>();
  container.Single<DamagedProgressNotice>();
  container.Single<AuthenticationState>();
  container.Single<LoginState>();
  container.Single<BootState>();
}

void InstallDeveloperTools(base::Container& container) {
  const char* flags = std::getenv("FEATURE_FLAGS");
  container.Single<ConsoleFeatureFlags, backend::IFeatureFlagOverrides>(flags ? flags : "");
  container.Single<AppInfoOverlay>();
}

}  // namespace shell
