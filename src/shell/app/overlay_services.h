#pragma once

#include <algorithm>

#include "foundation/ui_system.h"
#include "interfaces/fade_transition_service.h"
#include "interfaces/interaction_block_service.h"

namespace interfaces {
struct UiCatalog;
}

namespace shell {

// A view that covers the screen until each Show() has had its Hide().
class CountedOverlay {
 public:
  CountedOverlay(const foundation::UiViewDefinition& overlayView, const foundation::UiCanvasLayerDefinition& viewLayer)
      : view(overlayView), layer(viewLayer) {}
  void Preload(foundation::IUiSystem& ui) const { ui.Preload(view, layer); }
  void Show(foundation::IUiSystem& ui) {
    ++counter;
    ui.Open(view, layer, {});
  }
  void Hide(foundation::IUiSystem& ui) {
    counter = std::max(0, counter - 1);
    if (counter == 0) ui.Close(view, layer);
  }
  void Reset(foundation::IUiSystem& ui) {
    counter = 0;
    ui.Close(view, layer);
  }

 private:
  const foundation::UiViewDefinition& view;
  const foundation::UiCanvasLayerDefinition& layer;
  int counter = 0;
};

class InteractionBlockService final : public interfaces::IInteractionBlockService {
 public:
  void Initialize();
  void ShowBlocker() override { overlay->Show(*uiSystem); }
  void HideBlocker() override { overlay->Hide(*uiSystem); }
  void Reset() override { overlay->Reset(*uiSystem); }

 private:
  std::optional<CountedOverlay> overlay;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
};

class FadeTransitionService final : public interfaces::IFadeTransitionService, public base::Owner {
 public:
  void Initialize();
  void StartTransition() override { overlay->Show(*uiSystem); }
  base::Task<> StartTransitionAsync() override;
  void StopTransition() override { overlay->Hide(*uiSystem); }
  int GetTransitionLengthInMs() const override { return 250; }
  void Reset() override { overlay->Reset(*uiSystem); }

 private:
  std::optional<CountedOverlay> overlay;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
};

}  // namespace shell
