#pragma once

#include "base/container.h"
#include "foundation/ui_system.h"
#include "interfaces/ui_canvas_list.h"

namespace match {

// Closes all that the match has opened, however it ends: the callbacks of its popups belong to the match.
class OpenPopups final {
 public:
  void Dispose() {
    using interfaces::UiCanvasList;
    for (const auto* layer : {&UiCanvasList::Chat, &UiCanvasList::Popups, &UiCanvasList::GameplayPopups,
                              &UiCanvasList::InteractiveTutorialPopups}) {
      uiSystem->UnloadAllByLayer(*layer);
    }
  }

 private:
  base::Inject<foundation::IUiSystem> uiSystem;
};

}  // namespace match
