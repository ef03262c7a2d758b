#pragma once

#include "rules/romme/seat_view.h"

namespace service {

// A player at his app, for tests and recordings: he knows what his seat was told, and decides at random among what he
// may do, so that everything happens.
class RommePlayer {
 public:
  explicit RommePlayer(std::int32_t seed) : random(seed) {}

  void Follow(const rules::CoreGameStep& step);
  // What he sends now; none while he has to wait.
  std::optional<rules::ClientMessage> Decide();
  // How his app asks for this move.
  rules::ClientMessage Ask(const romme::Move& move) const;
  // He has been offered a draw or moves.
  bool IsOnTheMove() const { return !draws.empty() || !moves.empty(); }

  std::string PilesHashCode() const;
  const romme::RommeCards& Pile(romme::RommePileType type, int index) const { return piles.at({type, index}); }
  const romme::RommeCards& Hand() const { return Pile(romme::RommePileType::PlayerHand, seat); }
  // Of the last message.
  const rules::GameServerMessage& Heard() const { return heard; }
  bool IsGameOver() const { return isGameOver; }

 private:
  void Apply(const romme::RoundSetupMessageValue& value);
  void Apply(const romme::SnapshotGameServerMessageValue& value);
  void MoveCard(const romme::RommeCardVo& card, const romme::RommePileVo& pile, int position = -1);
  romme::Move ChooseMove();
  bool MayDiscard(int cardId) const;

  rules::CoreGameRandom random;
  std::map<std::pair<romme::RommePileType, int>, romme::RommeCards> piles;
  rules::GameServerMessage heard;
  int seat = -1;
  bool isGameOver = false;

  // His turn: what he was offered, and what binds him.
  std::vector<romme::DrawCardAction> draws;
  std::vector<romme::MoveCardAction> moves;
  std::vector<int> jokersToLay;
  std::optional<int> cardFromDiscardPile;
  bool mayExtend = false;
  bool mustConfirm = false;
};

}  // namespace service
