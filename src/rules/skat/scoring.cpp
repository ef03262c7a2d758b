#include <algorithm>
#include <vector>

#include "rules/skat/helper.h"
#include "rules/skat/round.h"

namespace skat {
namespace {

using rules::SimPlayer;
using Hand = SimSkatAnnounceHandGameAction;
using Multiplier = SimSkatAnnounceMultiplierAction;

int DoublingOf(SimSkatAnnounceContraReAction announced) {
  if (announced == SimSkatAnnounceContraReAction::Re) return 4;
  return announced == SimSkatAnnounceContraReAction::Contra ? 2 : 1;
}

}  // namespace

void SimSkatRound::CreditSkat(SimPlayer receiver) {
  At(Points, receiver) += PointsInSkat();
  SkatPointReceiver = receiver;
  PointsIncludeSkat = true;
}

bool SimSkatRound::HasReachedAnnouncement() const {
  const int points = PointsSolo();
  if (AnnouncedMultiplier == Multiplier::SchneiderAnnounced) return points >= PointsForSchneider;
  if (AnnouncedMultiplier == Multiplier::SchwarzAnnounced || AnnouncedMultiplier == Multiplier::Ouvert)
    return points >= AllPoints;
  return points >= PointsToWin;
}

void SimSkatRound::ScoreUp() {
  if (!IsNullGame()) CreditSkat(IsRamschGame() ? CurrentPlayer : SoloPlayer);
  if (IsRamschGame()) {
    CalculateRoundScoreValueRamsch();
    return;
  }
  // In a Null game that is played to its end, the solo player has taken no trick.
  SoloPlayerWonRound = IsNullGame() || HasReachedAnnouncement();
  CalculateRoundScoreValue();
}

Multiplier SimSkatRound::LevelWith(int points) const {
  if (IsNullGame()) return AnnouncedMultiplier == Multiplier::Ouvert ? Multiplier::Ouvert : Multiplier::Basic;
  const bool schwarz = points == 0 || points == AllPoints;
  const bool schneider = points <= AllPoints - PointsForSchneider || points >= PointsForSchneider;
  const Multiplier reached = schwarz ? Multiplier::Schwarz : schneider ? Multiplier::Schneider : Multiplier::Basic;
  // An announced level counts even if it was missed, and a higher one counts if it was reached.
  return At(AnnouncedHandGame, SoloPlayer) == Hand::HandGame ? std::max(reached, AnnouncedMultiplier) : reached;
}

void SimSkatRound::CalculateRoundScoreValue() {
  WinLevelReached = Multiplier::Basic;
  if (IsRamschGame()) {
    CalculateRoundScoreValueRamsch();
    return;
  }
  const Hand hand = At(AnnouncedHandGame, SoloPlayer);
  if (hand == Hand::HandGame) {
    const auto skat = CurrentCardsInSkat();
    SoloPlayerTopsCards.insert(SoloPlayerTopsCards.end(), skat.begin(), skat.end());
    CountTops();
  }
  WinLevelReached = LevelWith(PointsSolo());

  const int bid = SimSkatHelper::BiddingValue(BiddingStep);
  int value = SimSkatHelper::CalculateGameValue(NumTopsAnnounced, hand, AnnouncedGameType, WinLevelReached);
  if (value < bid) {
    SoloPlayerWonRound = false;
    // An overbid game costs the lowest multiple of its base value that would have been enough for the bid.
    const int base = IsNullGame() ? bid : SimSkatHelper::GetBasicValue(AnnouncedGameType, hand, AnnouncedMultiplier);
    OverBidMultiplier = (bid + base - 1) / base;
    value = base * OverBidMultiplier;
  }
  At(scores, SoloPlayer) = value * DoublingOf(AnnouncedContraRe) * (SoloPlayerWonRound ? 1 : -2);
  ScoreComplete = true;
}

void SimSkatRound::CalculateRoundScoreValueRamsch() {
  const auto passedOn = std::count(AnnouncedHandGame.begin(), AnnouncedHandGame.end(), Hand::HandGame);
  int factor = 1 << passedOn;
  const int most = *std::max_element(Points.begin(), Points.end());
  std::vector<SimPlayer> losers;
  for (int player = 0; player < NumPlayers; ++player) {
    if (At(Points, {player}) == most) losers.push_back({player});
  }
  SoloPlayer = losers.back();
  SoloPlayerWonRound = At(NumTricksWon, SoloPlayer) == NumTricks;
  if (SoloPlayerWonRound) {
    DurchmarschPlayer = SoloPlayer;
    At(scores, SoloPlayer) = factor * most;
  } else {
    const auto without = std::find(NumTricksWon.begin(), NumTricksWon.end(), 0);
    if (losers.size() < NumPlayers && without != NumTricksWon.end()) {
      JungfrauPlayer = {static_cast<int>(without - NumTricksWon.begin())};
      factor *= 2;
    }
    for (const SimPlayer loser : losers) At(scores, loser) = -most * factor;
  }
  ScoreComplete = true;
}

void SimSkatRound::ScoreEarlyGiftRestSoloPlayer() {
  if (IsNullGame()) {
    ScoreEarlyNull();
    return;
  }
  TeamPointsEarlyExit += PointsStillInPlay();
  ScoreUp();
}

void SimSkatRound::ScoreEarlyGiftRestTeamPlayer() {
  if (IsNullGame()) {
    SoloPlayerWonRound = true;
    CalculateRoundScoreValue();
    return;
  }
  At(Points, SoloPlayer) += PointsStillInPlay();
  ScoreUp();
}

void SimSkatRound::ScoreEarlySoloPlayerFailedToWinFollowUpTricks() {
  SoloPlayerWonRound = false;
  CreditSkat(SoloPlayer);
  TeamPointsEarlyExit += PointsInHands();
  CalculateRoundScoreValue();
}

void SimSkatRound::ScoreEarlyTeamPlayerFailedToWinFollowUpTricks() {
  At(Points, SoloPlayer) += TeamPointsEarlyExit + PreviousTrick().Points() + PointsInHands();
  ScoreUp();
}

void SimSkatRound::ScoreEarlyNull() {
  SoloPlayerWonRound = false;
  CalculateRoundScoreValue();
}

void SimSkatRound::ScoreEarlyBiddingPass() {
  SoloPlayerWonRound = false;
  ScoreComplete = true;
}

void SimSkatRound::CountUpSoloPlayerWins(PerPlayer& counts) const {
  if (SoloPlayer != SimPlayer::Invalid && SoloPlayerWonRound) ++At(counts, SoloPlayer);
}
void SimSkatRound::CountUpSoloPlayerLoses(PerPlayer& counts) const {
  if (SoloPlayer != SimPlayer::Invalid && !SoloPlayerWonRound) ++At(counts, SoloPlayer);
}
void SimSkatRound::CountUpOpponentLoses(PerPlayer& counts) const {
  if (SoloPlayer == SimPlayer::Invalid || SoloPlayerWonRound) return;
  for (int player = 0; player < NumPlayers; ++player) {
    if (player != SoloPlayer.Value) ++At(counts, {player});
  }
}

}  // namespace skat
