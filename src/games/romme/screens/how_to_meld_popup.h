#pragma once

#include "foundation/ui_presenter.h"
#include "interfaces/info_pages.h"

namespace romme {

// Says what a meld is. A tap beside it closes it.
class HowToMeldPopupPresenter final : public foundation::UiPresenterWith<interfaces::GameRulesPopupUiData> {
  BOOST_DESCRIBE_CLASS(HowToMeldPopupPresenter, (), (), (), ())
};

}  // namespace romme
