#pragma once

#include <string>
#include <string_view>

#include "engine/nodes/component.h"

namespace engine {

// Named sets of nodes, of which at most one is shown: the children of its node, each a layer by its name.
class LayerComposition final : public Component {
 public:
  // A name that no layer has leaves none shown.
  void SetActiveLayer(std::string_view name);
  const std::string& GetActiveLayer() const { return active; }

 private:
  std::string active;
};

}  // namespace engine
