#include "games/skat/model/skat_core_game_model.h"

namespace skat {

std::vector<int> SkatLocalModel::GetRemotePlayerIndexList() const {
  std::vector<int> remote;
  for (int player = 0; player < NumberOfPlayers; ++player) {
    if (player != LocalPlayerIndex) remote.push_back(player);
  }
  return remote;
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
}

}  // namespace skat
