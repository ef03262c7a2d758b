#pragma once

#include "service/ledger.h"
#include "shared/domains/matchmaking.h"

namespace service {

// What the design offers at one table, and what a player may add to it.
struct TableOffer {
  const GameDesign::TableGroup& group;
  const GameDesign::Table& table;
  // The next game of the player's tournament; null at other tables.
  const shared::TournamentGame* tournamentGame = nullptr;
};

// A ticket that is not paid yet. The design decides how the table is played; the player makes only the choices that it
// leaves open. Services that allow cheats let him decide everything.
shared::Ticket MakeTicket(UserId userId, const shared::TicketData& wishes, const TableOffer& offer, bool allowsCheats);

// How many of the seats are for people; agents take the others.
int HumanSeatsOf(const shared::Ticket& ticket);

}  // namespace service
