#include "rules/romme/seat_view.h"

#include <algorithm>

#include "rules/romme/melds.h"
#include "rules/romme/open_places.h"

namespace romme {
namespace {

using RommeSharedCoreGameUtils::GetCardVo;
using RommeSharedCoreGameUtils::GetCardVoList;

std::vector<PileSnapshot> SnapshotsOf(const Table& table) {
  std::vector<PileSnapshot> piles{{{RommePileType::Draw, 0}, table.DrawPile},
                                  {{RommePileType::Discard, 0}, table.DiscardPile}};
  const auto add = [&](RommePileType type, const std::vector<RommeCards>& more) {
    for (const RommeCards& cards : more) piles.push_back({{type, static_cast<int>(&cards - more.data())}, cards});
  };
  add(RommePileType::PlayerHand, table.Hands);
  add(RommePileType::Meld, table.Melds);
  return piles;
}

template <class Value>
const Value* As(const rules::ClientMessage& message) {
  return dynamic_cast<const Value*>(message.Value.get());
}

int IdOf(const std::optional<RommeCardVo>& card) {
  return card ? card->Id : -1;
}

}  // namespace

RommeCards SeatView::Hand(int ofSeat) const {
  return GetCardVoList(round.Piles().Hands[static_cast<std::size_t>(ofSeat)], ofSeat != seat && !areHandsOpen);
}

std::vector<PileSnapshot> SeatView::Piles() const {
  auto piles = SnapshotsOf(round.Piles());
  for (PileSnapshot& pile : piles) {
    if (pile.Pile.Type == RommePileType::Draw) pile.Cards = GetCardVoList(pile.Cards, true);
    if (pile.Pile.Type == RommePileType::PlayerHand) pile.Cards = Hand(pile.Pile.Index);
  }
  return piles;
}

std::shared_ptr<RoundSetupMessageValue> SeatView::Deal(int roundIndex) const {
  auto value = std::make_shared<RoundSetupMessageValue>();
  value->CurrentRoundIndex = roundIndex;
  for (int other = 0; other < round.SeatCount(); ++other) value->PlayerCardsData.push_back({other, Hand(other)});
  value->DrawPile = GetCardVoList(round.Piles().DrawPile, true);
  value->DiscardCard = round.Piles().DiscardPile.back();
  return value;
}

std::vector<DrawCardAction> SeatView::Draws(const std::vector<DrawCardType>& sources) const {
  std::vector<DrawCardAction> actions;
  if (!IsActive() || round.HasDrawn()) return actions;
  const RommePileVo hand{RommePileType::PlayerHand, seat};
  for (const DrawCardType source : sources) {
    const bool isHidden = source == DrawCardType::DrawFromDrawPile;
    const RommeCards& pile = isHidden ? round.Piles().DrawPile : round.Piles().DiscardPile;
    if (!pile.empty()) actions.push_back({source, GetCardVo(pile.back(), isHidden), hand});
  }
  return actions;
}

std::optional<std::vector<MoveCardAction>> SeatView::Moves() const {
  if (!IsActive() || !round.HasDrawn()) return std::nullopt;
  const auto& melds = round.Piles().Melds;
  const std::vector<OpenPlaces> places(melds.begin(), melds.end());
  std::vector<MoveCardAction> moves;
  for (const RommeCardVo& card : round.Hand()) {
    moves.push_back({card, RommePileVo{RommePileType::Discard, 0}, -1, -1});
    for (std::size_t index = 0; index < melds.size(); ++index) {
      const RommePileVo pile{RommePileType::Meld, static_cast<int>(index)};
      // Apps can't tell a joker swap from a lay-off at the same meld, so only the swap is offered.
      if (const int joker = places[index].JokerFor(card); joker >= 0) {
        moves.push_back({card, pile, joker, melds[index][static_cast<std::size_t>(joker)].Id});
        continue;
      }
      // The last card is for the discard.
      if (round.Hand().size() == 1) continue;
      if (places[index].TakesAtStart(card)) moves.push_back({card, pile, 0, -1});
      if (places[index].TakesAtEnd(card)) moves.push_back({card, pile, static_cast<int>(melds[index].size()), -1});
    }
  }
  return moves;
}

std::vector<int> SeatView::JokersToLay() const {
  return round.Options().ReplaceJokerRule ? round.TakenJokers() : std::vector<int>{};
}

rules::GameServerMessage SeatView::LatestMove(const Move& move, int mover, bool isAutoMove) const {
  const Table& table = round.Piles();
  const auto fill = [&](auto value) {
    value->ActivePlayerIndex = mover;
    value->ReplacedJokerIds = JokersToLay();
    // After the service has taken over a turn, the player has no more moves in it.
    if constexpr (requires { value->AllowedMoveCardActions; })
      if (!isAutoMove) value->AllowedMoveCardActions = Moves();
    if constexpr (requires { value->IsMeldExtensionAllowed; })
      value->IsMeldExtensionAllowed = round.IsExtensionAllowed();
    if constexpr (requires { value->IsAutoMove; }) value->IsAutoMove = isAutoMove;
    return value;
  };
  switch (move.kind) {
    case Move::Kind::Draw: {
      auto value = fill(std::make_shared<CardDrawnMessageValue>());
      const RommeCardVo& card = table.Hands[static_cast<std::size_t>(mover)].back();
      const bool isOpen = move.source == DrawCardType::DrawFromDiscardPile;
      value->DrawCardAction = {move.source, GetCardVo(card, !isOpen && mover != seat && !areHandsOpen),
                               RommePileVo{RommePileType::PlayerHand, mover}};
      // Apps refuse to discard this card.
      if (isOpen && round.Options().ConstrainDiscard) value->DrawnCardFromDiscard = card;
      return {RommeGameServerMessageKey::CardDrawn, value};
    }
    case Move::Kind::CreateMeld: {
      auto value = fill(std::make_shared<MeldCreatedMessageValue>());
      value->CreateMeldAction = {static_cast<int>(table.Melds.size()) - 1, table.Melds.back()};
      return {RommeGameServerMessageKey::MeldCreated, value};
    }
    case Move::Kind::ExtendMeld: {
      auto value = fill(std::make_shared<MeldExtendedMessageValue>());
      const RommeCards& meld = table.Melds[static_cast<std::size_t>(move.meldIndex)];
      const auto card = std::find_if(meld.begin(), meld.end(),
                                     [&](const RommeCardVo& other) { return other.Id == move.cardIds.front(); });
      value->ExtendMeldAction = {*card, RommePileVo{RommePileType::Meld, move.meldIndex},
                                 static_cast<int>(card - meld.begin()), move.jokerId};
      return {RommeGameServerMessageKey::MeldExtended, value};
    }
    case Move::Kind::TakeBack: {
      auto value = fill(std::make_shared<BoardRevokedMessageValue>());
      value->PileSnapshots = Piles();
      return {RommeGameServerMessageKey::BoardRevoked, value};
    }
    case Move::Kind::Discard:
      break;
  }
  auto value = fill(std::make_shared<CardDiscardedMessageValue>());
  value->DiscardCardAction = {table.DiscardPile.back(), RommePileVo{RommePileType::Discard, 0}, -1, -1};
  return {RommeGameServerMessageKey::CardDiscarded, value};
}

bool FitsTable(const Round& round, const std::string& pilesHashCode, const Move& move) {
  auto piles = SnapshotsOf(round.Piles());
  if (rules::GetCustomHashCode(piles) == pilesHashCode) return true;
  if (move.cardIds.size() != 1) return false;
  for (PileSnapshot& pile : piles)
    std::erase_if(pile.Cards, [&](const RommeCardVo& card) { return card.Id == move.cardIds.front(); });
  return rules::GetCustomHashCode(piles) == pilesHashCode;
}

std::optional<Move> ReadMove(const rules::ClientMessage& message) {
  using Kind = Move::Kind;
  if (message.Key == ClientMessageKey::DrawCard) {
    const auto* value = As<DrawCardMessageValue>(message);
    if (!value) return std::nullopt;
    const DrawCardAction& action = value->DrawCardAction;
    const bool isPile = action.DrawCardType == DrawCardType::DrawFromDrawPile ||
                        action.DrawCardType == DrawCardType::DrawFromDiscardPile;
    if (!isPile) return std::nullopt;
    return Move{.kind = Kind::Draw, .source = action.DrawCardType, .cardIds = {IdOf(action.Card)}};
  }
  if (message.Key == ClientMessageKey::CreateMeld) {
    const auto* value = As<CreateMeldMessageValue>(message);
    if (!value) return std::nullopt;
    Move move{.kind = Kind::CreateMeld};
    for (const RommeCardVo& card : value->CreateMeldAction.Cards) move.cardIds.push_back(card.Id);
    return move;
  }
  if (message.Key == ClientMessageKey::ExtendMeld) {
    const auto* value = As<ExtendMeldMessageValue>(message);
    if (!value) return std::nullopt;
    const MoveCardAction& action = value->ExtendMeldAction;
    if (!action.Target || action.Target->Type != RommePileType::Meld) return std::nullopt;
    return Move{.kind = Kind::ExtendMeld,
                .cardIds = {IdOf(action.Card)},
                .meldIndex = action.Target->Index,
                .position = action.PositionIndex,
                .jokerId = action.ReplacedJokerCardId};
  }
  if (message.Key == ClientMessageKey::DiscardCard) {
    const auto* value = As<DiscardCardMessageValue>(message);
    if (!value) return std::nullopt;
    return Move{.kind = Kind::Discard, .cardIds = {IdOf(value->DiscardCardAction.Card)}};
  }
  if (message.Key == ClientMessageKey::RevokeBoard) return Move{.kind = Kind::TakeBack};
  return std::nullopt;
}

}  // namespace romme
