#include "rules/romme/followed_player.h"

#include <algorithm>

#include "rules/romme/best_melds.h"

namespace romme {
namespace {

template <class Value>
const Value* As(const rules::GameServerMessage& message) {
  return dynamic_cast<const Value*>(message.Value.get());
}

template <class Value, class Action>
rules::ClientMessage Message(const char* key, Action Value::* member, std::type_identity_t<Action> action,
                             std::string hash) {
  auto value = std::make_shared<Value>();
  value->PilesHashCode = std::move(hash);
  (*value).*member = std::move(action);
  return {key, value};
}

}  // namespace

void RommePlayer::Follow(const rules::CoreGameStep& step) {
  if (step.Messages.empty()) return;
  heard = rules::DecodeMessage<rules::GameServerMessage>(step.Messages.at(0), RommeJson());
  draws.clear();
  moves.clear();
  if (const auto* value = As<GameSetupMessageValue>(heard)) seat = value->LocalPlayerIndex;
  if (const auto* value = As<RoundSetupMessageValue>(heard)) Apply(*value);
  if (const auto* value = As<TurnStartedMessageValue>(heard)) {
    draws = value->DrawCardActions;
    cardFromDiscardPile.reset();
  }
  if (const auto* value = As<DrawPileReshuffledMessageValue>(heard))
    for (const auto& action : value->ReshuffledCardActions) MoveCard(*action.Card, *action.Target);
  if (const auto* value = As<SnapshotGameServerMessageValue>(heard)) Apply(*value);
  if (const auto* value = As<RoundResultMessageValue>(heard)) {
    isGameOver = value->IsGameOver;
    mustConfirm = !isGameOver;
  }
}

void RommePlayer::Apply(const RoundSetupMessageValue& value) {
  piles.clear();
  piles[{RommePileType::Draw, 0}] = value.DrawPile;
  piles[{RommePileType::Discard, 0}] = {value.DiscardCard.value()};
  for (const auto& hand : value.PlayerCardsData)
    piles[{RommePileType::PlayerHand, hand.PlayerIndex}] = hand.PlayerCards;
}

void RommePlayer::Apply(const SnapshotGameServerMessageValue& value) {
  const auto takeOffer = [&](const auto& one) {
    if (one.ActivePlayerIndex == seat) moves = one.AllowedMoveCardActions.value_or(moves);
    if constexpr (requires { one.IsMeldExtensionAllowed; }) mayExtend = one.IsMeldExtensionAllowed;
  };
  if (const auto* drawn = As<CardDrawnMessageValue>(heard)) {
    MoveCard(*drawn->DrawCardAction.Card, *drawn->DrawCardAction.Target);
    if (drawn->DrawnCardFromDiscard) cardFromDiscardPile = drawn->DrawnCardFromDiscard->Id;
    takeOffer(*drawn);
  } else if (const auto* discarded = As<CardDiscardedMessageValue>(heard)) {
    MoveCard(*discarded->DiscardCardAction.Card, *discarded->DiscardCardAction.Target);
  } else if (const auto* created = As<MeldCreatedMessageValue>(heard)) {
    for (const auto& card : created->CreateMeldAction.Cards)
      MoveCard(card, {RommePileType::Meld, created->CreateMeldAction.MeldIndex});
    takeOffer(*created);
  } else if (const auto* extended = As<MeldExtendedMessageValue>(heard)) {
    const MoveCardAction& action = extended->ExtendMeldAction;
    if (action.ReplacedJokerCardId >= 0)
      MoveCard({action.ReplacedJokerCardId, RommeRank::Joker, RommeSuit::Undefined},
               {RommePileType::PlayerHand, extended->ActivePlayerIndex});
    MoveCard(*action.Card, *action.Target, action.PositionIndex);
    takeOffer(*extended);
  } else if (const auto* revoked = As<BoardRevokedMessageValue>(heard)) {
    takeOffer(*revoked);
  } else if (const auto* refused = As<InvalidRequestMessageValue>(heard)) {
    draws = refused->DrawCardActions;
    takeOffer(*refused);
  }
  jokersToLay = value.ReplacedJokerIds;
  if (!value.PileSnapshots) return;
  piles.clear();
  for (const auto& pile : *value.PileSnapshots) piles[{pile.Pile.Type, pile.Pile.Index}] = pile.Cards;
}

void RommePlayer::MoveCard(const RommeCardVo& card, const RommePileVo& pile, int position) {
  for (auto& [name, cards] : piles) std::erase_if(cards, [&](const RommeCardVo& other) { return other.Id == card.Id; });
  RommeCards& target = piles[{pile.Type, pile.Index}];
  target.insert(position < 0 ? target.end() : target.begin() + position, card);
}

std::string RommePlayer::PilesHashCode() const {
  std::vector<PileSnapshot> snapshots;
  for (const auto& [name, cards] : piles) snapshots.push_back({{name.first, name.second}, cards});
  return rules::GetCustomHashCode(snapshots);
}

std::optional<rules::ClientMessage> RommePlayer::Decide() {
  if (std::exchange(mustConfirm, false))
    return rules::ClientMessage{ClientMessageKey::ConfirmRoundResult,
                                std::make_shared<ConfirmRoundResultMessageValue>()};
  if (!IsOnTheMove()) return std::nullopt;
  const Move move = ChooseMove();
  draws.clear();
  moves.clear();
  return Ask(move);
}

Move RommePlayer::ChooseMove() {
  using Kind = Move::Kind;
  if (!draws.empty())
    return {.kind = Kind::Draw, .source = draws[random.Next(std::uint64_t{0}, draws.size())].DrawCardType};
  // Sometimes he changes his mind, even when there is nothing to take back.
  if (random.Next(15) == 0) return {.kind = Kind::TakeBack};
  const auto melds = FindBestMelds(Hand());
  if (!melds.empty() && random.Next(4) > 0) {
    Move move{.kind = Kind::CreateMeld};
    for (const auto& card : melds.front()) move.cardIds.push_back(card.Id);
    return move;
  }
  random.Shuffle(moves);
  // Prefers moves to melds over discards.
  std::stable_partition(moves.begin(), moves.end(), [&](const MoveCardAction& action) {
    return action.Target->Type == RommePileType::Meld && random.Next(4) > 0;
  });
  for (const auto& [card, target, position, joker] : moves) {
    if (target->Type == RommePileType::Meld && mayExtend)
      return {.kind = Kind::ExtendMeld,
              .cardIds = {card->Id},
              .meldIndex = target->Index,
              .position = position,
              .jokerId = joker};
    if (target->Type == RommePileType::Discard && MayDiscard(card->Id))
      return {.kind = Kind::Discard, .cardIds = {card->Id}};
  }
  return {.kind = Kind::TakeBack};
}

bool RommePlayer::MayDiscard(int cardId) const {
  if (Hand().size() == 1) return true;
  if (cardId == cardFromDiscardPile) return false;
  return jokersToLay.empty() || jokersToLay == std::vector{cardId};
}

rules::ClientMessage RommePlayer::Ask(const Move& move) const {
  using Kind = Move::Kind;
  const std::string hash = PilesHashCode();
  RommeCards cards;
  for (const int id : move.cardIds) cards.push_back({id, RommeRank::Undefined, RommeSuit::Undefined});
  switch (move.kind) {
    case Kind::Draw:
      return Message(ClientMessageKey::DrawCard, &DrawCardMessageValue::DrawCardAction, {move.source}, hash);
    case Kind::CreateMeld:
      return Message(ClientMessageKey::CreateMeld, &CreateMeldMessageValue::CreateMeldAction, {0, cards}, hash);
    case Kind::ExtendMeld:
      return Message(ClientMessageKey::ExtendMeld, &ExtendMeldMessageValue::ExtendMeldAction,
                     {cards.front(), RommePileVo{RommePileType::Meld, move.meldIndex}, move.position, move.jokerId},
                     hash);
    // The position and the joker mean nothing here.
    case Kind::Discard:
      return Message(ClientMessageKey::DiscardCard, &DiscardCardMessageValue::DiscardCardAction,
                     {cards.front(), RommePileVo{RommePileType::Discard, 0}, 0, 0}, hash);
    case Kind::TakeBack:
      break;
  }
  return {ClientMessageKey::RevokeBoard, std::make_shared<RevokeBoardMessageValue>()};
}

}  // namespace romme
