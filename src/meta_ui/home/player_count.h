#pragma once

#include "backend/config/feature_flags_service.h"
#include "foundation/ui_presenter.h"
#include "interfaces/tables.h"
#include "shell/widgets/buttons.h"

namespace meta_ui {

// Tabs for the number of players, shown if a flag allows the choice. Each game's view has the tabs that fit the game.
class SelectPlayerCountWidget final : public foundation::UiChildPresenter {
  void OnLoaded() override;
  void OnOpened() override;

  engine::Child<shell::TabBar> PlayerCountTabBar;
  base::Inject<interfaces::IRuleSetService> ruleSetService;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  BOOST_DESCRIBE_CLASS(SelectPlayerCountWidget, (foundation::UiChildPresenter), (), (), (PlayerCountTabBar))
};

}  // namespace meta_ui
