#include "match/connection/cost_of_leaving.h"

#include "shell/texts/text_format.h"

namespace match {

std::string CostOfLeaving::Describe(const std::string& key, const shared::Ticket& ticket) const {
  const std::string tournamentId = shared::TicketDataHelper::GetTicketDataString(
      ticket.TicketData.Data, shared::TicketDataConstants::TournamentIdKey, "");
  if (const auto tournament = tournamentsService->GetTournament(tournamentId))
    return l10n->GetText(key + "InTournament", {shell::GetFormattedNumber(tournament->Definition.AbortMatchPoints)});
  if (ticket.TicketPrice.empty()) return l10n->GetText(key + "WithoutStake");
  const std::string ownKey = key + "In" + ticket.TicketData.TableGroupId;
  return l10n->GetText(l10n->HasKey(ownKey) ? ownKey : key);
}

}  // namespace match
