#pragma once

#include "foundation/ui_view_definition.h"

namespace interfaces {

// A screen or popup in a catalogue. Its file has the same name.
class UiCatalogView : public foundation::UiViewDefinition {
 public:
  explicit UiCatalogView(const char* name, foundation::FillType fillType = foundation::FillType::Transparent,
                         foundation::UiType uiType = foundation::UiType::Modal)
      : UiViewDefinition(name) {
    FillType = fillType;
    UiType = uiType;
  }
};

}  // namespace interfaces
