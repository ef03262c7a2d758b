#pragma once

#include "base/container.h"
#include "engine/views/view_loader.h"
#include "foundation/ui_system.h"
#include "match/connection/match_model.h"

namespace interfaces {
struct UiCatalog;
}

namespace match {

// Shows once per match which sticker pack can be won.
class StickerPackReveal final {
 public:
  // Chooses the moment in this match, after 20 seconds at the earliest, from which the pack can be shown.
  void StartTimer(int endSeconds);
  // To be called when the pack doesn't disturb the player. Returns true the first time after the chosen moment: the
  // player is then looking at the pack, if there is one.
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
