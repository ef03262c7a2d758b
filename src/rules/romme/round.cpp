#include "rules/romme/round.h"

#include <algorithm>

#include "base/collections.h"
#include "rules/romme/open_places.h"
#include "rules/romme/rule_set.h"

namespace romme {
namespace {

// With no more cards than this nobody can lay a new meld: after a draw, one card must be left for the discard.
constexpr std::size_t FewCards = 2;

auto HasId(int id) {
  return [id](const RommeCardVo& card) { return card.Id == id; };
}

bool Holds(const RommeCards& cards, int id) {
  return std::any_of(cards.begin(), cards.end(), HasId(id));
}

RommeCardVo Take(RommeCards& cards, int id) {
  const auto found = std::find_if(cards.begin(), cards.end(), HasId(id));
  const RommeCardVo card = *found;
  cards.erase(found);
  return card;
}

RommeCardVo TakeTop(RommeCards& pile) {
  const RommeCardVo card = pile.back();
  pile.pop_back();
  return card;
}

}  // namespace

RoundOptions RoundOptions::Of(std::string_view ruleSet) {
  const auto isSet = [&](const char* option) {
    return RommeRuleSet::TryGetRulesetOption<bool>(ruleSet, option).value_or(false);
  };
  return {isSet(RommeRulesetOptions::ConstrainExtension), isSet(RommeRulesetOptions::ConstrainDiscard),
          isSet(RommeRulesetOptions::ReplaceJokerRule)};
}

Round::Round(Table deal, int firstSeat, RoundOptions roundOptions)
    : table(std::move(deal)), options(roundOptions), activeSeat(firstSeat), haveMelds(table.Hands.size()) {}

bool Round::IsExtensionAllowed() const {
  return !options.ConstrainExtension || haveMelds[static_cast<std::size_t>(activeSeat)];
}

bool Round::Apply(const Move& move) {
  if (isOver || MustShuffle() || hasDrawn == (move.kind == Move::Kind::Draw)) return false;
  switch (move.kind) {
    case Move::Kind::Draw:
      return Draw(move.source);
    case Move::Kind::CreateMeld:
      return CreateMeld(move.cardIds);
    case Move::Kind::ExtendMeld:
      return ExtendMeld(move);
    case Move::Kind::TakeBack:
      return TakeBack();
    case Move::Kind::Discard:
      return move.cardIds.size() == 1 && Discard(move.cardIds.front());
  }
  return false;
}

bool Round::Draw(DrawCardType source) {
  const bool isOpen = source == DrawCardType::DrawFromDiscardPile;
  RommeCards& pile = isOpen ? table.DiscardPile : table.DrawPile;
  if (pile.empty()) return false;
  cardsBeforeTurn = Hand().size();
  ActiveHand().push_back(TakeTop(pile));
  cardFromDiscardPile = isOpen ? Hand().back().Id : -1;
  hasDrawn = true;
  return true;
}

void Round::Remember() {
  if (!before) before = {Hand(), table.Melds, haveMelds[static_cast<std::size_t>(activeSeat)]};
}

bool Round::CreateMeld(const std::vector<int>& cardIds) {
  if (cardIds.size() >= Hand().size()) return false;
  RommeCards meld;
  for (const int id : cardIds) {
    const auto found = std::find_if(Hand().begin(), Hand().end(), HasId(id));
    if (found == Hand().end() || Holds(meld, id)) return false;
    meld.push_back(*found);
  }
  if (!RommeSharedCoreGameUtils::IsMeldStateValidAndComplete(meld)) return false;

  Remember();
  for (const int id : cardIds) Take(ActiveHand(), id);
  for (const RommeCardVo& card : meld) CountLaidJoker(card);
  table.Melds.push_back(std::move(meld));
  haveMelds[static_cast<std::size_t>(activeSeat)] = true;
  return true;
}

bool Round::ExtendMeld(const Move& move) {
  const bool isMeld = move.meldIndex >= 0 && move.meldIndex < static_cast<int>(table.Melds.size());
  if (!isMeld || move.cardIds.size() != 1 || !IsExtensionAllowed()) return false;
  const auto card = std::find_if(ActiveHand().begin(), ActiveHand().end(), HasId(move.cardIds.front()));
  if (card == ActiveHand().end()) return false;

  RommeCards& meld = table.Melds[static_cast<std::size_t>(move.meldIndex)];
  const OpenPlaces places(meld);
  const int jokerPlace = places.JokerFor(*card);
  if (jokerPlace >= 0) {
    const int jokerId = meld[static_cast<std::size_t>(jokerPlace)].Id;
    if (move.jokerId != jokerId) return false;
    Remember();
    std::swap(meld[static_cast<std::size_t>(jokerPlace)], *card);
    takenJokers.push_back(jokerId);
    return true;
  }
  const bool isAtStart = move.position == 0;
  const bool fits = isAtStart ? places.TakesAtStart(*card)
                              : move.position == static_cast<int>(meld.size()) && places.TakesAtEnd(*card);
  if (move.jokerId != -1 || !fits || Hand().size() < 2) return false;
  Remember();
  CountLaidJoker(*card);
  meld.insert(isAtStart ? meld.begin() : meld.end(), *card);
  ActiveHand().erase(card);
  return true;
}

// Any joker will do: one of the player's own makes up for one that he has taken.
void Round::CountLaidJoker(const RommeCardVo& card) {
  if (card.Rank != RommeRank::Joker || takenJokers.empty()) return;
  if (std::erase(takenJokers, card.Id) == 0) takenJokers.pop_back();
}

bool Round::TakeBack() {
  if (!before) return false;
  ActiveHand() = std::move(before->hand);
  table.Melds = std::move(before->melds);
  haveMelds[static_cast<std::size_t>(activeSeat)] = before->hasMeld;
  before.reset();
  takenJokers.clear();
  return true;
}

bool Round::MayDiscard(int cardId) const {
  if (!Holds(Hand(), cardId)) return false;
  if (Hand().size() == 1) return true;
  if (options.ConstrainDiscard && cardId == cardFromDiscardPile) return false;
  if (!options.ReplaceJokerRule || takenJokers.empty()) return true;
  return takenJokers == std::vector{cardId};
}

bool Round::Discard(int cardId) {
  if (!MayDiscard(cardId)) return false;
  table.DiscardPile.push_back(Take(ActiveHand(), cardId));
  hasDrawn = false;
  cardFromDiscardPile = -1;
  takenJokers.clear();
  before.reset();
  if (Hand().empty()) {
    isOver = true;
    winner = activeSeat;
    isHandRummy = cardsBeforeTurn == RommeCoreGameSettings::NumberOfDealCardsPerPlayer;
    return true;
  }
  activeSeat = (activeSeat + 1) % SeatCount();
  const bool isPlayedOut = table.DrawPile.empty() && (wasShuffled || table.DiscardPile.size() < 2);
  if (isPlayedOut || IsStuck()) EndWithoutWinner();
  return true;
}

void Round::Shuffle(rules::CoreGameRandom& random) {
  const RommeCardVo top = TakeTop(table.DiscardPile);
  RommeCards& pile = table.DrawPile;
  pile = std::exchange(table.DiscardPile, {top});
  // The cards swap their ids, since everybody has seen which id each card had.
  std::vector<int> ids;
  for (const RommeCardVo& card : pile) ids.push_back(card.Id);
  random.Shuffle(pile);
  for (std::size_t index = 0; index < pile.size(); ++index) pile[index].Id = ids[index];
  wasShuffled = true;
}

// The lowest hand wins; of equal ones, the one whose turn would come first.
void Round::EndWithoutWinner() {
  isOver = true;
  winner = activeSeat;
  for (int step = 1; step < SeatCount(); ++step) {
    const int seat = (activeSeat + step) % SeatCount();
    const auto pointsOf = [&](int ofSeat) { return PointsOf(table.Hands[static_cast<std::size_t>(ofSeat)]); };
    if (pointsOf(seat) < pointsOf(winner)) winner = seat;
  }
}

// Hands never grow, so with a few cards each the round ends only if a card fits a meld.
bool Round::IsStuck() const {
  const auto isLarge = [](const RommeCards& hand) { return hand.size() > FewCards; };
  if (std::any_of(table.Hands.begin(), table.Hands.end(), isLarge)) return false;

  const RommeCardVo joker{-1, RommeRank::Joker, RommeSuit::Undefined};
  const auto takesJoker = [&](const RommeCards& meld) { return OpenPlaces(meld).Takes(joker); };
  const bool isJokerWelcome = std::any_of(table.Melds.begin(), table.Melds.end(), takesJoker);
  const auto helps = [&](const RommeCardVo& card) {
    return std::any_of(table.Melds.begin(), table.Melds.end(), [&](const RommeCards& meld) {
      const OpenPlaces places(meld);
      const int joker = places.JokerFor(card);
      if (joker < 0) return places.Takes(card);
      RommeCards swapped = meld;
      swapped[static_cast<std::size_t>(joker)] = card;
      return isJokerWelcome || takesJoker(swapped);
    });
  };
  const auto hasHelp = [&](const RommeCards& cards) { return std::any_of(cards.begin(), cards.end(), helps); };
  return !hasHelp(table.DrawPile) && !hasHelp(table.DiscardPile) &&
         std::none_of(table.Hands.begin(), table.Hands.end(), hasHelp);
}

int PointsOf(const RommeCards& cards) {
  int points = 0;
  for (const RommeCardVo& card : cards)
    if (card.Rank != RommeRank::Undefined) points += RommeCoreGameSettings::RankScoreValues(card.Rank);
  return points;
}

}  // namespace romme
