#pragma once

#include "base/container.h"
#include "engine/views/view_loader.h"
#include "foundation/ui_system.h"
#include "match/connection/match_model.h"

namespace interfaces {
struct UiCatalog;
}

namespace match {

// Shows once a match which sticker pack there is to win.
class StickerPackReveal final {
 public:
  // Each match has a moment of its own, from 20 seconds on, from which it may show.
  void StartTimer(int endSeconds);
  // At a good moment for it. True the first time after that: the player then looks at the pack, if there is one.
  bool TryShow();

 private:
  void Show();

  base::Inject<MatchModel> matchModel;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<engine::ViewLoader> viewFiles;
  int delaySeconds = 0;
  bool isShown = false;
};

}  // namespace match
