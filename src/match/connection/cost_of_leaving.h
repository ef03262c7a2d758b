#pragma once

#include <string>

#include "base/container.h"
#include "interfaces/competitions.h"
#include "shared/domains/matchmaking.h"
#include "shell/texts/localization.h"

namespace match {

// Tells the player what he loses when his match goes on without him. `key` names the text for tables with a stake; the
// keys for tables where something else is lost begin with it.
class CostOfLeaving final {
 public:
  std::string Describe(const std::string& key, const shared::Ticket& ticket) const;

 private:
  base::Inject<shell::L10N> l10n;
  base::Inject<interfaces::ITournamentsService> tournamentsService;
};

}  // namespace match
