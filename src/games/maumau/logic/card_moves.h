#pragma once

#include <functional>
#include <map>
#include <optional>

#include "base/container.h"
#include "base/task.h"
#include "games/maumau/model/maumau_core_game_messages.h"

namespace maumau {

// Tells the table which cards move where. Some move a little after the step that told it, as in a deal: whoever comes
// next finds them where they belong. The player's own card flies before the service has heard of it.
class MauMauCardMoves final : public base::Owner {
 public:
  using Location = SimMauMauCardLocation;
  // Comes at its time, or earlier and without animation.
  using Happening = std::function<void(bool moveInstant)>;

  void Move(Location source, Location target, int cardId, bool moveInstant, bool playSound = true);
  void Later(double seconds, Happening happening);
  void CatchUp();

  void PlayAhead(int seat, int cardId);
  // What the service says. The player's card is there already, unless the service has played another one for him.
  void Play(int seat, int cardId, bool moveInstant);
  // The step is over that had to confirm it.
  void ReturnRefusedCard();

 private:
  struct PlayedCard {
    int Seat = -1;
    int CardId = -1;
    bool operator==(const PlayedCard&) const = default;
  };

  base::Routine ShowUpcoming();

  // By their times.
  std::multimap<double, Happening> upcoming;
  base::Routine showing;
  // Nobody has confirmed it yet.
  std::optional<PlayedCard> playedAhead;
  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace maumau
