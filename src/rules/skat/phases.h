#pragma once

#include <span>
#include <vector>

#include "rules/skat/round.h"

// What players may do in each phase of a round, and what it leads to. Applying an action changes the round and the
// phase. When several players act at once, their actions come as one entry per seat.
namespace skat {

using Actions = std::vector<rules::SimAction>;
using ActionPerSeat = std::span<const rules::SimAction>;

struct SimSkatPhaseDeal {
  static Actions LegalActions(const SimSkatRound& round);
  // All cards in the order in which they are dealt.
  static void ApplyActions(SimSkatRound& round, ActionPerSeat actions, SimSkatPhase& phase);
};

struct SimSkatPhaseDealOver {
  static Actions LegalActions();
  static void ApplyAction(SimSkatRound& round, rules::SimAction action, SimSkatPhase& phase);
};

struct SimSkatPhaseBidding {
  static Actions LegalActions(const SimSkatRound& round);
  static void ApplyAction(SimSkatRound& round, rules::SimAction action, SimSkatPhase& phase);
};

struct SimSkatPhaseAnnouncingGrandHand {
  static Actions LegalActions();
  static void ApplyAction(SimSkatRound& round, rules::SimAction action, SimSkatPhase& phase);
};

struct SimSkatPhaseRamschStart {
  static Actions LegalActions(rules::SimPlayer player);
  static void ApplyActions(SimSkatRound& round, ActionPerSeat actions, SimSkatPhase& phase);
};

struct SimSkatPhaseAnnouncingHandGame {
  static Actions LegalActions();
  static void ApplyAction(SimSkatRound& round, rules::SimAction action, SimSkatPhase& phase);
};

struct SimSkatPhaseAnnouncingDiscardSkat {
  static Actions LegalActions(const SimSkatRound& round);
  static void ApplyAction(SimSkatRound& round, rules::SimAction card, SimSkatPhase& phase);
};

struct SimSkatPhaseAnnouncingGameType {
  static Actions LegalActions();
  static void ApplyAction(SimSkatRound& round, rules::SimAction action, SimSkatPhase& phase);
};

struct SimSkatPhaseAnnouncingMultiplier {
  static Actions LegalActions(const SimSkatRound& round);
  static void ApplyAction(SimSkatRound& round, rules::SimAction action, SimSkatPhase& phase);
};

struct SimSkatPhaseAnnouncingContra {
  static Actions LegalActions(const SimSkatRound& round, rules::SimPlayer contraPlayer);
  static void ApplyActions(SimSkatRound& round, ActionPerSeat actions, SimSkatPhase& phase);
};

struct SimSkatPhaseAnnouncingRe {
  static Actions LegalActions(const SimSkatRound& round);
  static void ApplyAction(SimSkatRound& round, rules::SimAction action, SimSkatPhase& phase);
};

struct SimSkatPhasePlay {
  static Actions LegalActions(const SimSkatRound& round);
  static Actions LegalCardActions(const SimSkatRound& round);
  static Actions LegalGiftRestActions(const SimSkatRound& round);
  static Actions LegalRestIsMineActions(const SimSkatRound& round);
  static void ApplyAction(SimSkatRound& round, rules::SimAction action, SimSkatPhase& phase);
  static void ApplyCardAction(SimSkatRound& round, rules::SimAction cardAction, SimSkatPhase& phase);
  // Whether a trick won by this player ends the round before the last card.
  static bool EndsWith(const SimSkatRound& round, rules::SimPlayer winner);
};

struct SimSkatPhasePlayTeamGiftRest {
  static Actions LegalActions(const SimSkatRound& round);
  static void ApplyAction(SimSkatRound& round, rules::SimAction action, SimSkatPhase& phase);
};

struct SimSkatPhasePlayTeamPlayOpen {
  static Actions LegalActions(const SimSkatRound& round);
  static void ApplyAction(SimSkatRound& round, rules::SimAction action, SimSkatPhase& phase);
  // The partner answers first, then the solo player.
  static void HandleOpponentPlayer(SimSkatRound& round, rules::SimAction action, SimSkatPhase& phase);
  static void HandleSoloPlayer(SimSkatRound& round, rules::SimAction action, SimSkatPhase& phase);
};

struct SimSkatPhasePlaySoloGiftRest {
  static Actions LegalActions(const SimSkatRound& round, rules::SimPlayer teamPlayer);
  static void ApplyActions(SimSkatRound& round, ActionPerSeat actions, SimSkatPhase& phase);
};

struct SimSkatPhasePlaySoloRestIsMine {
  static Actions LegalActions(const SimSkatRound& round, rules::SimPlayer teamPlayer);
  static void ApplyActions(SimSkatRound& round, ActionPerSeat actions, SimSkatPhase& phase, bool isKneipenRuleSet);
};

struct SimSkatPhasePlayEarlyExit {
  static Actions LegalActions();
  static void ApplyAction(SimSkatRound& round, rules::SimAction action, SimSkatPhase& phase);
};

}  // namespace skat
