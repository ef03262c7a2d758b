#pragma once

#include "rules/core_game.h"

namespace match {

// What the common part of a match needs from each game's own model.
struct IClientModel {
  virtual ~IClientModel() = default;
  // Prepares the model for the match that starts.
  virtual void Init() {}
  virtual bool IsLocalPlayerActive() const { return false; }
  // The match so far is being shown to a player who comes back.
  bool IsRejoining() const { return LastAppliedStep.MoveInstant; }

  int NumberOfPlayers = 0;
  int NumberOfRounds = 0;
  int CurrentRoundIndex = 0;
  int LocalPlayerIndex = 0;
  bool IsGameOver = false;
  rules::CoreGameStep LastAppliedStep;
};

// Adds whose turn it is, and turns the table so that the local player sits at seat 0. -1 stands for no seat.
struct BaseClientModel : IClientModel {
  bool IsLocalPlayerActive() const override { return LocalPlayerIndex == ActivePlayerIndex; }
  bool IsLocalPlayer(int playerIndex) const { return playerIndex == LocalPlayerIndex; }

  // Valid only after the game's setup has set the number of players.
  int ConvertToLocalPlayerBasedIndex(int playerIndex) const {
    return playerIndex == -1 ? -1 : (playerIndex + NumberOfPlayers - LocalPlayerIndex) % NumberOfPlayers;
  }
  int ConvertFromLocalPlayerBasedIndex(int localIndex) const {
    return localIndex == -1 ? -1 : (localIndex + LocalPlayerIndex) % NumberOfPlayers;
  }

  int ActivePlayerIndex = -1;
};

}  // namespace match
