#pragma once

#include "base/container.h"
#include "base/task.h"
#include "foundation/ui_system.h"
#include "match/cards/turn_call.h"

namespace interfaces {
struct UiCatalog;
}

namespace match {

// Opens a popup a little later, so that the player first sees what it is about. Meanwhile the table takes no input.
class DelayedPopup final : public base::Owner {
 public:
  // Calls off a popup that is still waiting to open.
  void Open(const foundation::UiViewDefinition& view, const foundation::UiCanvasLayerDefinition& layer,
            foundation::AnyUiData data, double seconds, bool callsPlayer);
  void Stop() { opening.Stop(); }

 private:
  base::Routine OpenLater(const foundation::UiViewDefinition& view, const foundation::UiCanvasLayerDefinition& layer,
                          foundation::AnyUiData data, double seconds, bool callsPlayer);

  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  TurnCall callPlayer;
  base::Routine opening;
};

}  // namespace match
