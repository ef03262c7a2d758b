#pragma once

#include "rules/maumau/client_model.h"
#include "rules/maumau/state.h"

// What the host of a match tells each seat, without the cards that it may not see.
namespace maumau {

// The match for one seat. `nextTimeoutMs` is what the next player will have.
MauMauClientDataModel ViewOfSeat(const SimMauMauState& state, int playerIndex,
                                 const std::vector<std::string>& playerOrder, int nextTimeoutMs);

// The latest action, -1 for a card that was dealt hidden to this seat.
rules::SimAction LatestActionSeenBy(const SimMauMauState& state, int playerIndex);

}  // namespace maumau
