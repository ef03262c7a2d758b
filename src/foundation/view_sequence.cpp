#include "foundation/view_sequence.h"

namespace foundation {

void ViewSequence::Start(IUiSystem& uiSystem, const engine::ViewLoader& views, const UiViewDefinition& view,
                         const UiCanvasLayerDefinition& layer, std::deque<AnyUiData> data,
                         std::function<void()> onComplete) {
  if (!views.Exists(view.AssetReference)) data.clear();
  ui = &uiSystem;
  shownView = &view;
  shownLayer = &layer;
  waiting = std::move(data);
  complete = std::move(onComplete);
  isRunning = true;
  ui->UiClosed.Subscribe(*this, [this](const auto& closedView, const auto& closedLayer) {
    if (&closedView == shownView && &closedLayer == shownLayer) OpenNext();
  });
  OpenNext();
}

void ViewSequence::OpenNext() {
  if (!waiting.empty()) {
    auto data = std::move(waiting.front());
    waiting.pop_front();
    ui->Open(*shownView, *shownLayer, std::move(data));
    return;
  }
  ui->UiClosed.Unsubscribe(*this);
  isRunning = false;
  if (const auto done = std::exchange(complete, nullptr)) done();
}

}  // namespace foundation
