#include "service/tournaments.h"

#include "base/collections.h"

namespace service {
namespace {

std::string SchedulePath(const std::string& tournamentId) {
  return shared::TournamentsConstants::GetScheduledTournamentsPath(std::string(Root), tournamentId);
}

}  // namespace

shared::Tournament Tournaments::Find(const std::string& tournamentId) const {
  CheckName(tournamentId, "a tournament");
  const auto fields = ledger.store.Read(SchedulePath(tournamentId));
  if (!fields) RefuseData("There is no such tournament");
  return shared::FromDocument<shared::Tournament>(*fields);
}

const shared::TournamentDefinition& Tournaments::DefinitionOf(const std::string& definitionId) const {
  const auto* found = base::FindBy(ledger.design.Tournaments, &shared::TournamentDefinition::Id, definitionId);
  if (!found) RefuseData("There is no such tournament any more");
  return *found;
}

bool Tournaments::IsOver(const std::string& tournamentId) const {
  return IsOver(tournamentId, ledger.Now());
}

bool Tournaments::IsOver(const std::string& tournamentId, base::TimePoint time) const {
  const auto fields = ledger.store.Read(SchedulePath(tournamentId));
  return !fields || shared::FromDocument<shared::Tournament>(*fields).EndTime < time;
}

bool Tournaments::IsForgotten(const std::string& tournamentId) const {
  return !ledger.store.Contains(SchedulePath(tournamentId));
}

}  // namespace service
