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

// Shows a player in his groups as he looks and is called now.
void RenameInLeagues(DocumentStore& store, const GameDesign& design, const Player& player);

// The profiles of made-up players say where they play now. Earlier services forgot it at each start.
void ShowWhereMachinePlayersPlay(DocumentStore& store, const GameDesign& design);

// Closes each season that is over, with a result for everyone who took part, and opens the next one.
void TurnLeagueSeasons(DocumentStore& store, const GameDesign& design, base::TimePoint now);

}  // namespace service
