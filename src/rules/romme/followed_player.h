#pragma once

#include "rules/romme/seat_view.h"

namespace romme {

// A player at his app, for tests and recordings. He knows only what his seat was told, and chooses at random, so that
// every kind of move occurs.
class RommePlayer {
 public:
  explicit RommePlayer(std::int32_t seed) : random(seed) {}

  void Follow(const rules::CoreGameStep& step);
  // What he sends now; none while he has to wait.
  std::optional<rules::ClientMessage> Decide();
  // The message with which his app asks for this move.
  rules::ClientMessage Ask(const Move& move) const;
  // He has been offered a draw or moves.
  bool IsOnTheMove() const { return !draws.empty() || !moves.empty(); }

  std::string PilesHashCode() const;
  const RommeCards& Pile(RommePileType type, int index) const { return piles.at({type, index}); }
  const RommeCards& Hand() const { return Pile(RommePileType::PlayerHand, seat); }
  // The latest message that he received.
  const rules::GameServerMessage& Heard() const { return heard; }
  bool IsGameOver() const { return isGameOver; }

 private:
  void Apply(const RoundSetupMessageValue& value);
  void Apply(const SnapshotGameServerMessageValue& value);
  void MoveCard(const RommeCardVo& card, const RommePileVo& pile, int position = -1);
  Move ChooseMove();
  bool MayDiscard(int cardId) const;

  rules::CoreGameRandom random;
  std::map<std::pair<RommePileType, int>, RommeCards> piles;
  rules::GameServerMessage heard;
  int seat = -1;
  bool isGameOver = false;

  // His turn: what he was offered, and what binds him.
  std::vector<DrawCardAction> draws;
  std::vector<MoveCardAction> moves;
  std::vector<int> jokersToLay;
  std::optional<int> cardFromDiscardPile;
  bool mayExtend = false;
  bool mustConfirm = false;
};

}  // namespace romme
