#pragma once

#include "engine/widgets/text.h"
#include "foundation/ui_presenter.h"
#include "interfaces/ads.h"
#include "shell/widgets/buttons.h"

namespace meta_ui {

// Counts down in place of a video. The player earns his reward by waiting to the end.
class StandInVideoPresenter final : public foundation::UiPresenterWith<interfaces::StandInVideoUiData> {
  static constexpr int Length = 3;

  void OnLoaded() override;
  void OnSetUiData() override;
  void OnClosed() override;
  bool BackButtonPressed() override;
  void Count(int secondsLeft);

  engine::Child<engine::Text> CountText;
  engine::Child<shell::GenericButton> CloseButton;
  BOOST_DESCRIBE_CLASS(StandInVideoPresenter, (), (), (), (CountText, CloseButton))
};

}  // namespace meta_ui
