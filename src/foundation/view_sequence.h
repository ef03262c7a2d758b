#pragma once

#include <deque>
#include <functional>

#include "engine/views/view_loader.h"
#include "foundation/ui_system.h"

namespace foundation {

// Opens one view after the other, each when the one before was closed. A view that the app does not have counts as
// closed.
class ViewSequence final : public base::Owner {
 public:
  bool IsRunning() const { return isRunning; }
  void Start(IUiSystem& uiSystem, const engine::ViewLoader& views, const UiViewDefinition& view,
             const UiCanvasLayerDefinition& layer, std::deque<AnyUiData> data, std::function<void()> onComplete);

 private:
  void OpenNext();

  IUiSystem* ui = nullptr;
  const UiViewDefinition* shownView = nullptr;
  const UiCanvasLayerDefinition* shownLayer = nullptr;
  std::deque<AnyUiData> waiting;
  std::function<void()> complete;
  bool isRunning = false;
};

}  // namespace foundation
