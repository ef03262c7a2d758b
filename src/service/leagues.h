#pragma once

#include "base/time.h"
#include "service/document_store.h"
#include "service/game_design.h"

namespace service {

class Player;

// Whether points that he wins now count in a league.
bool IsInLeague(const DocumentStore& store, const GameDesign& design, const Player& player, base::TimePoint now);

// Counts points won at the tables for the running season, and seats a player who is new to it in a group.
void CountLeaguePoints(DocumentStore& store, const GameDesign& design, const Player& player, const shared::Item& points,
                       base::TimePoint now);

// Updates the player's name and avatar in his groups.
void RenameInLeagues(DocumentStore& store, const GameDesign& design, const Player& player);

// Corrects the division in the profiles of made-up players: earlier services lost it at each start.
void ShowWhereMachinePlayersPlay(DocumentStore& store, const GameDesign& design);

// Closes each season that is over, with a result for everyone who took part, and opens the next one.
void TurnLeagueSeasons(DocumentStore& store, const GameDesign& design, base::TimePoint now);

}  // namespace service
