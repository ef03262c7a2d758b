#pragma once

#include <vector>

#include "base/container.h"
#include "base/event.h"
#include "base/task.h"
#include "engine/nodes/handle.h"
#include "foundation/ui_data.h"
#include "foundation/ui_view_definition.h"

namespace engine {
class Node;
class Stage;
}  // namespace engine

namespace foundation {

class IViewLoader;
class UiCanvasLayer;

// Opens and closes every screen and popup. A view is named by its definition and opens on a layer:
//   uiSystem->Open(uiCatalog->AlertPopup, UiCanvasList::Popups, AlertPopupUiData{.Header = "..."});
// Layers with a lower ordinal are in front and get the back key first.
class IUiSystem {
 public:
  virtual ~IUiSystem() = default;

  base::Event<const UiViewDefinition&, const UiCanvasLayerDefinition&> UiLoaded;
  // Raised when the view starts to open.
  base::Event<const UiViewDefinition&, const UiCanvasLayerDefinition&> UiOpened;
  base::Event<const UiViewDefinition&, const UiCanvasLayerDefinition&> UiClosed;

  // Loads without opening.
  virtual base::Routine PreloadAsync(const UiViewDefinition& view, const UiCanvasLayerDefinition& layer) = 0;
  // Ends when the view is open, apart from its animation; at once when another call is loading it already.
  virtual base::Routine OpenAsync(const UiViewDefinition& view, const UiCanvasLayerDefinition& layer,
                                  AnyUiData data = {}) = 0;
  // One after the other, without data.
  virtual base::Routine OpenMultipleAsync(UiViewList views, const UiCanvasLayerDefinition& layer) = 0;
  virtual void Preload(const UiViewDefinition& view, const UiCanvasLayerDefinition& layer) = 0;
  // Now, or as soon as the view is loaded.
  virtual void Open(const UiViewDefinition& view, const UiCanvasLayerDefinition& layer, AnyUiData data = {}) = 0;
  // Opens each view with the data at the same index, if there is any.
  virtual void OpenMultipleCloseAllOthers(const UiViewList& views, const UiCanvasLayerDefinition& layer,
                                          const std::vector<AnyUiData>& data = {}) = 0;

  virtual void Close(const UiViewDefinition& view, const UiCanvasLayerDefinition& layer) = 0;
  // These leave out views that are still loading, which then open all the same.
  virtual void CloseAllByLayer(const UiCanvasLayerDefinition& layer) = 0;
  virtual void CloseAllByLayerExcept(const UiCanvasLayerDefinition& layer, const UiViewList& notToClose) = 0;
  virtual void CloseAllExceptLayers(const UiLayerList& layersNotToClose) = 0;
  virtual void CloseAll() = 0;

  virtual void Unload(const UiViewDefinition& view, const UiCanvasLayerDefinition& layer) = 0;
  virtual void UnloadAllByLayer(const UiCanvasLayerDefinition& layer) = 0;
  virtual void UnloadAll() = 0;

  // Whether a view on one of these layers is open, opening or closing.
  virtual bool IsAnyOpen(const UiLayerList& layersAsked) const = 0;
  virtual void SetLayerVisibility(const UiCanvasLayerDefinition& layer, bool visible) = 0;
  // Offers the back key to the views, the front-most first; true when one has handled it.
  virtual bool BackButtonPressed() = 0;
};

class UiSystem final : public IUiSystem, public base::Owner {
 public:
  // Unloads all views while the services they use still live.
  void Dispose();

  base::Routine PreloadAsync(const UiViewDefinition& view, const UiCanvasLayerDefinition& layer) override;
  base::Routine OpenAsync(const UiViewDefinition& view, const UiCanvasLayerDefinition& layer, AnyUiData data) override;
  base::Routine OpenMultipleAsync(UiViewList views, const UiCanvasLayerDefinition& layer) override;
  void Preload(const UiViewDefinition& view, const UiCanvasLayerDefinition& layer) override;
  void Open(const UiViewDefinition& view, const UiCanvasLayerDefinition& layer, AnyUiData data) override;
  void OpenMultipleCloseAllOthers(const UiViewList& views, const UiCanvasLayerDefinition& layer,
                                  const std::vector<AnyUiData>& data) override;

  void Close(const UiViewDefinition& view, const UiCanvasLayerDefinition& layer) override;
  void CloseAllByLayer(const UiCanvasLayerDefinition& layer) override { CloseAllByLayerExcept(layer, {}); }
  void CloseAllByLayerExcept(const UiCanvasLayerDefinition& layer, const UiViewList& notToClose) override;
  void CloseAllExceptLayers(const UiLayerList& layersNotToClose) override;
  void CloseAll() override { CloseAllExceptLayers({}); }

  void Unload(const UiViewDefinition& view, const UiCanvasLayerDefinition& layer) override;
  void UnloadAllByLayer(const UiCanvasLayerDefinition& layer) override;
  void UnloadAll() override;

  bool IsAnyOpen(const UiLayerList& layersAsked) const override;
  void SetLayerVisibility(const UiCanvasLayerDefinition& layer, bool visible) override;
  bool BackButtonPressed() override;

 private:
  UiCanvasLayer* Find(const UiCanvasLayerDefinition& layer) const;
  UiCanvasLayer& GetOrCreate(const UiCanvasLayerDefinition& layer);
  void UpdateOpacity();

  base::Inject<engine::Stage> stage;
  base::Inject<IViewLoader> viewLoader;
  engine::Handle<engine::Node> uiRoot;
  // The front-most first.
  std::vector<UiCanvasLayer*> layers;
};

}  // namespace foundation
