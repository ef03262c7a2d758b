#include "engine/widgets/layer_composition.h"

#include "engine/nodes/node.h"

namespace engine {

void LayerComposition::SetActiveLayer(std::string_view name) {
  active.clear();
  for (const auto& layer : GetNode().GetChildren()) {
    const bool isMeant = !layer->IsDestroyed() && active.empty() && layer->GetName() == name;
    if (isMeant) active = name;
    layer->SetActive(isMeant);
  }
}

}  // namespace engine
