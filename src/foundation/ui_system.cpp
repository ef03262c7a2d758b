#include "foundation/ui_system.h"

#include <algorithm>

#include "base/collections.h"
#include "engine/stage.h"
#include "foundation/ui_canvas_layer.h"
#include "foundation/ui_presenter.h"

namespace foundation {

UiCanvasLayer* UiSystem::Find(const UiCanvasLayerDefinition& layer) const {
  const auto found = std::find_if(layers.begin(), layers.end(),
                                  [&layer](const UiCanvasLayer* other) { return &other->GetDefinition() == &layer; });
  return found == layers.end() ? nullptr : *found;
}

UiCanvasLayer& UiSystem::GetOrCreate(const UiCanvasLayerDefinition& layer) {
  if (UiCanvasLayer* found = Find(layer)) return *found;
  if (!uiRoot) {
    uiRoot = stage->GetRoot().AddChild("UiRoot");
    uiRoot->Stretch();
  }
  engine::Node& node = uiRoot->AddChild(fmt::format("{} (Ordinal: {}) ", layer.Name, layer.Ordinal));
  auto& created = node.Add<UiCanvasLayer>(layer, *viewLoader);
  created.UiLoaded.Subscribe(*this, [this, &layer](const auto& view) { UiLoaded.Raise(view, layer); });
  created.UiOpened.Subscribe(*this, [this, &layer](const auto& view) { UiOpened.Raise(view, layer); });
  created.UiClosed.Subscribe(*this, [this, &layer](const auto& view) { UiClosed.Raise(view, layer); });
  created.OpacityUpdated.Subscribe(*this, [this] { UpdateOpacity(); });

  // Of two layers with the same ordinal, the newer one is drawn in front.
  const auto isBehind = [&layer](const UiCanvasLayer* other) {
    return other->GetDefinition().Ordinal >= layer.Ordinal;
  };
  layers.insert(std::find_if(layers.begin(), layers.end(), isBehind), &created);
  return created;
}

void UiSystem::UpdateOpacity() {
  const auto opaque =
      std::find_if(layers.begin(), layers.end(), [](const UiCanvasLayer* layer) { return layer->IsOpaque(); });
  for (UiCanvasLayer* layer : layers) {
    layer->SetVisible(opaque == layers.end() || layer->GetDefinition().Ordinal <= (*opaque)->GetDefinition().Ordinal);
  }
}

base::Routine UiSystem::PreloadAsync(const UiViewDefinition& view, const UiCanvasLayerDefinition& layer) {
  if (view.AssetReference.empty()) return {};
  return GetOrCreate(layer).PreloadAsync(view);
}

base::Routine UiSystem::OpenAsync(const UiViewDefinition& view, const UiCanvasLayerDefinition& layer, AnyUiData data) {
  return GetOrCreate(layer).OpenAsync(view, std::move(data));
}

base::Routine UiSystem::OpenMultipleAsync(UiViewList views, const UiCanvasLayerDefinition& layer) {
  for (const UiViewDefinition* view : views) co_await OpenAsync(*view, layer, {});
}

void UiSystem::Preload(const UiViewDefinition& view, const UiCanvasLayerDefinition& layer) {
  PreloadAsync(view, layer).Forget();
}

void UiSystem::Open(const UiViewDefinition& view, const UiCanvasLayerDefinition& layer, AnyUiData data) {
  GetOrCreate(layer).Open(view, std::move(data));
}

void UiSystem::OpenMultipleCloseAllOthers(const UiViewList& views, const UiCanvasLayerDefinition& layer,
                                          const std::vector<AnyUiData>& data) {
  CloseAllByLayerExcept(layer, views);
  for (std::size_t index = 0; index < views.size(); ++index) {
    Open(*views[index], layer, index < data.size() ? data[index] : AnyUiData{});
  }
}

void UiSystem::Close(const UiViewDefinition& view, const UiCanvasLayerDefinition& layer) {
  if (UiCanvasLayer* found = Find(layer)) found->Close(view);
}

void UiSystem::CloseAllByLayerExcept(const UiCanvasLayerDefinition& layer, const UiViewList& notToClose) {
  if (UiCanvasLayer* found = Find(layer)) found->CloseAllExcept(notToClose);
}

void UiSystem::CloseAllExceptLayers(const UiLayerList& layersNotToClose) {
  const auto now = layers;
  for (UiCanvasLayer* layer : now) {
    const auto* definition = &layer->GetDefinition();
    const bool stays = base::Contains(layersNotToClose, definition);
    if (!stays) layer->CloseAllExcept({});
  }
}

void UiSystem::Unload(const UiViewDefinition& view, const UiCanvasLayerDefinition& layer) {
  if (UiCanvasLayer* found = Find(layer)) found->Unload(view);
}

void UiSystem::UnloadAllByLayer(const UiCanvasLayerDefinition& layer) {
  if (UiCanvasLayer* found = Find(layer)) found->UnloadAll();
}

void UiSystem::UnloadAll() {
  const auto now = layers;
  for (UiCanvasLayer* layer : now) layer->UnloadAll();
}

bool UiSystem::IsAnyOpen(const UiLayerList& layersAsked) const {
  return std::ranges::any_of(layersAsked, [this](const UiCanvasLayerDefinition* layer) {
    const UiCanvasLayer* found = Find(*layer);
    return found && !found->GetActivePresenters().empty();
  });
}

void UiSystem::SetLayerVisibility(const UiCanvasLayerDefinition& layer, bool visible) {
  UiCanvasLayer* found = Find(layer);
  if (!found) return;
  found->SetVisible(visible);
  found->SetBlocksRaycasts(visible);
}

bool UiSystem::BackButtonPressed() {
  const auto now = layers;
  for (const UiCanvasLayer* layer : now) {
    for (UiPresenter* presenter : layer->GetActivePresenters()) {
      if (!presenter->IsActiveAndEnabled() || presenter->IsClosing()) continue;
      if (presenter->BackButtonPressed()) return true;
    }
  }
  return false;
}

void UiSystem::Dispose() {
  UnloadAll();
  UiLoaded.Clear();
  UiOpened.Clear();
  UiClosed.Clear();
  layers.clear();
  if (uiRoot) uiRoot->Destroy();
}

}  // namespace foundation
