#pragma once

#include <optional>

#include "base/task.h"
#include "shared/domains/matchmaking.h"

namespace interfaces {

// What the next match starts with: a new ticket, or one that still runs.
struct MatchMakingInitValues {
  std::optional<shared::TicketData> CreateTicketData;
  std::optional<shared::Ticket> RunningTicket;
};

// The table: everything that exists only while a match is on.
class IMatchScene {
 public:
  virtual ~IMatchScene() = default;
  virtual base::Routine Load(const MatchMakingInitValues& initValues) = 0;
  virtual base::Routine Unload() = 0;
};

}  // namespace interfaces
