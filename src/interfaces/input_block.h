#pragma once

#include "base/log.h"
#include "foundation/ui_system.h"
#include "interfaces/ui_canvas_list.h"

namespace interfaces {

// Blocks the player's input for as long as it lives, without the sign for long waits that InteractionBlock shows.
class InputBlock {
 public:
  // `blockScreen` is the catalogue's InteractionBlockScreen.
  InputBlock(foundation::IUiSystem& blockedUi, const foundation::UiViewDefinition& blockScreen)
      : uiSystem(blockedUi), screen(blockScreen) {
    uiSystem.Open(screen, UiCanvasList::InteractionBlock);
  }
  InputBlock(const InputBlock&) = delete;
  InputBlock& operator=(const InputBlock&) = delete;
  // Whoever hears that the view closes may throw.
  ~InputBlock() {
    base::RunLogged([this] { uiSystem.Close(screen, UiCanvasList::InteractionBlock); });
  }

 private:
  foundation::IUiSystem& uiSystem;
  const foundation::UiViewDefinition& screen;
};

}  // namespace interfaces
