#pragma once

#include <string>

#include "base/container.h"
#include "interfaces/competitions.h"
#include "shared/domains/matchmaking.h"
#include "shell/texts/localization.h"

namespace match {

// What a player loses when his match goes on without him, in the words of whoever tells him: below `key` lies one text
// for tables with a stake, and others for all tables where something else is lost.
class CostOfLeaving final {
 public:
  std::string Describe(const std::string& key, const shared::Ticket& ticket) const;

 private:
  base::Inject<shell::L10N> l10n;
  base::Inject<interfaces::ITournamentsService> tournamentsService;
};

}  // namespace match
