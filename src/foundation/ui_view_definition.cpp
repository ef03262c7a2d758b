#include "foundation/ui_view_definition.h"

#include "base/error.h"

namespace foundation {

UiCanvasLayerDefinition::UiCanvasLayerDefinition(std::string name, int ordinal)
    : Name(std::move(name)), Ordinal(ordinal) {
  if (ordinal < 0) throw base::Error("Ordinals smaller than zero are not allowed");
}

}  // namespace foundation
