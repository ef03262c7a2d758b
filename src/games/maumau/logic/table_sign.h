#pragma once

#include "base/container.h"
#include "base/task.h"
#include "games/maumau/model/maumau_core_game_messages.h"

namespace maumau {

// The sign at the discard pile: the wish in force, or how many cards are to be drawn.
class MauMauTableSign final : public base::Owner {
 public:
  // Replaces a sign that is still to come.
  void Show(MauMauGameAction action, double delay);
  // Removes the sign unless it still applies.
  void Check(const MauMauCoreGameRoundInfo& round);

 private:
  base::Routine showing;
  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace maumau
