#pragma once

#include <string>

#include "base/container.h"
#include "interfaces/competitions.h"
#include "interfaces/tables.h"
#include "shared/domains/matchmaking.h"
#include "shell/texts/localization.h"

namespace match {

// Finds the key of the text that names a match's table. The table of a tournament is named after its trophy.
class TableNames {
 public:
  std::string GetKey(const shared::TicketData& ticketData) const;

 private:
  base::Inject<interfaces::ITournamentsService> tournamentsService;
  base::Inject<interfaces::ITableGroupProvider> tableGroupProvider;
  base::Inject<shell::L10N> l10n;
};

}  // namespace match
