#pragma once

#include <functional>
#include <map>
#include <optional>

#include "base/container.h"
#include "base/task.h"
#include "games/maumau/model/maumau_core_game_messages.h"

namespace maumau {

// Tells the table which cards move where. Some move after a delay, as in a deal; a later step completes them first. The
// player's own card flies before the service has heard of it.
class MauMauCardMoves final : public base::Owner {
 public:
  using Location = SimMauMauCardLocation;
  // Called at its time, or earlier and without animation.
  using Happening = std::function<void(bool moveInstant)>;

  void Move(Location source, Location target, int cardId, bool moveInstant, bool playSound = true);
  void Later(double seconds, Happening happening);
  void CatchUp();

  void PlayAhead(int seat, int cardId);
  // Plays the card that the service reports. The player's own is there already, unless the service played another one.
  void Play(int seat, int cardId, bool moveInstant);
  // Takes back the card that was played ahead if the step hasn't confirmed it.
  void ReturnRefusedCard();

 private:
  struct PlayedCard {
    int Seat = -1;
    int CardId = -1;
    bool operator==(const PlayedCard&) const = default;
  };

  base::Routine ShowUpcoming();

  // Keyed by time.
  std::multimap<double, Happening> upcoming;
  base::Routine showing;
  // Not confirmed by the service yet.
  std::optional<PlayedCard> playedAhead;
  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace maumau
