#pragma once

#include "base/container.h"
#include "foundation/ui_system.h"
#include "interfaces/ui_canvas_list.h"

namespace match {

// Closes what the match has opened, whichever way it ends. What popups call when they close belongs to the match.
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
