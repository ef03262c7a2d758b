#include "match/gameplay/delayed_popup.h"

#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"

namespace match {
namespace {

using interfaces::UiCanvasList;

// Also when the popup never comes.
struct InputBlock {
  foundation::IUiSystem& uiSystem;
  const foundation::UiViewDefinition& screen;
  ~InputBlock() { uiSystem.Close(screen, UiCanvasList::InteractionBlock); }
};

}  // namespace

void DelayedPopup::Open(const foundation::UiViewDefinition& view, const foundation::UiCanvasLayerDefinition& layer,
                        foundation::AnyUiData data, double seconds, bool callsPlayer) {
  Stop();
  opening = OpenLater(view, layer, std::move(data), seconds, callsPlayer);
}

base::Routine DelayedPopup::OpenLater(const foundation::UiViewDefinition& view,
                                      const foundation::UiCanvasLayerDefinition& layer, foundation::AnyUiData data,
                                      double seconds, bool callsPlayer) {
  {
    const InputBlock block{*uiSystem, uiCatalog->InteractionBlockScreen};
    co_await uiSystem->OpenAsync(block.screen, UiCanvasList::InteractionBlock);
    co_await base::RealSeconds(seconds);
    co_await uiSystem->OpenAsync(view, layer, std::move(data));
  }
  if (callsPlayer) callPlayer();
}

}  // namespace match
