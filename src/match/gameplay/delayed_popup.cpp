#include "match/gameplay/delayed_popup.h"

#include "interfaces/input_block.h"
#include "interfaces/ui_catalog.h"

namespace match {

void DelayedPopup::Open(const foundation::UiViewDefinition& view, const foundation::UiCanvasLayerDefinition& layer,
                        foundation::AnyUiData data, double seconds, bool callsPlayer) {
  Stop();
  opening = OpenLater(view, layer, std::move(data), seconds, callsPlayer);
}

base::Routine DelayedPopup::OpenLater(const foundation::UiViewDefinition& view,
                                      const foundation::UiCanvasLayerDefinition& layer, foundation::AnyUiData data,
                                      double seconds, bool callsPlayer) {
  {
    // Also ends when the popup is called off.
    const interfaces::InputBlock block{*uiSystem, uiCatalog->InteractionBlockScreen};
    co_await base::RealSeconds(seconds);
    co_await uiSystem->OpenAsync(view, layer, std::move(data));
  }
  if (callsPlayer) callPlayer();
}

}  // namespace match
