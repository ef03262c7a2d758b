#include "rules/maumau/helper.h"

#include <algorithm>
#include <fmt/format.h>

#include "base/error.h"
#include "base/record.h"
#include "base/text.h"
#include "rules/maumau/client_model.h"
#include "rules/maumau/rule_set.h"
#include "rules/maumau/state.h"
#include "rules/places.h"

namespace maumau::SimMauMauHelper {
namespace {

constexpr int UsualHand = 5;

// An unknown rule set is played with the German effects.
const MauMauRules& RulesOf(std::string_view ruleSet) {
  const MauMauRules* rules = MauMauRuleSet::Find(ruleSet);
  return rules ? *rules : *MauMauRuleSet::Find(MauMauRuleSet::German52);
}

[[noreturn]] void ThrowOutOfRange(const char* parameter, int value) {
  throw base::Error(fmt::format("{}: Unhandled Value  ({})", parameter, value));
}

void Announce(SimMauMauRoundData& round, SimMauMauPhase& phase, SimMauMauPhase event) {
  phase = event;
  round.CurrentPlayer = rules::SimPlayer::Transition;
}

}  // namespace

SimMauMauCardLocation PlayerIndexToLocation(int playerIndex) {
  if (playerIndex < 0 || playerIndex > 3) ThrowOutOfRange("playerIndex", playerIndex);
  return static_cast<SimMauMauCardLocation>(playerIndex);
}

SimMauMauNominateSuitAction GetNominateSuitActionFromSuitValue(SimMauMauSuitValue suit) {
  const int number = static_cast<int>(suit);
  if (number < 0 || number > 3) ThrowOutOfRange("suit", number);
  return static_cast<SimMauMauNominateSuitAction>(static_cast<int>(SimMauMauNominateSuitAction::Diamonds) + number);
}

SimMauMauSuitValue GetSuitValueFromNominateSuitAction(int action) {
  const int suit = action - static_cast<int>(SimMauMauNominateSuitAction::Diamonds);
  if (suit < 0 || suit > 3) ThrowOutOfRange("action", action);
  return static_cast<SimMauMauSuitValue>(suit);
}

std::string ActionToString(int action) {
  if (IsCardAction(action)) return base::NameOf(GetCardSuit(action)) + base::NameOf(GetCardRank(action));
  switch (action) {
    case -1:
      return "Unknown";
    case -2:
      return "NotParticipatedAction";
    case 52:
      return "AnnounceLastCard";
    case 53:
      return "DrawCard";
    case 54:
      return "Pass";
    case 59:
      return "Continue";
    default:
      break;
  }
  const char* suit = base::EnumOf<SimMauMauNominateSuitAction>().NameOf(action);
  return suit ? suit : fmt::format("Undefined Action: {}", action);
}

std::string PhaseToString(SimMauMauPhase phase) {
  return base::NameOf(phase);
}

bool IsLegalCardAction(const std::map<std::string, MauMauCoreGameClientPrediction>& predictions) {
  return std::any_of(predictions.begin(), predictions.end(), [](const auto& entry) {
    const auto action = base::ReadNumber<int>(entry.first);
    return action && IsCardAction(*action);
  });
}

int GetNumberOfCardsByGameVariant(const std::string& ruleSet, const MauMauFakeCardSetFactory& factory) {
  if (!MauMauRuleSet::Find(ruleSet))
    throw base::Error(fmt::format("number of cards for gameVariant: {} not defined.", ruleSet));
  if (factory.HasFakeCardSet()) return static_cast<int>(factory.GetFakeCardSet().size());
  int cards = 0;
  for (int card = 0; card < NumCardsFullDeck; ++card) cards += IsRuleSetCard(card, ruleSet);
  return cards;
}

bool IsRuleSetCard(int card, std::string_view ruleSet) {
  return GetCardRank(card) >= RulesOf(ruleSet).LowestRank;
}

int DealingCardsPerPlayer(int numberOfPlayers, std::string_view ruleSet) {
  return numberOfPlayers == 2 ? RulesOf(ruleSet).HandOfTwoPlayers : UsualHand;
}

SimMauMauRankValue GetDraw2CardsRankValue(std::string_view ruleSet) {
  return RulesOf(ruleSet).Draw2Cards;
}
SimMauMauRankValue GetSkipNextPlayerRankValue(std::string_view ruleSet) {
  return RulesOf(ruleSet).SkipNextPlayer;
}
SimMauMauRankValue GetReverseDirectionRankValue(std::string_view ruleSet) {
  return RulesOf(ruleSet).ReverseDirection;
}
SimMauMauRankValue GetNominateSuitRank(std::string_view ruleSet) {
  return RulesOf(ruleSet).NominateSuit;
}

bool IsDraw2CardsCard(int card, std::string_view ruleSet) {
  return GetCardRank(card) == GetDraw2CardsRankValue(ruleSet);
}
bool IsSkipNextPlayerCard(int card, std::string_view ruleSet) {
  return GetCardRank(card) == GetSkipNextPlayerRankValue(ruleSet);
}
bool IsReverseDirectionCard(int card, std::string_view ruleSet) {
  return GetCardRank(card) == GetReverseDirectionRankValue(ruleSet);
}
bool IsNominateSuitCard(int card, std::string_view ruleSet) {
  return GetCardRank(card) == GetNominateSuitRank(ruleSet);
}
bool HasEffect(int card, std::string_view ruleSet) {
  return IsDraw2CardsCard(card, ruleSet) || IsSkipNextPlayerCard(card, ruleSet) ||
         IsReverseDirectionCard(card, ruleSet) || IsNominateSuitCard(card, ruleSet);
}

bool IsCardPlayableOnNominateSuitCard(int card, SimMauMauSuitValue suit, std::string_view ruleSet) {
  if (IsNominateSuitCard(card, ruleSet)) return RulesOf(ruleSet).WishFitsOnWish;
  return GetCardSuit(card) == suit;
}

int GetCardValue(int card, std::string_view ruleSet) {
  const MauMauRules* rules = MauMauRuleSet::Find(ruleSet);
  if (!rules) throw base::Error(fmt::format(" {} not defined.", ruleSet));
  if (card == rules::SimAction::InvalidAction.Value) return 0;
  if (card < 0) throw base::Error(fmt::format(" {} not defined.", card % 13));
  return rules->CardValues[static_cast<std::size_t>(card % 13)];
}

int GetCardValueSum(const std::vector<int>& cards, std::string_view ruleSet) {
  int sum = 0;
  for (const int card : cards) sum += GetCardValue(card, ruleSet);
  return sum;
}

std::vector<int> GetSortedIndices(const std::vector<int>& scores) {
  return rules::PlacesWithGaps(scores);
}

bool IsFtueRules(const SimMauMauState& state) {
  return state.IsFtue() && state.GetCurrentRound().RoundIndex == 0;
}

bool HasPlayerAnnouncedLastCard(const SimMauMauRoundData& round) {
  const int playerIndex = round.CurrentPlayer.Value;
  return round.NumberOfCardsAtPlayer(playerIndex) > 1 || round.HasPlayerAnnouncedLastCard(playerIndex);
}

bool IsAnnounceLastCardActionRequired(const SimMauMauRoundData& round, int playerIndex) {
  return round.NumberOfCardsAtPlayer(playerIndex) == 1 && !round.HasPlayerAnnouncedLastCard(playerIndex);
}

void HandleTopCardStateOnDiscardPile(int card, SimMauMauRoundData& round, SimMauMauPhase& phase) {
  if (IsNominateSuitCard(card, round.GameVariant)) {
    phase = SimMauMauPhase::NominateSuit;
    return;
  }
  if (IsDraw2CardsCard(card, round.GameVariant)) {
    ++round.NumberOfStackedDraw2Cards;
    round.Draw2CardsPlayerIndex = round.GetNextPlayer().Value;
    return Announce(round, phase, SimMauMauPhase::Draw2Cards);
  }
  if (IsSkipNextPlayerCard(card, round.GameVariant)) {
    round.SkippedPlayerIndex = round.GetNextPlayer().Value;
    return Announce(round, phase, SimMauMauPhase::SkipNextPlayer);
  }
  if (IsReverseDirectionCard(card, round.GameVariant)) {
    round.ReverseTurnDirection();
    round.ReverseDirectionPlayerIndex = round.GetNextPlayer().Value;
    return Announce(round, phase, SimMauMauPhase::ReverseDirection);
  }
  phase = SimMauMauPhase::Play;
  round.SetNextPlayer();
}

void HandleDrawCards(SimMauMauRoundData& round, SimMauMauPhase& phase, DrawCardReason reason, int playerIndex) {
  round.DrawCardReason = reason;
  round.CardsToDrawPlayerIndex = playerIndex;
  const int owed = GetNumberOfCardsToDraw(round);
  round.DrawnCards = round.GetRandomCardsFromDeck(owed);
  for (const int card : round.DrawnCards)
    round.CardLocations[static_cast<std::size_t>(card)] = PlayerIndexToLocation(playerIndex);
  round.NumberOfLeftOverCards = owed - static_cast<int>(round.DrawnCards.size());
  Announce(round, phase, SimMauMauPhase::DrawCards);
}

int GetNumberOfCardsToDraw(const SimMauMauRoundData& round) {
  if (round.NumberOfLeftOverCards >= 1) return round.NumberOfLeftOverCards;
  switch (round.DrawCardReason) {
    case DrawCardReason::HasNoPlayableCard:
      return MauMauGameplayProperties::NumCardsToDrawIfHasNoPlayableCard;
    case DrawCardReason::HasNoDraw2CardsOption:
      return MauMauGameplayProperties::Draw2CardsFactor * round.NumberOfStackedDraw2Cards;
    case DrawCardReason::ForgotAnnounceLastCard:
      return MauMauGameplayProperties::NumCardsToDrawIfForgotAnnounceLastCard;
    default:
      throw base::Error("DrawCard Reason");
  }
}

void HandleNextPhaseAfterCardsDrawn(SimMauMauRoundData& round, SimMauMauPhase& phase) {
  round.CurrentPlayer = {round.CardsToDrawPlayerIndex};
  // The card that was played before the penalty takes effect only now.
  if (round.DrawCardReason == DrawCardReason::ForgotAnnounceLastCard)
    return HandleTopCardStateOnDiscardPile(round.TopDiscardCard, round, phase);
  phase = SimMauMauPhase::Play;
  if (round.DrawCardReason == DrawCardReason::HasNoPlayableCard) round.SetNextPlayer();
}

void HandleRoundOver(SimMauMauRoundData& round, SimMauMauPhase& phase) {
  if (round.IsLastRound) {
    phase = SimMauMauPhase::GameOver;
  } else {
    phase = SimMauMauPhase::RoundOver;
    round.SetSimultaneousPlayerAll();
  }
  round.CalculateRoundScoreValue();
}

}  // namespace maumau::SimMauMauHelper
