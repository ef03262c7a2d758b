#include "engine/helpers.h"

#include <SDL_clipboard.h>
#include <SDL_misc.h>

#include "base/log.h"
#include "engine/attributes.h"
#include "engine/stage.h"

namespace engine {

void LayerComposition::SetActiveLayer(std::string_view name) {
  active.clear();
  for (const auto& layer : GetNode().GetChildren()) {
    const bool isMeant = !layer->IsDestroyed() && active.empty() && layer->GetName() == name;
    if (isMeant) active = name;
    layer->SetActive(isMeant);
  }
}

void Rotate::Configure(Attributes& attributes) {
  RotationSpeed = attributes.Number("speed", RotationSpeed);
}

void Rotate::OnUpdate() {
  GetNode().SetRotation(GetNode().GetRotation() - RotationSpeed * GetStage().GetClock().DeltaTime());
}

bool IsPointerOver(Vec2 position, const Node& node) {
  if (!node.IsActiveInHierarchy()) return false;
  for (const Node* outer = node.GetParent(); outer; outer = outer->GetParent()) {
    if (outer->Get<Mask>() && !outer->GetRect().Contains(outer->ToLocal(position))) return false;
  }
  return node.GetRect().Contains(node.ToLocal(position));
}

VerticallyVisibleResult IsVerticallyVisible(const Node& element, const Node& container) {
  const auto inner = element.GetWorldCorners();
  const auto outer = container.GetWorldCorners();
  if (inner[0].y < outer[0].y) return VerticallyVisibleResult::HiddenBottom;
  return inner[1].y > outer[1].y ? VerticallyVisibleResult::HiddenTop : VerticallyVisibleResult::Visible;
}

void CopyToClipboard(const std::string& text) {
  if (SDL_SetClipboardText(text.c_str()) != 0) base::LogWarning("No clipboard: {}", SDL_GetError());
}

void OpenLink(const std::string& url) {
  const bool isLink = url.starts_with("https://") || url.starts_with("mailto:");
  if (!isLink || SDL_OpenURL(url.c_str()) != 0) base::LogWarning("Can't open {}", url);
}

void KeepScreenOn(bool on) {
  if (on) {
    SDL_DisableScreenSaver();
  } else {
    SDL_EnableScreenSaver();
  }
}

}  // namespace engine
