#pragma once

#include "rules/romme/messages.h"
#include "rules/romme/round.h"

namespace romme {

// What one seat may know about a round, as the messages of the match tell it. The cards of other hands and of the draw
// pile have no faces.
class SeatView {
 public:
  SeatView(const Round& watchedRound, int ofSeat, bool showsHands)
      : round(watchedRound), seat(ofSeat), areHandsOpen(showsHands) {}

  RommeCards Hand(int ofSeat) const;
  std::vector<PileSnapshot> Piles() const;

  std::shared_ptr<RoundSetupMessageValue> Deal(int roundIndex) const;
  // For the active seat alone; others get an empty list.
  std::vector<DrawCardAction> Draws(const std::vector<DrawCardType>& sources) const;
  // All moves that fit the hand of the active seat, even those that the rule set forbids at the moment: apps tell
  // players why. None for other seats.
  std::optional<std::vector<MoveCardAction>> Moves() const;
  // The taken jokers that the rule set does not let the active seat keep.
  std::vector<int> JokersToLay() const;
  rules::GameServerMessage LatestMove(const Move& move, int mover, bool isAutoMove) const;

 private:
  bool IsActive() const { return !round.IsOver() && round.ActiveSeat() == seat; }

  const Round& round;
  int seat;
  bool areHandsOpen;
};

// Whether a player saw this table. The card that he moves may be missing from his piles, since he was dragging it.
bool FitsTable(const Round& round, const std::string& pilesHashCode, const Move& move);

// The move that a player asks for; none if the message isn't a move. Only the ids of cards count, whatever faces
// he sends.
std::optional<Move> ReadMove(const rules::ClientMessage& message);

}  // namespace romme
