#pragma once

#include <vector>

#include "match/gameplay/client_model.h"
#include "match/gameplay/match_messages.h"

namespace match {

// Throws if these numbers don't fit the match.
void CheckSeats(const shared::Match& match, int numberOfPlayers, int localPlayerIndex);

// Prepares the model for the first round, from the message that all games with keyed messages begin with.
template <class GameSetup>
void SetUpTable(BaseClientModel& model, const shared::Match& match, const GameSetup& setup) {
  CheckSeats(match, setup.NumberOfPlayers, setup.LocalPlayerIndex);
  model.NumberOfPlayers = setup.NumberOfPlayers;
  model.LocalPlayerIndex = setup.LocalPlayerIndex;
  model.NumberOfRounds = setup.NumberOfRounds;
  model.CurrentRoundIndex = 0;
  model.IsGameOver = false;
}

PlayerInfoData GetPlayer(const MatchModel& matchModel, int seat);
// Who sits at the first `seats` places, as the local player sees them.
std::vector<PlayerInfoData> GetPlayers(const BaseClientModel& model, const MatchModel& matchModel, int seats);

}  // namespace match
