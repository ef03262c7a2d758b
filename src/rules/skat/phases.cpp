#include "rules/skat/phases.h"

#include <algorithm>
#include <fmt/format.h>

#include "base/collections.h"
#include "base/error.h"
#include "rules/skat/bidding.h"
#include "rules/skat/helper.h"

namespace skat {
namespace {

using rules::SimAction;
using rules::SimPlayer;
using Contra = SimSkatAnnounceContraReAction;
using Hand = SimSkatAnnounceHandGameAction;
using Location = SimSkatCardLocation;
using Multiplier = SimSkatAnnounceMultiplierAction;
using Play = SimSkatPlayAction;

// The lowest bids with which a defender may double: his own, and for rearhand that of another player.
constexpr int BidForContra = 18;
constexpr int BidOfOthersForContra = 20;
constexpr int CardsForGiftWithoutQuestion = 9;

[[noreturn]] void Refuse(SimAction action) {
  throw base::Error(fmt::format("{} is out of range here", SimSkatHelper::ActionToString(action.Value)));
}

template <class Action>
void Expect(SimAction action, Action wanted) {
  if (!Is(action, wanted)) Refuse(action);
}

template <class... Choices>
Actions List(Choices... choices) {
  return {ToAction(choices)...};
}

Actions ListCards(const std::vector<int>& cards) {
  Actions actions;
  actions.reserve(cards.size() + 2);
  for (const int card : cards) actions.push_back({card});
  return actions;
}

SimAction AnswerOf(ActionPerSeat actions, int seat) {
  if (static_cast<std::size_t>(seat) >= actions.size()) throw base::Error(fmt::format("No action of seat {}", seat));
  return actions[static_cast<std::size_t>(seat)];
}

bool AllAnswered(const SimSkatRound& round, ActionPerSeat actions, Play wanted) {
  const auto& seats = round.SimultaneousPlayerIndices;
  return std::all_of(seats.begin(), seats.end(), [&](int seat) { return Is(AnswerOf(actions, seat), wanted); });
}

void StartPlay(SimSkatRound& round, SimSkatPhase& phase) {
  phase = SimSkatPhase::Play;
  round.SetPlayerForehand();
}

void EndEarly(SimSkatRound& round, SimSkatPhase& phase) {
  phase = SimSkatPhase::PlayEarlyExit;
  round.CurrentPlayer = SimPlayer::Transition;
}

void EndRound(SimSkatRound& round, SimSkatPhase& phase) {
  if (round.IsLast) {
    phase = SimSkatPhase::GameOver;
    return;
  }
  phase = SimSkatPhase::RoundOver;
  round.SetSimultaneousPlayerAll();
}

// In Ramsch each player in turn takes the skat or passes it on.
void GoOnInRamsch(SimSkatRound& round, SimSkatPhase& phase) {
  round.SetNextPlayer();
  phase = round.IsForehand(round.CurrentPlayer) ? SimSkatPhase::Play : SimSkatPhase::AnnouncingHandGame;
}

bool MayDouble(const SimSkatRound& round, int player) {
  if (player == round.SoloPlayer.Value) return false;
  if (At(round.BiddingValues, {player}) >= BidForContra) return true;
  // Rearhand perhaps never had the chance to bid.
  if (SimSkatHelper::PlayerIndexToLocation(player, round.CurrentRound) != Location::Rearhand) return false;
  const auto bidAt = [&](Location seat) {
    return At(round.BiddingValues, {SimSkatHelper::PlayerFromLocation(seat, round.CurrentRound)});
  };
  return std::max(bidAt(Location::Forehand), bidAt(Location::Midhand)) >= BidOfOthersForContra;
}

}  // namespace

// ---- Dealing and bidding ----

Actions SimSkatPhaseDeal::LegalActions(const SimSkatRound& round) {
  return ListCards(round.CardsAt(Location::Deck));
}

void SimSkatPhaseDeal::ApplyActions(SimSkatRound& round, ActionPerSeat actions, SimSkatPhase& phase) {
  // Three cards each, the skat, four each, three each.
  constexpr Location F = Location::Forehand, M = Location::Midhand, R = Location::Rearhand, S = Location::Skat;
  constexpr Location Targets[NumCards] = {F, F, F, M, M, M, R, R, R, S, S, F, F, F, F, M,
                                          M, M, M, R, R, R, R, F, F, F, M, M, M, R, R, R};
  const std::size_t count = std::min<std::size_t>(actions.size(), NumCards);
  for (std::size_t position = 0; position < count; ++position) {
    const SimAction card = actions[position];
    if (!SimSkatHelper::IsCardAction(card.Value)) Refuse(card);
    round.CardLocations[static_cast<std::size_t>(card.Value)] = Targets[position];
    if (Targets[position] != S) continue;
    (round.InitialSkatCard1 == NoCard ? round.InitialSkatCard1 : round.InitialSkatCard2) = card.Value;
  }
  if (count < NumCards) return;
  phase = SimSkatPhase::DealOver;
  round.CurrentPlayer = SimPlayer::Transition;
}

Actions SimSkatPhaseDealOver::LegalActions() {
  return List(SimSkatTransitionAction::Continue);
}

void SimSkatPhaseDealOver::ApplyAction(SimSkatRound& round, SimAction action, SimSkatPhase& phase) {
  Expect(action, SimSkatTransitionAction::Continue);
  if (round.Ramsch) {
    phase = SimSkatPhase::AnnouncingGrandHand;
    round.SetPlayerForehand();
    return;
  }
  phase = SimSkatPhase::Bidding;
  round.Bidding().OnBiddingStartEvent.Trigger();
}

Actions SimSkatPhaseBidding::LegalActions(const SimSkatRound& round) {
  const Location seat = SimSkatHelper::PlayerIndexToLocation(round.CurrentPlayer.Value, round.CurrentRound);
  if (seat == round.BiddingLocation) return List(SimSkatBiddingAction::Pass, SimSkatBiddingAction::Bid);
  if (seat == round.ListeningLocation) return List(SimSkatBiddingAction::Pass, SimSkatBiddingAction::Accept);
  return {};
}

void SimSkatPhaseBidding::ApplyAction(SimSkatRound& round, SimAction action, SimSkatPhase& phase) {
  round.BiddingPhaseChange = phase;
  SkatBidding& bidding = round.Bidding();
  if (Is(action, SimSkatBiddingAction::Accept)) {
    bidding.OnBiddingAcceptEvent.Trigger();
  } else if (Is(action, SimSkatBiddingAction::Bid)) {
    bidding.OnBiddingBidEvent.Trigger();
  } else if (Is(action, SimSkatBiddingAction::Pass)) {
    bidding.OnBiddingPassEvent.Trigger();
  } else {
    Refuse(action);
  }
  phase = round.BiddingPhaseChange;
}

// ---- Announcing ----

Actions SimSkatPhaseAnnouncingGrandHand::LegalActions() {
  return List(SimSkatAnnounceGrandHandAction::GrandHand, SimSkatAnnounceGrandHandAction::Ramsch);
}

void SimSkatPhaseAnnouncingGrandHand::ApplyAction(SimSkatRound& round, SimAction action, SimSkatPhase& phase) {
  if (Is(action, SimSkatAnnounceGrandHandAction::Ramsch)) {
    round.SetNextPlayer();
    if (!round.IsForehand(round.CurrentPlayer)) return;
    round.AnnouncedGameType = SimSkatAnnounceGameTypeAction::Ramsch;
    phase = SimSkatPhase::RamschStart;
    round.SetSimultaneousPlayerAll();
  } else if (Is(action, SimSkatAnnounceGrandHandAction::GrandHand)) {
    At(round.AnnouncedHandGame, round.CurrentPlayer) = Hand::HandGame;
    round.AnnouncedGameType = SimSkatAnnounceGameTypeAction::Grand;
    round.SoloPlayer = round.CurrentPlayer;
    round.CardsAtPlayer(round.SoloPlayer.Value, round.SoloPlayerTopsCards);
    round.CountTops();
    phase = SimSkatPhase::AnnouncingMultiplier;
  }
}

Actions SimSkatPhaseRamschStart::LegalActions(SimPlayer player) {
  return player.Value >= 0 ? List(SimSkatTransitionAction::Continue) : Actions{};
}

void SimSkatPhaseRamschStart::ApplyActions(SimSkatRound& round, ActionPerSeat, SimSkatPhase& phase) {
  phase = SimSkatPhase::AnnouncingHandGame;
  round.SetPlayerForehand();
}

Actions SimSkatPhaseAnnouncingHandGame::LegalActions() {
  return List(Hand::HandGame, Hand::TakeSkat);
}

void SimSkatPhaseAnnouncingHandGame::ApplyAction(SimSkatRound& round, SimAction action, SimSkatPhase& phase) {
  At(round.AnnouncedHandGame, round.CurrentPlayer) = static_cast<Hand>(action.Value);
  if (!Is(action, Hand::HandGame)) {
    Expect(action, Hand::TakeSkat);
    round.WithdrawSkat();
    phase = SimSkatPhase::AnnouncingDiscardSkat;
  } else if (round.IsRamschGame()) {
    GoOnInRamsch(round, phase);
  } else {
    phase = SimSkatPhase::AnnouncingGameType;
  }
}

Actions SimSkatPhaseAnnouncingDiscardSkat::LegalActions(const SimSkatRound& round) {
  std::vector<int> cards = round.CardsOf(round.CurrentPlayer);
  // Jacks can't be discarded in Ramsch.
  if (round.IsRamschGame()) std::erase_if(cards, SimSkatHelper::IsJack);
  return ListCards(cards);
}

void SimSkatPhaseAnnouncingDiscardSkat::ApplyAction(SimSkatRound& round, SimAction card, SimSkatPhase& phase) {
  if (!SimSkatHelper::IsCardAction(card.Value)) Refuse(card);
  round.CardLocations[static_cast<std::size_t>(card.Value)] = Location::Skat;
  if (round.CardsCountInSkat() < NumCardsInSkat) {
    round.DiscardedSkatCard1 = card.Value;
    return;
  }
  round.DiscardedSkatCard2 = card.Value;
  if (round.IsRamschGame()) {
    GoOnInRamsch(round, phase);
  } else {
    phase = SimSkatPhase::AnnouncingGameType;
  }
}

Actions SimSkatPhaseAnnouncingGameType::LegalActions() {
  using Game = SimSkatAnnounceGameTypeAction;
  return List(Game::DiamondsTrump, Game::HeartsTrump, Game::SpadesTrump, Game::ClubsTrump, Game::Grand, Game::NullGame);
}

void SimSkatPhaseAnnouncingGameType::ApplyAction(SimSkatRound& round, SimAction action, SimSkatPhase& phase) {
  const auto game = static_cast<SimSkatAnnounceGameTypeAction>(action.Value);
  if (game < SimSkatAnnounceGameTypeAction::DiamondsTrump || game > SimSkatAnnounceGameTypeAction::NullGame)
    Refuse(action);
  round.AnnouncedGameType = game;
  auto& cards = round.SoloPlayerTopsCards;
  round.CardsAtPlayer(round.CurrentPlayer.Value, cards);
  if (At(round.AnnouncedHandGame, round.CurrentPlayer) == Hand::TakeSkat) {
    const auto skat = round.CurrentCardsInSkat();
    cards.insert(cards.end(), skat.begin(), skat.end());
  }
  round.CountTops();
  phase = SimSkatPhase::AnnouncingMultiplier;
}

Actions SimSkatPhaseAnnouncingMultiplier::LegalActions(const SimSkatRound& round) {
  Actions actions;
  for (const Multiplier choice :
       SimSkatHelper::GetMultiplierChoices(At(round.AnnouncedHandGame, round.CurrentPlayer), round.AnnouncedGameType)) {
    actions.push_back(ToAction(choice));
  }
  return actions;
}

void SimSkatPhaseAnnouncingMultiplier::ApplyAction(SimSkatRound& round, SimAction action, SimSkatPhase& phase) {
  const auto multiplier = static_cast<Multiplier>(action.Value);
  constexpr Multiplier Announceable[] = {Multiplier::Basic, Multiplier::SchneiderAnnounced,
                                         Multiplier::SchwarzAnnounced, Multiplier::Ouvert};
  if (!base::Contains(Announceable, multiplier)) Refuse(action);
  round.AnnouncedMultiplier = multiplier;
  round.SimultaneousPlayerIndices.clear();
  for (int player = 0; player < NumPlayers && round.ContraReEnabled; ++player) {
    if (MayDouble(round, player)) round.SimultaneousPlayerIndices.push_back(player);
  }
  if (round.SimultaneousPlayerIndices.empty()) {
    StartPlay(round, phase);
    return;
  }
  phase = SimSkatPhase::AnnouncingContra;
  round.CurrentPlayer = SimPlayer::Simultaneous;
}

Actions SimSkatPhaseAnnouncingContra::LegalActions(const SimSkatRound& round, SimPlayer contraPlayer) {
  return round.IsSimultaneousPlayer(contraPlayer) ? List(Contra::PassContra, Contra::Contra) : Actions{};
}

void SimSkatPhaseAnnouncingContra::ApplyActions(SimSkatRound& round, ActionPerSeat actions, SimSkatPhase& phase) {
  for (const int player : round.SimultaneousPlayerIndices) {
    const SimAction answer = AnswerOf(actions, player);
    At(round.ContraReValues, {player}) = static_cast<Contra>(answer.Value);
    if (Is(answer, Contra::Contra)) round.AnnouncedContraRe = Contra::Contra;
  }
  if (round.AnnouncedContraRe != Contra::Contra) {
    StartPlay(round, phase);
    return;
  }
  phase = SimSkatPhase::AnnouncingRe;
  round.CurrentPlayer = round.SoloPlayer;
}

Actions SimSkatPhaseAnnouncingRe::LegalActions(const SimSkatRound& round) {
  return round.CurrentPlayer == round.SoloPlayer ? List(Contra::PassRe, Contra::Re) : Actions{};
}

void SimSkatPhaseAnnouncingRe::ApplyAction(SimSkatRound& round, SimAction action, SimSkatPhase& phase) {
  if (Is(action, Contra::Re)) round.AnnouncedContraRe = Contra::Re;
  At(round.ContraReValues, round.CurrentPlayer) = static_cast<Contra>(action.Value);
  StartPlay(round, phase);
}

// ---- Playing ----

Actions SimSkatPhasePlay::LegalActions(const SimSkatRound& round) {
  Actions actions = LegalCardActions(round);
  for (const Actions& more : {LegalGiftRestActions(round), LegalRestIsMineActions(round)})
    actions.insert(actions.end(), more.begin(), more.end());
  return actions;
}

Actions SimSkatPhasePlay::LegalCardActions(const SimSkatRound& round) {
  return ListCards(SimSkatHelper::FollowingCards(round.CardsOf(round.CurrentPlayer), round.CurrentTrick().FirstCard(),
                                                 round.AnnouncedGameType));
}

Actions SimSkatPhasePlay::LegalGiftRestActions(const SimSkatRound& round) {
  if (round.IsRamschGame() || At(round.GiftRestRequested, round.CurrentPlayer)) return {};
  const bool mayGift = round.CurrentPlayer == round.SoloPlayer &&
                       (round.IsNullGame() || round.CardsOf(round.CurrentPlayer).size() >= CardsForGiftWithoutQuestion);
  return List(mayGift ? Play::GiftRest : Play::RequestGiftRest);
}

Actions SimSkatPhasePlay::LegalRestIsMineActions(const SimSkatRound& round) {
  if (round.IsRamschGame() || round.RestIsMinePlayed || At(round.RestIsMineRequested, round.CurrentPlayer)) return {};
  return List(round.CurrentPlayer == round.SoloPlayer ? Play::RequestRestIsMine : Play::RequestPlayOpen);
}

void SimSkatPhasePlay::ApplyAction(SimSkatRound& round, SimAction action, SimSkatPhase& phase) {
  if (SimSkatHelper::IsCardAction(action.Value)) {
    ApplyCardAction(round, action, phase);
    return;
  }
  switch (static_cast<Play>(action.Value)) {
    case Play::GiftRest:
      At(round.GiftRestRequested, round.CurrentPlayer) = true;
      round.ScoreEarlyGiftRestSoloPlayer();
      EndEarly(round, phase);
      return;
    case Play::RequestGiftRest:
      At(round.GiftRestRequested, round.CurrentPlayer) = true;
      if (round.CurrentPlayer == round.SoloPlayer) {
        phase = SimSkatPhase::PlaySoloGiftRest;
        round.SetSimultaneousPlayerTeamPlayers();
      } else {
        phase = SimSkatPhase::PlayTeamGiftRest;
        round.SetOtherTeamPlayer();
      }
      return;
    case Play::RequestRestIsMine:
      At(round.RestIsMineRequested, round.CurrentPlayer) = true;
      round.OpenedPlayer = round.SoloPlayer;
      phase = SimSkatPhase::PlaySoloRestIsMine;
      round.SetSimultaneousPlayerTeamPlayers();
      return;
    case Play::RequestPlayOpen:
      At(round.RestIsMineRequested, round.CurrentPlayer) = true;
      phase = SimSkatPhase::PlayTeamPlayOpen;
      round.SetOtherTeamPlayer();
      return;
    default:
      Refuse(action);
  }
}

namespace {

// Counts a complete trick. True when it ends the round before the last card.
bool EndsRound(SimSkatRound& round, SimPlayer winner) {
  const SimPlayer claimer = round.NeedToWinFollowUpTricksPlayer;
  if (claimer != SimPlayer::Invalid && claimer != winner) {
    if (claimer == round.SoloPlayer) {
      round.ScoreEarlySoloPlayerFailedToWinFollowUpTricks();
    } else {
      round.ScoreEarlyTeamPlayerFailedToWinFollowUpTricks();
    }
    return true;
  }
  const int points = round.PreviousTrick().Points();
  if (claimer != SimPlayer::Invalid && claimer != round.SoloPlayer) round.TeamPointsEarlyExit += points;
  At(round.Points, winner) += points;
  ++At(round.NumTricksWon, winner);

  if (!SimSkatPhasePlay::EndsWith(round, winner)) return false;
  if (round.IsNullGame()) {
    round.ScoreEarlyNull();
  } else {
    round.ScoreEarlyOvert();
  }
  return true;
}

}  // namespace

bool SimSkatPhasePlay::EndsWith(const SimSkatRound& round, SimPlayer winner) {
  const SimPlayer claimer = round.NeedToWinFollowUpTricksPlayer;
  if (claimer != SimPlayer::Invalid && claimer != winner) return true;
  const bool soloPlayerWon = winner == round.SoloPlayer;
  return round.IsNullGame() ? soloPlayerWon : !soloPlayerWon && round.AnnouncedMultiplier == Multiplier::Ouvert;
}

void SimSkatPhasePlay::ApplyCardAction(SimSkatRound& round, SimAction cardAction, SimSkatPhase& phase) {
  if (round.NumCardsPlayed == 0) round.CurrentTrick() = SimSkatTrick{round.CurrentPlayer};
  SimSkatTrick& trick = round.CurrentTrick();
  trick.PlayCard(cardAction.Value, round.CurrentPlayer.Value);
  round.CardLocations[static_cast<std::size_t>(cardAction.Value)] = Location::Trick;
  ++round.NumCardsPlayed;
  if (trick.CardsPlayed() < NumCardsInTrick) {
    round.SetNextPlayer();
    return;
  }

  const SimPlayer winner{round.WinsTrick()};
  trick.Winner = round.CurrentPlayer = winner;
  if (round.NumCardsPlayed < NumCardsInTricks) round.CurrentTrick() = SimSkatTrick{winner};
  if (EndsRound(round, winner)) {
    EndEarly(round, phase);
  } else if (round.NumCardsPlayed == NumCardsInTricks) {
    round.ScoreUp();
    EndRound(round, phase);
  }
}

// ---- Ending early ----

Actions SimSkatPhasePlayTeamGiftRest::LegalActions(const SimSkatRound& round) {
  return round.CurrentPlayer != round.SoloPlayer ? List(Play::AcceptGiftRest, Play::DenyGiftRest) : Actions{};
}

void SimSkatPhasePlayTeamGiftRest::ApplyAction(SimSkatRound& round, SimAction action, SimSkatPhase& phase) {
  if (Is(action, Play::DenyGiftRest)) {
    phase = SimSkatPhase::Play;
    round.SetOtherTeamPlayer();
  } else if (Is(action, Play::AcceptGiftRest)) {
    round.ScoreEarlyGiftRestTeamPlayer();
    EndEarly(round, phase);
  }
}

Actions SimSkatPhasePlayTeamPlayOpen::LegalActions(const SimSkatRound&) {
  return List(Play::AcceptPlayOpen, Play::DenyPlayOpen);
}

void SimSkatPhasePlayTeamPlayOpen::ApplyAction(SimSkatRound& round, SimAction action, SimSkatPhase& phase) {
  if (round.CurrentPlayer == round.SoloPlayer) {
    HandleSoloPlayer(round, action, phase);
  } else {
    HandleOpponentPlayer(round, action, phase);
  }
}

void SimSkatPhasePlayTeamPlayOpen::HandleOpponentPlayer(SimSkatRound& round, SimAction action, SimSkatPhase& phase) {
  if (Is(action, Play::DenyPlayOpen)) {
    phase = SimSkatPhase::Play;
    round.SetOtherTeamPlayer();
  } else if (Is(action, Play::AcceptPlayOpen)) {
    round.SetOtherTeamPlayer();
    round.OpenedPlayer = round.CurrentPlayer;
    round.CurrentPlayer = round.SoloPlayer;
  }
}

void SimSkatPhasePlayTeamPlayOpen::HandleSoloPlayer(SimSkatRound& round, SimAction action, SimSkatPhase& phase) {
  if (Is(action, Play::AcceptPlayOpen)) {
    round.ScoreEarlyGiftRestSoloPlayer();
    EndEarly(round, phase);
  } else if (Is(action, Play::DenyPlayOpen)) {
    round.RestIsMinePlayed = true;
    phase = SimSkatPhase::Play;
    round.CurrentPlayer = round.OpenedPlayer;
    if (!round.IsNullGame()) round.NeedToWinFollowUpTricksPlayer = round.OpenedPlayer;
  }
}

Actions SimSkatPhasePlaySoloGiftRest::LegalActions(const SimSkatRound& round, SimPlayer teamPlayer) {
  return round.IsSimultaneousPlayer(teamPlayer) ? List(Play::AcceptGiftRest, Play::DenyGiftRest) : Actions{};
}

void SimSkatPhasePlaySoloGiftRest::ApplyActions(SimSkatRound& round, ActionPerSeat actions, SimSkatPhase& phase) {
  if (AllAnswered(round, actions, Play::AcceptGiftRest)) {
    round.ScoreEarlyGiftRestSoloPlayer();
    EndEarly(round, phase);
    return;
  }
  phase = SimSkatPhase::Play;
  round.CurrentPlayer = round.SoloPlayer;
}

Actions SimSkatPhasePlaySoloRestIsMine::LegalActions(const SimSkatRound& round, SimPlayer teamPlayer) {
  return round.IsSimultaneousPlayer(teamPlayer) ? List(Play::AcceptRestIsMine, Play::DenyRestIsMine) : Actions{};
}

void SimSkatPhasePlaySoloRestIsMine::ApplyActions(SimSkatRound& round, ActionPerSeat actions, SimSkatPhase& phase,
                                                  bool isKneipenRuleSet) {
  if (AllAnswered(round, actions, Play::AcceptRestIsMine)) {
    round.ScoreEarlyGiftRestTeamPlayer();
    EndEarly(round, phase);
    return;
  }
  round.RestIsMinePlayed = true;
  // A solo player who claims the remaining tricks before he has won must take them all.
  if (isKneipenRuleSet && round.PointsSolo() < PointsToWin && !round.IsNullGame())
    round.NeedToWinFollowUpTricksPlayer = round.SoloPlayer;
  phase = SimSkatPhase::Play;
  round.CurrentPlayer = round.SoloPlayer;
}

Actions SimSkatPhasePlayEarlyExit::LegalActions() {
  return List(SimSkatTransitionAction::Continue);
}

void SimSkatPhasePlayEarlyExit::ApplyAction(SimSkatRound& round, SimAction, SimSkatPhase& phase) {
  EndRound(round, phase);
}

}  // namespace skat
