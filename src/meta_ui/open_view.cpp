#include "meta_ui/open_view.h"

namespace meta_ui {

void OpenView::operator()(const foundation::UiViewDefinition& view, const foundation::UiCanvasLayerDefinition& layer,
                          foundation::AnyUiData data) const {
  if (viewFiles->Exists(view.AssetReference)) {
    uiSystem->Open(view, layer, std::move(data));
  } else {
    comingSoon.Tell();
  }
}

}  // namespace meta_ui
