#pragma once

#include "driven_player.h"
#include "games/tarot/tarot_game.h"

// Passes, and watches the table play.
class TarotPlayer final : public DrivenPlayer {
 public:
  using DrivenPlayer::DrivenPlayer;
  void Act() {
    if (IsTimeToLook()) ClickIfSeen("ContractButton1");
  }
};
