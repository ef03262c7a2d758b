#include "service/hub/skat_host.h"

#include <algorithm>

#include "rules/skat/automatic_player.h"
#include "rules/skat/helper.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using skat::SimSkatPhase;

constexpr int RoundsUnlessAsked = 3;

int RoundsOf(const shared::CoreGameDefinition& definition) {
  if (definition.NumberOfRounds <= 0) return RoundsUnlessAsked;
  return std::min(definition.NumberOfRounds, skat::SimSkatHelper::MaxRounds);
}

bool IsAnnouncing(SimSkatPhase phase) {
  return phase == SimSkatPhase::AnnouncingDiscardSkat || phase == SimSkatPhase::AnnouncingGameType ||
         phase == SimSkatPhase::AnnouncingMultiplier;
}

}  // namespace

SkatHost::SkatHost(MatchTable& matchTable)
    : TurnHost(matchTable),
      game(RoundsOf(table.Definition()), skat::NumPlayers, table.Definition().Ruleset),
      state(game),
      random(SeedFor(table.Definition())) {}

void SkatHost::PlayByItself() {
  skat::PlayStep(state, random);
}

rules::SimAction SkatHost::ChooseFor(int seat) {
  return skat::AutomaticPlayer{state, {seat}}.Choose();
}

// The skat, the game and its level are one decision for a player.
bool SkatHost::IsUnfinished() const {
  const SimSkatPhase last = state.LastPhase();
  return IsAnnouncing(state.CurrentPhase()) && (IsAnnouncing(last) || last == SimSkatPhase::AnnouncingGrandHand);
}

MatchResult SkatHost::Result() const {
  MatchResult result;
  std::vector<int> winsMinusLosses;
  std::vector<int> lossesOfOthers;
  state.GameScores(result.Scores, result.RoundScores, winsMinusLosses, lossesOfOthers, result.Places);
  return result;
}

base::Duration SkatHost::TurnTime() const {
  if (IsAnnouncing(state.CurrentPhase())) return 45s;
  return state.CurrentPhase() == SimSkatPhase::Play ? 20s : 15s;
}

base::Duration SkatHost::ThinkingTime() const {
  // The last trick still lies on the table when somebody leads to the next.
  const auto& round = state.GetCurrentRound();
  return round.NumCardsPlayed > 0 && round.NumCardsPlayed % skat::NumCardsInTrick == 0 ? 2s : 1s;
}

base::Duration SkatHost::ShowTime() const {
  if (state.CurrentPhase() == SimSkatPhase::DealOver) return 3500ms;
  return state.CurrentPhase() == SimSkatPhase::PlayEarlyExit ? 2s : 0s;
}

bool SkatHost::IsPause() const {
  const SimSkatPhase phase = state.CurrentPhase();
  return phase == SimSkatPhase::GameReady || phase == SimSkatPhase::RamschStart || phase == SimSkatPhase::RoundOver;
}

std::vector<rules::GameServerMessage> SkatHost::MessagesFor(int seat, const Turn& turn) const {
  return skat::MessagesForSeat(state, seat, table.PlayerOrder(), {turn.Start, turn.End, turn.LastSend, turn.LengthMs});
}

void SkatHost::Note(const Turn& turn) {
  for (int seat = 0; seat < skat::NumPlayers; ++seat) {
    auto& told = news[static_cast<std::size_t>(seat)];
    // It ends with the turn that this move has ended.
    if (!told.empty()) told.pop_back();
    auto latest = MessagesFor(seat, turn);
    told.insert(told.end(), std::make_move_iterator(latest.begin()), std::make_move_iterator(latest.end()));
  }
}

void SkatHost::Tell(int seat, rules::CoreGameStep& step) {
  for (const auto& message : std::exchange(news[static_cast<std::size_t>(seat)], {}))
    step.Messages.push_back(skat::SkatGameServerMessageUtils::GetSerializedMessage(message));
}

void SkatHost::Remind(int seat, const Turn& turn, rules::CoreGameStep& step) const {
  step.Messages = {skat::SkatGameServerMessageUtils::GetSerializedMessage(MessagesFor(seat, turn).back())};
}

}  // namespace service
