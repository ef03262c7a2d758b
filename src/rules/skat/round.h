#pragma once

#include <array>
#include <memory>
#include <vector>

#include "rules/skat/values.h"

namespace skat {

class SkatBidding;

using PerPlayer = std::array<int, NumPlayers>;

class SimSkatTrick {
 public:
  explicit SimSkatTrick(rules::SimPlayer leader = rules::SimPlayer::Invalid) : Leader(leader) {}

  rules::SimPlayer Leader;
  rules::SimPlayer Winner = rules::SimPlayer::Invalid;

  // -1 for an empty trick.
  int FirstCard() const { return cards.empty() ? NoCard : cards.front(); }
  // Throws if the player has already played to this trick.
  void PlayCard(int card, int playerIndex);
  int Points() const;
  // In the order played.
  const std::vector<int>& GetCards() const { return cards; }
  int CardsPlayed() const { return static_cast<int>(cards.size()); }
  int PlayerAtPosition(int position) const { return (position + Leader.Value) % NumPlayers; }
  // The seat that is winning the trick; -1 for an empty trick.
  int WinningPlayer(SimSkatAnnounceGameTypeAction game) const;
  // -1 while the player has not played.
  int CardPlayedByPlayer(int playerIndex) const { return playerToCards.at(static_cast<std::size_t>(playerIndex)); }

 private:
  std::vector<int> cards;
  PerPlayer playerToCards{NoCard, NoCard, NoCard};
};

// Everything about one round: where the cards are, who bids, what was announced, the tricks and the scores.
class SimSkatRound {
 public:
  SimSkatRound(int currentRound, bool isLast, bool contraReEnabled, bool ramschEnabled);
  SimSkatRound(const SimSkatRound&) = delete;
  SimSkatRound& operator=(const SimSkatRound&) = delete;
  ~SimSkatRound();

  // Indexed by card.
  std::array<SimSkatCardLocation, NumCards> CardLocations;

  SimSkatCardLocation BiddingLocation = SimSkatCardLocation::Unknown;
  SimSkatCardLocation ListeningLocation = SimSkatCardLocation::Unknown;
  // As they were before their last change.
  SimSkatCardLocation LastBiddingLocation = SimSkatCardLocation::Unknown;
  SimSkatCardLocation LastListeningLocation = SimSkatCardLocation::Unknown;
  bool AllPassedBiddingPhase = false;
  // The number of the current bid; 0 before the first.
  int BiddingStep = 0;
  // The last value that each player bid or held.
  PerPlayer BiddingValues{};
  // The phase after the latest action of the bidding.
  SimSkatPhase BiddingPhaseChange = SimSkatPhase::Unknown;

  SimSkatAnnounceGameTypeAction AnnouncedGameType = SimSkatAnnounceGameTypeAction::Unknown;
  SimSkatAnnounceMultiplierAction AnnouncedMultiplier = SimSkatAnnounceMultiplierAction::Unknown;
  std::array<SimSkatAnnounceHandGameAction, NumPlayers> AnnouncedHandGame;
  std::array<SimSkatAnnounceContraReAction, NumPlayers> ContraReValues;
  // The highest doubling.
  SimSkatAnnounceContraReAction AnnouncedContraRe = SimSkatAnnounceContraReAction::Unknown;
  // True from the start, or after all have passed. In the first case a player may still play a Grand from the hand
  // instead.
  bool Ramsch = false;
  int NumTopsAnnounced = 0;
  bool HasJackOfClubs = false;
  // The cards among which the tops are counted.
  std::vector<int> SoloPlayerTopsCards;

  rules::SimPlayer SoloPlayer = rules::SimPlayer::Invalid;
  rules::SimPlayer CurrentPlayer = rules::SimPlayer::Transition;
  // The player who plays with open cards after he claimed the remaining tricks.
  rules::SimPlayer OpenedPlayer = rules::SimPlayer::Invalid;
  std::vector<int> SimultaneousPlayerIndices;

  std::array<SimSkatTrick, NumTricks> Tricks;
  int NumCardsPlayed = 0;
  PerPlayer NumTricksWon{};
  bool SoloPlayerWonRound = false;
  rules::SimPlayer SkatPointReceiver = rules::SimPlayer::Invalid;
  // Card points taken; they include the skat if `PointsIncludeSkat`.
  PerPlayer Points{};
  bool PointsIncludeSkat = false;

  std::array<bool, NumPlayers> GiftRestRequested{};
  std::array<bool, NumPlayers> RestIsMineRequested{};
  // A claim of the remaining tricks was refused, and play went on.
  bool RestIsMinePlayed = false;
  rules::SimPlayer NeedToWinFollowUpTricksPlayer = rules::SimPlayer::Invalid;
  // Card points that go to the defenders after a claim or a concession.
  int TeamPointsEarlyExit = 0;

  rules::SimPlayer DurchmarschPlayer = rules::SimPlayer::Invalid;
  rules::SimPlayer JungfrauPlayer = rules::SimPlayer::Invalid;
  SimSkatAnnounceMultiplierAction WinLevelReached = SimSkatAnnounceMultiplierAction::Unknown;
  // The multiplier with which an overbid game is charged; 0 for other games.
  int OverBidMultiplier = 0;
  bool ScoreComplete = false;

  int InitialSkatCard1 = NoCard;
  int InitialSkatCard2 = NoCard;
  int DiscardedSkatCard1 = NoCard;
  int DiscardedSkatCard2 = NoCard;
  std::vector<int> WithdrawnSkatCards;

