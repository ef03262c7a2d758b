#include "foundation/widgets.h"

#include "engine/views/view_loader.h"
#include "foundation/clip_ui_presenter_animation.h"
#include "foundation/fsm_testbed.h"
#include "foundation/ui_presenter.h"
#include "foundation/ui_safe_area.h"

namespace foundation {

void AddFoundationWidgets(engine::WidgetRegistry& registry) {
  registry.Add<ClipUiPresenterAnimation>();
  registry.Add<FsmTestbedSlider>();
  registry.Add<FsmTestbedView>();
  // For views without logic of their own.
  registry.Add<UiPresenter>();
  registry.Add<UiSafeArea>();
}

}  // namespace foundation
