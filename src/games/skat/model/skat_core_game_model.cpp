#include "games/skat/model/skat_core_game_model.h"

namespace skat {

std::vector<int> SkatLocalModel::GetRemotePlayerIndexList() const {
  std::vector<int> remote;
  for (int player = 0; player < NumberOfPlayers; ++player) {
    if (player != LocalPlayerIndex) remote.push_back(player);
  }
  return remote;
}

// A refused claim doesn't bind a soloist by tournament rules, or if he has already won. Only pub rules have Contra.
bool SkatLocalModel::IsClaimBinding() const {
  if (AnnouncedGameType == SimSkatAnnounceGameTypeAction::NullGame) return false;
  if (!IsLocalPlayerSolo()) return true;
  const SkatCoreGameScoreInfo& score = CurrentRound().ScoreInfo;
  const int points = score.Points.at(static_cast<std::size_t>(LocalPlayerIndex));
  return ContraReEnabled && points + (score.PointsIncludesSkat ? 0 : score.PointsInSkat) < PointsToWin;
}

void SkatLocalModel::ResetRoundSpecificData() {
  CardsOnHand.clear();
  AnnouncedGameType = SimSkatAnnounceGameTypeAction::Unknown;
  AnnouncedMultiplier = SimSkatAnnounceMultiplierAction::Unknown;
  AnnouncedHandGame = NobodyAnnounced;
  AnnouncedContraReAction = SimSkatAnnounceContraReAction::Unknown;
  TakeSkatInfo = {};
  SkatInfo = {};
  BiddingInfo = {};
  TrickInfo = {};
  LastTrickInfo = {};
  SkatPreviewCards.clear();
  RamschAllPassedInBiddingPhase = false;
  RefusedClaimerIndex = rules::SimPlayer::Invalid.Value;
  HasClaimFailed = false;
}

}  // namespace skat
