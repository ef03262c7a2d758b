#include "meta/view_sequence.h"

namespace meta {

void ViewSequence::Start(foundation::IUiSystem& uiSystem, const engine::ViewLoader& views,
                         const foundation::UiViewDefinition& view, const foundation::UiCanvasLayerDefinition& layer,
                         std::deque<foundation::AnyUiData> data, std::function<void()> onComplete) {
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

}  // namespace meta
