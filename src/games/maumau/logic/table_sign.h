#pragma once

#include "base/container.h"
#include "base/task.h"
#include "games/maumau/model/maumau_core_game_messages.h"

namespace maumau {

// The sign at the discard pile: the wish in force, or how many cards are to be drawn.
class MauMauTableSign final : public base::Owner {
 public:
  // Takes the place of a sign that is still to come.
  void Show(MauMauGameAction action, double delay);
  // Takes it away unless it still holds.
  void Check(const MauMauCoreGameRoundInfo& round);

 private:
  base::Routine showing;
  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace maumau
