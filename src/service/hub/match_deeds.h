#pragma once

#include "service/deeds.h"
#include "shared/domains/matchmaking.h"

namespace service {

// What a player has done by playing a match to its end, and what he has won there.
std::vector<Deed> DeedsOf(const shared::Ticket& ticket, const shared::Match& match,
                          const std::vector<shared::Item>& rewards);

// A match was lost, or left: it ends what he had won in a row.
Deed EndOfWins(const shared::Ticket& ticket);

}  // namespace service
