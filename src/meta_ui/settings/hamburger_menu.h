#pragma once

#include "engine/views/view_loader.h"
#include "foundation/ui_system.h"
#include "interfaces/game_config.h"
#include "interfaces/sharing.h"
#include "interfaces/support.h"
#include "shell/widgets/buttons.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// The ways to settings, rules and help. Each closes the menu behind the player.
class HamburgerMenuPresenter final : public foundation::UiPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override;
  bool BackButtonPressed() override;
  void Add(engine::Button* button, std::function<void()> action);

  engine::Child<shell::GenericButton> CloseButton, FaqButton, SupportButton, SettingsButton, ShareButton;
  // Only in games that have such a page.
  engine::OptionalChild<shell::GenericButton> RulesButton, HelpshiftRulesButton;

  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<engine::ViewLoader> viewFiles;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::IHelpshiftService> helpshiftService;
  base::Inject<interfaces::HelpshiftSettings> helpshiftSettings;
  base::Inject<interfaces::GameConfig> gameConfig;
  base::Inject<interfaces::INativeSharingService> nativeSharingService;
  BOOST_DESCRIBE_CLASS(HamburgerMenuPresenter, (foundation::UiPresenter), (), (),
                       (CloseButton, FaqButton, SupportButton, SettingsButton, ShareButton, RulesButton,
                        HelpshiftRulesButton))
};

}  // namespace meta_ui
