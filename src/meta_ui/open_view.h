#pragma once

#include "engine/views/view_loader.h"
#include "foundation/ui_system.h"
#include "shell/screens/coming_soon.h"

namespace meta_ui {

// Opens a view of the lobby; one that is not built yet tells the player that it is coming.
class OpenView {
 public:
  void operator()(const foundation::UiViewDefinition& view, const foundation::UiCanvasLayerDefinition& layer,
                  foundation::AnyUiData data = {}) const;

 private:
  base::Inject<engine::ViewLoader> viewFiles;
  base::Inject<foundation::IUiSystem> uiSystem;
  shell::ComingSoon comingSoon;
};

}  // namespace meta_ui
