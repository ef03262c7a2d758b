#pragma once

#include "service/deeds.h"
#include "shared/domains/matchmaking.h"

namespace service {

// What a player has done by playing a match to its end, and what he has won there.
std::vector<Deed> DeedsOf(const shared::Ticket& ticket, const shared::Match& match,
                          const std::vector<shared::Item>& rewards);

// Losing or leaving a match, which ends the player's winning streak.
Deed EndOfWins(const shared::Ticket& ticket);

}  // namespace service
