#pragma once

#include "rules/skat/open_deal.h"
#include "rules/skat/seat_knowledge.h"

namespace skat {

// How the games would end that a player may play alone, each tried on the same imagined deals.
class SoloTrials {
 public:
  using Game = SimSkatAnnounceGameTypeAction;
  using Hand = SimSkatAnnounceHandGameAction;

  struct Plan {
    Game game = Game::Unknown;
    // By number. None: the player decides by rule of thumb, when he has seen the skat.
    CardSet laidDown = 0;
    // What it brings on average.
    float score = 0;
  };

  SoloTrials(const SimSkatState& state, rules::SimPlayer player, int deals);

  // The skat is still unseen, or laid down.
  Plan BestGame(Hand hand, int bid) const;
  // The player holds the skat, or what he hasn't laid down of it.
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
