#include "foundation/view_sequence.h"

namespace foundation {

base::Task<> WaitUntilClosed(const base::Owner&, IUiSystem& uiSystem, const UiViewDefinition& view,
                             const UiCanvasLayerDefinition& layer) {
  class Listener : public base::Owner {};
  const auto closed = std::make_shared<base::TaskSource<>>();
  const Listener listener;
  uiSystem.UiClosed.Subscribe(listener, [&view, &layer, closed](const auto& closedView, const auto& closedLayer) {
    if (&closedView == &view && &closedLayer == &layer) closed->TrySetResult();
  });
  co_await closed->GetTask();
}

base::Task<> ShowInTurn(const base::Owner& owner, IUiSystem& uiSystem, const engine::ViewLoader& views,
                        const UiViewDefinition& view, const UiCanvasLayerDefinition& layer,
                        std::vector<AnyUiData> data) {
  if (!views.Exists(view.AssetReference)) co_return;
  for (AnyUiData& one : data) {
    const auto closed = WaitUntilClosed(owner, uiSystem, view, layer);
    uiSystem.Open(view, layer, std::move(one));
    co_await closed;
  }
}

}  // namespace foundation
