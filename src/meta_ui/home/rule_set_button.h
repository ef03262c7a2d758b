#pragma once

#include "engine/views/parts.h"
#include "engine/widgets/button.h"
#include "foundation/ui_presenter.h"
#include "foundation/ui_system.h"
#include "interfaces/tables.h"
#include "shell/texts/localization.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// Shows the rules of the tables, and lets the player choose others.
class RuleSetSelectionButtonWidget final : public foundation::UiChildPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override { Refresh(); }
  void Refresh();

  engine::Child<engine::Button> RuleSelectionButton;
  engine::Child<engine::Text> RuleSelectionButtonText;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<shell::L10N> l10n;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::IRuleSetService> ruleSetService;
  BOOST_DESCRIBE_CLASS(RuleSetSelectionButtonWidget, (foundation::UiChildPresenter), (), (),
                       (RuleSelectionButton, RuleSelectionButtonText))
};

}  // namespace meta_ui
