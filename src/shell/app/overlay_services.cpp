#include "shell/app/overlay_services.h"

#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"

namespace shell {

using interfaces::UiCanvasList;

void InteractionBlockService::Initialize() {
  overlay.emplace(uiCatalog->WaitForServerBlockScreen, UiCanvasList::InteractionBlock);
  overlay->Preload(*uiSystem);
}

void FadeTransitionService::Initialize() {
  overlay.emplace(uiCatalog->FadeTransitionScreen, UiCanvasList::Transitions);
  overlay->Preload(*uiSystem);
}

base::Task<> FadeTransitionService::StartTransitionAsync() {
  StartTransition();
  co_await base::RealSeconds(GetTransitionLengthInMs() / 1000.0);
}

}  // namespace shell
