#pragma once

#include <deque>
#include <functional>

#include "engine/views/view_loader.h"
#include "foundation/ui_system.h"

namespace foundation {

// Opens a view once for each item of `data`, when the one before has closed. Completes at once if the view is missing.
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
