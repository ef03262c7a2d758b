#include "match/table_names.h"

#include "meta_ui/home/table_item.h"
#include "shell/texts/loca_keys.h"

namespace match {

std::string TableNames::GetKey(const shared::TicketData& ticketData) const {
  const std::string tournamentId =
      shared::TicketDataHelper::GetTicketDataString(ticketData.Data, shared::TicketDataConstants::TournamentIdKey, "");
  const auto tournament = tournamentsService->GetTournament(tournamentId);
  if (tournament) return shell::LocaKeyHelper::GetTrophyName(tournament->GetTrophyId());
  const auto table = tableGroupProvider->GetTableDefinition(ticketData.TableGroupId, ticketData.TableId);
  return meta_ui::GetTableNameKey(ticketData.TableGroupId, table.value_or(shared::TableDefinition{ticketData.TableId}),
                                  *l10n);
}

}  // namespace match
