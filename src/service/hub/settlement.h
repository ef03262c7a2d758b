#pragma once

#include "service/ledger.h"
#include "service/tournament_functions.h"
#include "shared/domains/matchmaking.h"

namespace service {

// What a match brings and costs its players.
class Settlement {
 public:
  Settlement(const Ledger& gameLedger, TournamentFunctions& tournamentBooks)
      : ledger(gameLedger), tournaments(tournamentBooks) {}

  // Draws the sticker packs that the player will win, whatever his place: the app shows them during the match.
  void DrawStickerPacks(shared::Ticket& ticket) const;

  // Credits what the player's place is worth, and counts the match. Nobody is paid for rounds that he didn't play:
  // `part` says how much of the match he was there for.
  std::vector<shared::Item> Reward(const shared::Ticket& ticket, const shared::Match& match, float part = 1) const;

  // The player has left the match, or slept through it: he loses his stake, and pays what he owes the others.
  void Abandon(const shared::Ticket& ticket, const shared::Match& match) const;

  // Counts even a match that cost nothing, so that the app knows that this player has been at a table.
  void CountAbandonedGame(const shared::Ticket& ticket) const;

 private:
  // What the match brings in its tournament, if it belongs to one.
  std::vector<shared::Item> CountTournamentGame(const shared::Ticket& ticket, const shared::Match& match, int place,
                                                std::optional<int> score) const;

  const Ledger& ledger;
  TournamentFunctions& tournaments;
};

}  // namespace service
