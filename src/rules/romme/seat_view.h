#pragma once

#include "rules/romme/messages.h"
#include "rules/romme/round.h"

namespace romme {

// What one seat may know of a round, in the words of the match. The cards of other hands and of the draw pile have no
// faces.
class SeatView {
 public:
  SeatView(const Round& watchedRound, int ofSeat, bool showsHands)
      : round(watchedRound), seat(ofSeat), areHandsOpen(showsHands) {}

  RommeCards Hand(int ofSeat) const;
  std::vector<PileSnapshot> Piles() const;

  std::shared_ptr<RoundSetupMessageValue> Deal(int roundIndex) const;
  // For the active seat alone; others get an empty list.
  std::vector<DrawCardAction> Draws(const std::vector<DrawCardType>& sources) const;
  // What fits the hand of the active seat, also what the rule set forbids at the moment: apps tell players why. None
  // for others.
  std::optional<std::vector<MoveCardAction>> Moves() const;
  // Those that the rule set does not let the active seat keep.
  std::vector<int> JokersToLay() const;
  rules::GameServerMessage LatestMove(const Move& move, int mover, bool isAutoMove) const;

 private:
  bool IsActive() const { return !round.IsOver() && round.ActiveSeat() == seat; }

  const Round& round;
  int seat;
  bool areHandsOpen;
};

// Whether a player saw this table. The card that he moves may have been under his finger.
bool FitsTable(const Round& round, const std::string& pilesHashCode, const Move& move);

// What a player asks for. Only ids count, faces are not his to tell. None for what is no move.
std::optional<Move> ReadMove(const rules::ClientMessage& message);

}  // namespace romme
