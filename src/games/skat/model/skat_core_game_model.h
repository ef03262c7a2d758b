#pragma once

#include <algorithm>
#include <array>
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "base/time.h"
#include "match/gameplay/client_model.h"
#include "rules/core_game.h"
#include "rules/skat/match_info.h"

namespace skat {

// A running match as this player may know it. Only the messages of the service change it; all others read. Players are
// seats, cards the numbers 0 to 31.
struct SkatLocalModel final : match::IClientModel {
  SkatLocalModel() { LocalPlayerIndex = rules::SimPlayer::Invalid.Value; }

  // For the whole match. The ids of the players stand in the order of their seats.
  std::vector<std::string> PlayerOrder;
  bool SeegerFabianScoringSystem = false;
  bool RamschEnabled = false;
  bool ContraReEnabled = false;

  // The turn that is on, by the service's clock. Several players may decide at once.
  base::TimePoint LastAppliedTimeStamp = base::NoTime;
  base::TimePoint TimeoutTimeStamp = base::NoTime;
  // From then on the service decides for this player.
  base::TimePoint NextTimeStamp = base::NoTime;
  std::vector<int> CurrentPlayerIndices;
  // What this player may do now, by the number of the action as text, and what would follow.
  std::map<std::string, SkatCoreGameClientPrediction> LegalActionsClientPrediction;
  SimSkatPhase Phase = SimSkatPhase::Unknown;

  // One entry for each round that has begun.
  std::vector<SkatCoreGameRoundInfo> Round;

  // For one round.
  std::vector<SimSkatPlayAction> CardsOnHand;
  SimSkatAnnounceGameTypeAction AnnouncedGameType = SimSkatAnnounceGameTypeAction::Unknown;
  SimSkatAnnounceMultiplierAction AnnouncedMultiplier = SimSkatAnnounceMultiplierAction::Unknown;
  std::array<SimSkatAnnounceHandGameAction, NumPlayers> AnnouncedHandGame = NobodyAnnounced;
  SimSkatAnnounceContraReAction AnnouncedContraReAction = SimSkatAnnounceContraReAction::Unknown;
  SkatCoreGameTakeSkatInfo TakeSkatInfo;
  SkatCoreGameSkatInfo SkatInfo;
  SkatCoreGameBiddingInfo BiddingInfo;
  SkatCoreGameTrickInfo TrickInfo;
  SkatCoreGameTrickInfo LastTrickInfo;
  // What lies in the push-skat area, the card that was laid down first in front.
  std::deque<int> SkatPreviewCards;
  bool RamschAllPassedInBiddingPhase = false;
  // Whose claim of the rest was refused, and whether a trick that he then lost has ended the round.
  int RefusedClaimerIndex = rules::SimPlayer::Invalid.Value;
  bool HasClaimFailed = false;

  SkatCoreGameRoundInfo& CurrentRound() { return Round.at(static_cast<std::size_t>(CurrentRoundIndex)); }
  const SkatCoreGameRoundInfo& CurrentRound() const { return Round.at(static_cast<std::size_t>(CurrentRoundIndex)); }

  bool IsPlayersTurn(int playerIndex) const {
    return std::find(CurrentPlayerIndices.begin(), CurrentPlayerIndices.end(), playerIndex) !=
           CurrentPlayerIndices.end();
  }
  bool IsLocalPlayerSolo() const { return !Round.empty() && CurrentRound().SoloPlayerIndex == LocalPlayerIndex; }
  bool IsLocalPlayersTurn() const { return IsPlayersTurn(LocalPlayerIndex); }
  bool IsItMultiplePlayersTurn() const { return CurrentPlayerIndices.size() > 1; }
  bool HasBiddingValues() const { return !BiddingInfo.BiddingValues.empty(); }
  // Whether this player must take every trick once he has claimed them all and was refused.
  bool IsClaimBinding() const;
  std::vector<int> GetRemotePlayerIndexList() const;

  void ResetRoundSpecificData();

 private:
  static constexpr std::array<SimSkatAnnounceHandGameAction, NumPlayers> NobodyAnnounced{
      SimSkatAnnounceHandGameAction::Unknown, SimSkatAnnounceHandGameAction::Unknown,
      SimSkatAnnounceHandGameAction::Unknown};
};

BOOST_DESCRIBE_STRUCT(SkatLocalModel, (),
                      (PlayerOrder, SeegerFabianScoringSystem, RamschEnabled, ContraReEnabled, LastAppliedTimeStamp,
                       TimeoutTimeStamp, NextTimeStamp, CurrentPlayerIndices, LegalActionsClientPrediction, Phase,
                       Round, CardsOnHand, AnnouncedGameType, AnnouncedMultiplier, AnnouncedHandGame,
                       AnnouncedContraReAction, TakeSkatInfo, SkatInfo, BiddingInfo, TrickInfo, LastTrickInfo,
                       SkatPreviewCards, RamschAllPassedInBiddingPhase, RefusedClaimerIndex, HasClaimFailed))

// The match and the step that is being applied to it. Views share it, since some outlive the match by a few frames.
struct SkatCoreGameModel final : std::enable_shared_from_this<SkatCoreGameModel> {
  rules::CoreGameStep LastAppliedStep;
  // Something in this step is none of this player's business: whose turn it is must not show either.
  bool AMessageWasHidden = false;
  const std::shared_ptr<SkatLocalModel> Local = std::make_shared<SkatLocalModel>();
};

}  // namespace skat
