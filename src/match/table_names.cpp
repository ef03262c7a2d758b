#include "match/table_names.h"

#include "shell/texts/loca_keys.h"

namespace match {

std::string TableNames::GetKey(const shared::TicketData& ticketData) const {
  const std::string tournamentId =
      shared::TicketDataHelper::GetTicketDataString(ticketData.Data, shared::TicketDataConstants::TournamentIdKey, "");
  const auto tournament = tournamentsService->GetTournament(tournamentId);
  if (tournament) return shell::LocaKeyHelper::GetTrophyName(tournament->GetTrophyId());
  return shell::LocaKeyHelper::GetTableNameKey(ticketData.TableGroupId, ticketData.TableId);
}

}  // namespace match
