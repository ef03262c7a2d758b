#pragma once

#include "rules/maumau/client_model.h"
#include "rules/maumau/state.h"

// What the host of a match tells each seat, without the cards that it may not see.
namespace maumau {

// The match as one seat sees it. `nextTimeoutMs` is the time that the next player will have.
MauMauClientDataModel ViewOfSeat(const SimMauMauState& state, int playerIndex,
                                 const std::vector<std::string>& playerOrder, int nextTimeoutMs);

// The latest action; -1 for a dealt card that this seat may not see.
rules::SimAction LatestActionSeenBy(const SimMauMauState& state, int playerIndex);

}  // namespace maumau
