#pragma once

#include "backend/config/feature_flags_service.h"
#include "foundation/ui_presenter.h"
#include "interfaces/tables.h"
#include "shell/widgets/buttons.h"

namespace meta_ui {

// Tabs for two to five players, where the player may choose; a game's view has those that the game is played by.
class SelectPlayerCountWidget final : public foundation::UiChildPresenter {
  void OnLoaded() override;
  void OnOpened() override;

  engine::Child<shell::TabBar> PlayerCountTabBar;
  base::Inject<interfaces::IRuleSetService> ruleSetService;
  base::Inject<backend::IFeatureFlagsService> featureFlagsService;
  BOOST_DESCRIBE_CLASS(SelectPlayerCountWidget, (foundation::UiChildPresenter), (), (), (PlayerCountTabBar))
};

}  // namespace meta_ui
