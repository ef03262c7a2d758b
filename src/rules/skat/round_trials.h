#pragma once

#include "rules/skat/open_deal.h"
#include "rules/skat/seat_knowledge.h"

namespace skat {

// Plays the current round to its end on imagined deals, to find out how it may go.
class RoundTrials {
 public:
  RoundTrials(const SimSkatState& state, rules::SimPlayer player, int deals);

  // The card that is best for the player on average.
  int BestCard(CardSet choices) const;
  int BestDiscardInRamsch(CardSet choices) const;
  // From 0 to 1: how often the solo player wins, and how often the player himself would pay for a Ramsch.
  float SoloChance() const;
  float RiskInRamsch() const;

 private:
  template <class Try>
  int BestOf(CardSet choices, Try playOut) const;
  void DiscardForSolo(const SeatKnowledge& knowledge, CardsByPlace& deal) const;
  // The round as it stands, with the cards of a deal.
  OpenDeal Continue(const CardsByPlace& deal) const;
  // What an end is worth to the solo player; in Ramsch to the player himself.
  float WorthOf(const OpenDeal& end, const CardsByPlace& deal) const;
  float WorthInRamsch(const OpenDeal& end) const;
  bool PaysForRamsch(const OpenDeal& end) const;
  bool IsWon(const OpenDeal& end, int points) const;
  int PointsOfSolo(const OpenDeal& end, const CardsByPlace& deal) const;

  const SimSkatRound& round;
  const rules::SimPlayer player;
  // What the solo player needs.
  int pointsToWin;
  std::vector<CardsByPlace> deals;
};

}  // namespace skat
