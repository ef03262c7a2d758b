#pragma once

#include <deque>
#include <functional>

#include "engine/views/view_loader.h"
#include "foundation/ui_system.h"

namespace meta {

// Opens one view after the other, each when the one before was closed. A view that the app does not have counts as
// closed.
class ViewSequence final : public base::Owner {
 public:
  bool IsRunning() const { return isRunning; }
  void Start(foundation::IUiSystem& uiSystem, const engine::ViewLoader& views, const foundation::UiViewDefinition& view,
             const foundation::UiCanvasLayerDefinition& layer, std::deque<foundation::AnyUiData> data,
             std::function<void()> onComplete);

 private:
  void OpenNext();

  foundation::IUiSystem* ui = nullptr;
  const foundation::UiViewDefinition* shownView = nullptr;
  const foundation::UiCanvasLayerDefinition* shownLayer = nullptr;
  std::deque<foundation::AnyUiData> waiting;
  std::function<void()> complete;
  bool isRunning = false;
};

}  // namespace meta
