#pragma once

#include "foundation/error_reload_popup.h"
#include "foundation/ui_view_definition.h"

namespace interfaces {

// The layers that views open on, the rearmost first. The lower the ordinal, the nearer to the player.
struct UiCanvasList {
  using Layer = const foundation::UiCanvasLayerDefinition;

  inline static Layer Screens{"Screens", 11};
  inline static Layer GameplayPopups{"GameplayPopups", 10};
  inline static Layer InteractiveTutorialPopups{"InteractiveTutorialPopups", 10};
  inline static Layer Popups{"Popups", 9};
  inline static Layer ForegroundScreens{"ForegroundScreens", 8};
  inline static Layer Rewards{"Rewards", 7};
  inline static Layer Blimps{"Blimps", 6};
  inline static Layer Chat{"Chat", 5};
  inline static Layer InteractionBlock{"InteractionBlock", 4};
  inline static Layer Transitions{"Transitions", 3};
  inline static Layer LoadingScreen{"LoadingScreen", 2};
  static constexpr Layer& ForegroundPopups = foundation::ForegroundPopups;
};

}  // namespace interfaces
