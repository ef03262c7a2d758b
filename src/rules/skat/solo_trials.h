#pragma once

#include "rules/skat/open_deal.h"
#include "rules/skat/seat_knowledge.h"

namespace skat {

// Tries the games that a player could play alone, all on the same imagined deals.
class SoloTrials {
 public:
  using Game = SimSkatAnnounceGameTypeAction;
  using Hand = SimSkatAnnounceHandGameAction;

  struct Plan {
    Game game = Game::Unknown;
    // Card numbers. If empty, the player chooses by rule of thumb after he has seen the skat.
    CardSet discards = 0;
    // The average score.
    float score = 0;
  };

  SoloTrials(const SimSkatState& state, rules::SimPlayer player, int deals);

  // For a player who hasn't seen the skat, or has already discarded.
  Plan BestGame(Hand hand, int bid) const;
  // For a player who has taken the skat and still has to discard one or two cards.
  Plan BestDiscard(int bid) const;
  float ScoreOf(const Plan& plan, Hand hand, int bid) const;

 private:
  float ScoreOn(const CardsByPlace& deal, const Plan& plan, Hand hand, int bid) const;
  void ImproveDiscard(Plan& plan, int bid) const;

  const SeatKnowledge knowledge;
  const rules::SimPlayer player;
  const rules::SimPlayer forehand;
  std::vector<CardsByPlace> deals;
};

}  // namespace skat
