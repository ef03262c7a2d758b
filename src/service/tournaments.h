#pragma once

#include "service/ledger.h"
#include "shared/domains/tournaments.h"

namespace service {

// Looks tournaments up, and changes nothing.
class Tournaments {
 public:
  explicit Tournaments(const Ledger& gameLedger) : ledger(gameLedger) {}

  shared::Tournament Find(const std::string& tournamentId) const;
  const shared::TournamentDefinition& DefinitionOf(const std::string& definitionId) const;
  // True also when it ended so long ago that it has been forgotten.
  bool IsOver(const std::string& tournamentId) const;
  bool IsOver(const std::string& tournamentId, base::TimePoint time) const;
  bool IsForgotten(const std::string& tournamentId) const;

 private:
  const Ledger& ledger;
};

}  // namespace service