  const int CurrentRound;
  const bool IsLast;
  const bool ContraReEnabled;

  // ---- Who is on the move ----

  int NextPlayer() const { return (CurrentPlayer.Value + 1) % NumPlayers; }
  void SetNextPlayer() { CurrentPlayer = {NextPlayer()}; }
  void SetPlayerForehand() { SetPlayerAt(SimSkatCardLocation::Forehand); }
  void SetPlayerMidhand() { SetPlayerAt(SimSkatCardLocation::Midhand); }
  void SetPlayerRearhand() { SetPlayerAt(SimSkatCardLocation::Rearhand); }
  // Makes the other defender the current player.
  void SetOtherTeamPlayer();
  void SetSimultaneousPlayerAll();
  void SetSimultaneousPlayerTeamPlayers();
  void SetBiddingLocations(SimSkatCardLocation biddingLocation, SimSkatCardLocation listeningLocation);
  bool IsForehand(rules::SimPlayer player) const;
  bool IsSimultaneousPlayer(rules::SimPlayer player) const;

  // ---- Cards and points ----

  // In the order of their numbers.
  std::vector<int> CardsAt(SimSkatCardLocation location) const;
  std::vector<int> CardsOf(rules::SimPlayer player) const;
  void CardsAtPlayer(int playerIndex, std::vector<int>& result) const;
  bool IsCardAtCurrentPlayer(int card) const;
  std::vector<int> CurrentCardsInSkat() const { return CardsAt(SimSkatCardLocation::Skat); }
  int CardsCountInSkat() const { return static_cast<int>(CurrentCardsInSkat().size()); }
  int PointsInSkat() const;
  // The solo player's points with the skat, and those that the others know of; 0 without a solo player.
  int PointsSolo() const;
  int PointsSoloForOthers() const;
  void InitialSkatCards(int& card1, int& card2) const;
  void DiscardedSkatCards(int& card1, int& card2) const;
  void CardsInSkatBefore(int& card1, int& card2) const;
  void WithdrawSkat();
  int Score() const;
  const PerPlayer& RoundScores() const { return scores; }
  // The level of the game if the solo player ends with this many points.
  SimSkatAnnounceMultiplierAction LevelWith(int points) const;

  bool IsRamschGame() const { return AnnouncedGameType == SimSkatAnnounceGameTypeAction::Ramsch; }
  bool IsNullGame() const { return AnnouncedGameType == SimSkatAnnounceGameTypeAction::NullGame; }
  // Counts the solo player's tops among `SoloPlayerTopsCards`.
  void CountTops();

  // ---- Tricks ----

  int CurrentTrickIndex() const;
  // The index of the trick that holds the last card played.
  int CurrentTrickIndexBefore() const;
  SimSkatTrick& CurrentTrick() { return Tricks[static_cast<std::size_t>(CurrentTrickIndex())]; }
  const SimSkatTrick& CurrentTrick() const { return Tricks[static_cast<std::size_t>(CurrentTrickIndex())]; }
  const SimSkatTrick& CurrentTrickBefore() const { return Tricks[static_cast<std::size_t>(CurrentTrickIndexBefore())]; }
  // The last complete trick; the first one while none is complete.
  const SimSkatTrick& PreviousTrick() const;
  std::vector<int> CardsInIncompleteTricks() const;
  // The winner of `PreviousTrick()`; -1 while it is empty.
  int WinsTrick() const { return PreviousTrick().WinningPlayer(AnnouncedGameType); }

  // ---- Bidding ----

  SkatBidding& Bidding();
  bool IsHighestPossibleBid() const;
  // Saves the current bid for the player who bids or holds it.
  void SaveBiddingValue();
  void IncrementBiddingStepAndSave();
  void EndBiddingForehandWins() { EndBiddingWonBy(SimSkatCardLocation::Forehand); }
  void EndBiddingMidhandWins() { EndBiddingWonBy(SimSkatCardLocation::Midhand); }
  void EndBiddingRearhandWins() { EndBiddingWonBy(SimSkatCardLocation::Rearhand); }
  void EndBiddingAllPlayersPassed();

  // ---- Scoring ----

  // At the end of play.
  void ScoreUp();
  void CalculateRoundScoreValue();
  void CalculateRoundScoreValueRamsch();
  void ScoreEarlyGiftRestSoloPlayer();
  void ScoreEarlyGiftRestTeamPlayer();
  void ScoreEarlySoloPlayerFailedToWinFollowUpTricks();
  void ScoreEarlyTeamPlayerFailedToWinFollowUpTricks();
  void ScoreEarlyNull();
  void ScoreEarlyOvert() { ScoreUp(); }
  void ScoreEarlyBiddingPass();
  // Add this round to the counts of the players.
  void CountUpSoloPlayerWins(PerPlayer& counts) const;
  void CountUpSoloPlayerLoses(PerPlayer& counts) const;
  void CountUpOpponentLoses(PerPlayer& counts) const;

 private:
  void SetPlayerAt(SimSkatCardLocation seat);
  void EndBiddingWonBy(SimSkatCardLocation seat);
  void CreditSkat(rules::SimPlayer receiver);
  bool HasReachedAnnouncement() const;
  int PointsInHands() const;
  int PointsStillInPlay() const;

  const bool ramschEnabled;
  PerPlayer scores{};
  std::unique_ptr<SkatBidding> bidding;
};

// The entry of a seat.
template <class List>
auto& At(List& list, rules::SimPlayer player) {
  return list.at(static_cast<std::size_t>(player.Value));
}

}  // namespace skat
