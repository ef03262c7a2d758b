#pragma once

#include <string>

#include "base/container.h"
#include "interfaces/competitions.h"
#include "shared/domains/matchmaking.h"

namespace match {

// What the table of a match is called. That of a tournament bears the name of its trophy.
class TableNames {
 public:
  std::string GetKey(const shared::TicketData& ticketData) const;

 private:
  base::Inject<interfaces::ITournamentsService> tournamentsService;
};

}  // namespace match
