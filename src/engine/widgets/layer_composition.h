#pragma once

#include <string>
#include <string_view>

#include "engine/nodes/component.h"

namespace engine {

// Shows at most one of its node's children. Each child is a layer, known by its name.
class LayerComposition final : public Component {
 public:
  // A name that no layer has hides them all.
  void SetActiveLayer(std::string_view name);
  const std::string& GetActiveLayer() const { return active; }

 private:
  std::string active;
};

}  // namespace engine
