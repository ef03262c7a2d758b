#pragma once

#include "foundation/ui_system.h"
#include "games/skat/model/skat_popup_data.h"
#include "games/skat/skat_ids.h"
#include "match/gameplay/delayed_popup.h"
#include "match/gameplay/sticker_pack_reveal.h"
#include "match/screen/player_profiles.h"

namespace skat {

// Shows how a round or the match has ended.
class SkatResultPopups final {
 public:
  // Waits until the table has shown the last trick, and the sticker pack if there is one to win.
  void OpenRoundResult(base::TimePoint timeToClose, std::function<void()> pressedContinueAction);
  void OpenFinalScore(std::function<void()> pressedContinueAction);

 private:
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<SkatUiCatalog> skatUiCatalog;
  base::Inject<SkatCoreGameModel> model;
  base::Inject<match::MatchModel> matchModel;
  base::Inject<match::DelayedPopup> delayedPopup;
  base::Inject<match::StickerPackReveal> stickerPackReveal;
  match::PlayerProfiles profiles;
};

}  // namespace skat
