#include "service/hub/maumau_host.h"

#include <algorithm>

#include "rules/maumau/automatic_player.h"
#include "rules/maumau/helper.h"
#include "rules/maumau/seat_view.h"
#include "rules/messages.h"
#include "rules/places.h"
#include "shared/design/player_statistics.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using maumau::SimMauMauPhase;
using rules::SimAction;

constexpr int RoundsUnlessAsked = 3;
constexpr int MaxRounds = 50;

int RoundsOf(const shared::CoreGameDefinition& definition) {
  return definition.NumberOfRounds <= 0 ? RoundsUnlessAsked : std::min(definition.NumberOfRounds, MaxRounds);
}

}  // namespace

MauMauHost::MauMauHost(MatchTable& matchTable)
    : TurnHost(matchTable),
      random(SeedFor(table.Definition())),
      game(RoundsOf(table.Definition()), table.SeatCount(), table.Definition().Ruleset,
           maumau::MauMauFakeCardSetFactory(table.Definition().FakeGameSet),
           table.Definition().FtueType != shared::FtueType::None),
      state(game, random.Next()),
      seats(static_cast<std::size_t>(table.SeatCount())) {}

void MauMauHost::PlayByItself() {
  maumau::PlayStep(state, random);
}

SimAction MauMauHost::ChooseFor(int) {
  if (state.IsSimultaneousNode()) return maumau::SimMauMauHelper::ActionOf(maumau::SimMauMauTransitionAction::Continue);
  const bool isEasy = table.Definition().NonHumanAiType == shared::AiType::Easy;
  return isEasy ? maumau::ChooseAction(state, random) : maumau::ChooseWithPlan(state, random);
}

// A late player doesn't also forget to announce his last card.
SimAction MauMauHost::ChooseForLate(int seat) {
  return state.IsSimultaneousNode() ? ChooseFor(seat) : maumau::ChooseAction(state, random);
}

// In his first match a player reads the rules first, and only machines wait for him.
base::Duration MauMauHost::TurnTime() const {
  const bool readsRules = state.CurrentPhase() == SimMauMauPhase::GameReady && state.IsFtue();
  return readsRules ? 5min : 15s;
}

// The last card can be announced again and again, which would keep the others waiting for ever.
bool MauMauHost::MayDo(int seat, SimAction action) const {
  const bool isRepeated = maumau::SimMauMauHelper::IsAnnounceLastCardAction(action.Value) &&
                          state.GetCurrentRound().HasPlayerAnnouncedLastCard(seat);
  return !isRepeated && TurnHost::MayDo(seat, action);
}

// The announcement and the card that follows it are one move.
bool MauMauHost::IsUnfinished() const {
  return maumau::SimMauMauHelper::IsAnnounceLastCardAction(state.History().back().Actions.front().Value);
}

MatchResult MauMauHost::Result() const {
  auto scores = state.GameScores();
  MatchResult result{std::move(scores.TotalGameScores), std::move(scores.Places), std::move(scores.TotalRoundScores)};
  for (int index = 0; index <= state.CurrentRoundIndex() && state.GetRound(index).ScoreComplete; ++index) {
    const auto places = rules::PlacesWithoutGaps(state.RoundScores(index));
    auto& details = result.RoundDetails.emplace_back();
    for (std::size_t seat = 0; seat < places.size(); ++seat)
      if (places[seat] == 0) details[std::to_string(seat)] = {shared::BasePlayerStatistics::RoundsWon};
  }
  return result;
}

base::Duration MauMauHost::ViewingTime() const {
  switch (state.CurrentPhase()) {
    // The cards are still being shuffled.
    case SimMauMauPhase::Deal:
      return 1s;
    case SimMauMauPhase::DealOver:
      return 4s;
    case SimMauMauPhase::SuitNominated:
    case SimMauMauPhase::SkipNextPlayer:
    case SimMauMauPhase::ReverseDirection:
    case SimMauMauPhase::Draw2Cards:
    case SimMauMauPhase::ReshuffleOver:
      return 2s;
    case SimMauMauPhase::DrawCards:
      return 1500ms;
    default:
      return 0s;
  }
}

bool MauMauHost::IsPause() const {
  return state.CurrentPhase() == SimMauMauPhase::GameReady || state.CurrentPhase() == SimMauMauPhase::RoundOver;
}

void MauMauHost::Note(const Turn& turn) {
  const auto& actions = state.History().back().Actions;
  for (int seat = 0; seat < table.SeatCount(); ++seat) {
    auto& messages = seats[static_cast<std::size_t>(seat)].news.Messages;
    if (actions.size() > 1) {
      for (const SimAction action : actions) messages.push_back(rules::EncodeAction(action));
    } else {
      messages.push_back(rules::EncodeAction(maumau::LatestActionSeenBy(state, seat)));
    }
    NoteModel(seat, turn);
  }
}

void MauMauHost::NoteModel(int seat, const Turn& turn) {
  auto& [text, news] = seats[static_cast<std::size_t>(seat)];
  auto change = text.Write(maumau::ViewOfSeat(state, seat, table.PlayerOrder(), turn.LengthMs));
  news.ClientDataModelPatches.push_back(std::move(change.Patch));
  news.ClientDataModelHashes.push_back(std::move(change.Hash));
  news.LastAppliedTimeStamps.push_back(turn.Start);
  news.TimeoutTimeStamps.push_back(turn.End);
  news.NextTimeStamps.push_back(turn.LastSend);
}

void MauMauHost::Tell(int seat, rules::CoreGameStep& step) {
  rules::CoreGameStep news = std::exchange(seats[static_cast<std::size_t>(seat)].news, {});
  step.Messages = std::move(news.Messages);
  step.ClientDataModelPatches = std::move(news.ClientDataModelPatches);
  step.ClientDataModelHashes = std::move(news.ClientDataModelHashes);
  step.LastAppliedTimeStamps = std::move(news.LastAppliedTimeStamps);
  step.TimeoutTimeStamps = std::move(news.TimeoutTimeStamps);
  step.NextTimeStamps = std::move(news.NextTimeStamps);
}

void MauMauHost::Remind(int seat, const Turn& turn, rules::CoreGameStep& step) {
  NoteModel(seat, turn);
  Tell(seat, step);
  // Only simultaneous steps can change the model without a move.
  step.PlayerIndex = rules::SimPlayer::Simultaneous.Value;
}

}  // namespace service
