#pragma once

#include <array>
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "base/collections.h"
#include "base/time.h"
#include "match/gameplay/client_model.h"
#include "rules/core_game.h"
#include "rules/skat/match_info.h"

namespace skat {

// A running match as this player knows it. Only the service's messages change it, except for the preview of the skat.
// Players are given by seat, cards by the numbers 0 to 31.
struct SkatLocalModel final : match::IClientModel {
  SkatLocalModel() { LocalPlayerIndex = rules::SimPlayer::Invalid.Value; }

  // For the whole match. The players' ids are in the order of the seats.
  std::vector<std::string> PlayerOrder;
  bool SeegerFabianScoringSystem = false;
  bool RamschEnabled = false;
  bool ContraReEnabled = false;

  // The current turn, by the service's clock. Several players may decide at once.
  base::TimePoint LastAppliedTimeStamp = base::NoTime;
  base::TimePoint TimeoutTimeStamp = base::NoTime;
  // From then on the service decides for this player.
  base::TimePoint NextTimeStamp = base::NoTime;
  std::vector<int> CurrentPlayerIndices;
  // What this player may do now, keyed by the action's number as text, and what would follow.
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
  // The cards in the push-skat area, in the order in which they were discarded.
  std::deque<int> SkatPreviewCards;
  bool RamschAllPassedInBiddingPhase = false;
  // Whose claim of the rest was refused, and whether a trick that he then lost has ended the round.
  int RefusedClaimerIndex = rules::SimPlayer::Invalid.Value;
  bool HasClaimFailed = false;

  SkatCoreGameRoundInfo& CurrentRound() { return Round.at(static_cast<std::size_t>(CurrentRoundIndex)); }
  const SkatCoreGameRoundInfo& CurrentRound() const { return Round.at(static_cast<std::size_t>(CurrentRoundIndex)); }

  bool IsPlayersTurn(int playerIndex) const { return base::Contains(CurrentPlayerIndices, playerIndex); }
  bool IsLocalPlayerSolo() const { return !Round.empty() && CurrentRound().SoloPlayerIndex == LocalPlayerIndex; }
  bool IsLocalPlayersTurn() const { return IsPlayersTurn(LocalPlayerIndex); }
  bool IsItMultiplePlayersTurn() const { return CurrentPlayerIndices.size() > 1; }
  bool HasBiddingValues() const { return !BiddingInfo.BiddingValues.empty(); }
  // Whether this player has to take every trick after his claim to all of them was refused.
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
