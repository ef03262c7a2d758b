#pragma once

#include "engine/widgets/button.h"
#include "interfaces/localization.h"
#include "meta_ui/widgets/items.h"

namespace meta_ui {

// Each press switches to the next language.
class ChangeLanguageWidget final : public foundation::UiChildPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override { Refresh(); }
  void Refresh();
  base::Task<> SwitchToNextLanguage();

  engine::Child<engine::Button> Button;
  engine::Child<engine::Text> LanguageText;
  engine::Child<meta_ui::ItemIconImage> ItemIconImage;
  base::Inject<interfaces::ILocalizationService> localizationService;
  BOOST_DESCRIBE_CLASS(ChangeLanguageWidget, (foundation::UiChildPresenter), (), (),
                       (Button, LanguageText, ItemIconImage))
};

}  // namespace meta_ui
