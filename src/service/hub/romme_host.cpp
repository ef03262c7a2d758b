#include "service/hub/romme_host.h"

#include <algorithm>

#include "base/collections.h"
#include "base/error.h"
#include "rules/romme/automatic_player.h"
#include "service/hub/turn_host.h"
#include "shared/design/player_statistics.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using romme::ClientMessageKey;
using romme::DrawCardType;
using romme::Move;
using romme::RommeGameServerMessageKey;

constexpr int MaxRounds = 50;
constexpr int MaxRefusals = 20;

constexpr base::Duration DealTime = 5s;
constexpr base::Duration TurnTime = 30s;
// A player who learns the game reads a lot.
constexpr base::Duration LessonTime = 10min;
// For the last move to arrive from the app.
constexpr base::Duration SendTime = 500ms;
constexpr base::Duration ThinkingTime = 1s;
constexpr base::Duration TimeBetweenMoves = 800ms;
constexpr base::Duration TimeBetweenTurns = 400ms;
constexpr base::Duration TimeBeforeResult = 1s;
constexpr base::Duration ResultTime = 30s;

int RoundsOf(const shared::CoreGameDefinition& definition) {
  return std::clamp(definition.NumberOfRounds, 1, MaxRounds);
}

// Empty if it isn't one readable message.
rules::ClientMessage Read(const rules::ByteLists& encoded) {
  if (encoded.size() != 1) return {};
  try {
    return rules::DecodeMessage<rules::ClientMessage>(encoded.front(), romme::RommeJson());
  } catch (const base::Error&) {
    return {};
  }
}

std::string HashOf(const rules::ClientMessage& message) {
  const auto* value = dynamic_cast<const rules::IHashCodeClientMessageValue*>(message.Value.get());
  return value ? value->PilesHashCode : "";
}

// The key that sends the app back to the draw, or to the moves after it.
std::string KeyToGoOnWith(const std::string& refused, bool hasDrawn) {
  if (!hasDrawn) return ClientMessageKey::DrawCard;
  const auto keys = {ClientMessageKey::CreateMeld, ClientMessageKey::ExtendMeld, ClientMessageKey::RevokeBoard};
  return base::Contains(keys, refused) ? refused : ClientMessageKey::DiscardCard;
}

}  // namespace

RommeHost::RommeHost(MatchTable& matchTable)
    : table(matchTable),
      options(romme::RoundOptions::Of(table.Definition().Ruleset)),
      random(SeedFor(table.Definition())),
      sheet(table.Definition().Ruleset, RoundsOf(table.Definition()), table.SeatCount()),
      stepCounts(static_cast<std::size_t>(table.SeatCount())),
      turnSteps(stepCounts),
      tableSteps(stepCounts),
      refusals(stepCounts),
      isLesson(table.Definition().FtueType == shared::FtueType::InteractiveTutorial && table.SeatCount() == 3) {
  const std::string& cards = table.Definition().FakeGameSet;
  if (isLesson || cards.starts_with("Set_1_P0")) pupil = 0;
  if (cards.starts_with("Set_1_P1")) pupil = 1;
  areHandsOpen = pupil && cards.ends_with("_Revealed");
}

// ---- The course of the match ----

void RommeHost::Start() {
  Tell([this](int seat) -> rules::GameServerMessage {
    auto value = std::make_shared<romme::GameSetupMessageValue>();
    value->NumberOfRounds = static_cast<int>(sheet.Results().size());
    value->NumberOfPlayers = table.SeatCount();
    value->LocalPlayerIndex = seat;
    value->RuleSet = table.Definition().Ruleset;
    value->IsInteractiveTutorial = isLesson;
    return {RommeGameServerMessageKey::GameSetup, value};
  });
  Deal();
}

void RommeHost::Deal() {
  const int seats = table.SeatCount();
  romme::Table deal = pupil ? romme::DealLesson(seats, *pupil, random) : romme::DealCards(seats, random);
  script.clear();
  for (int seat = 0; isLesson && seat < seats; ++seat) script.push_back(romme::MovesInLesson(deal, seat));
  round.emplace(std::move(deal), sheet.RoundCount() % seats, options);
  phase = Phase::Dealing;
  Tell([this](int seat) -> rules::GameServerMessage {
    return {RommeGameServerMessageKey::RoundSetup, ViewOf(seat).Deal(sheet.RoundCount())};
  });
  next = table.After(DealTime, [this] { StartTurn(); });
}

void RommeHost::ShuffleDiscardPile() {
  round->Shuffle(random);
  auto value = std::make_shared<romme::DrawPileReshuffledMessageValue>();
  for (const romme::RommeCardVo& card : round->Piles().DrawPile)
    value->ReshuffledCardActions.push_back(
        {romme::RommeCardVo{card.Id, romme::RommeRank::Undefined, romme::RommeSuit::Undefined},
         romme::RommePileVo{romme::RommePileType::Draw, 0}, -1, -1});
  Tell([&](int) { return rules::GameServerMessage{RommeGameServerMessageKey::DrawPileReshuffled, value}; });
}

void RommeHost::StartTurn() {
  if (round->MustShuffle()) ShuffleDiscardPile();
  const int seat = round->ActiveSeat();
  hasActed = isTakenOver = false;
  lessonTurns += IsTaught(seat);
  refusals.assign(refusals.size(), 0);
  turnSteps = stepCounts;
  phase = Phase::Turn;
  next.reset();
  StartTime();
  OnPlayerChanged(seat);
}

void RommeHost::StartTime() {
  const base::Duration patience = IsTaught(round->ActiveSeat()) ? LessonTime : TurnTime;
  const auto length = base::FromSeconds(base::ToSeconds(patience) * table.Definition().MoveTimeoutFactor);
  turnStart = table.Now();
  turnEnd = turnStart + length;
  Tell([this](int seat) { return TurnStart(seat); });
  late = table.After(length + SendTime, [this] { TakeOver(); });
}

// The machine has slept: the player gets his turn again, and goes on where he was.
void RommeHost::RepeatTurn() {
  StartTime();
  Refuse(round->ActiveSeat(), "");
}

// An agent begins the turn, or goes on where the player stopped.
void RommeHost::OnPlayerChanged(int seat) {
  if (phase == Phase::RoundOver) return GoOnWhenConfirmed();
  if (!MayMove(seat) || table.IsPlayedByHuman(seat)) return;
  next = table.After(round->HasDrawn() ? TimeBetweenMoves : ThinkingTime, [this] { PlayOn(); });
}

void RommeHost::TakeOver() {
  if (table.Now() > turnEnd + SendTime + SleepTime) return RepeatTurn();
  const int seat = round->ActiveSeat();
  if (IsTaught(seat)) isLesson = false;
  isTakenOver = true;
  if (!hasActed) table.MissMove(seat);
  PlayOn();
}

void RommeHost::PlayOn() {
  const int seat = round->ActiveSeat();
  // The player's last move may be lost, while his app still shows it.
  const TableFor tableFor = isTakenOver ? TableFor::Mover : TableFor::Nobody;
  if (const auto scripted = NextOfScript()) {
    if (round->Apply(*scripted)) return TellMove(*scripted, seat, false, tableFor);
    isLesson = false;
  }
  // The service plays no better for a late player than for an agent: nobody should gain by staying away.
  const bool isEasy = table.Definition().NonHumanAiType == shared::AiType::Easy;
  const auto skill = isEasy ? romme::Skill::Easy : romme::Skill::Good;
  const Move move = romme::ChooseMove(*round, skill);
  if (round->Apply(move)) return TellMove(move, seat, false, tableFor);
  // A joker that can't be laid down goes back where it came from, and with it all that was laid in this turn.
  round->Apply({.kind = Move::Kind::TakeBack});
  const Move discard = romme::ChooseDiscard(*round, skill);
  if (!round->Apply(discard)) throw base::Error("A turn of Romme that can't end");
  TellMove(discard, seat, false, TableFor::All);
}

std::optional<Move> RommeHost::NextOfScript() {
  const int seat = round->ActiveSeat();
  if (!isLesson || IsTaught(seat)) return std::nullopt;
  auto& moves = script[static_cast<std::size_t>(seat)];
  if (moves.empty()) return std::nullopt;
  const Move move = moves.front();
  moves.erase(moves.begin());
  return move;
}

// The lesson explains one pile after the other.
std::vector<DrawCardType> RommeHost::OpenPiles() const {
  if (IsTaught(round->ActiveSeat()) && lessonTurns == 1) return {DrawCardType::DrawFromDrawPile};
  if (IsTaught(round->ActiveSeat()) && lessonTurns == 2) return {DrawCardType::DrawFromDiscardPile};
  return {DrawCardType::DrawFromDrawPile, DrawCardType::DrawFromDiscardPile};
}

bool RommeHost::IsOffered(const Move& move) const {
  const auto piles = OpenPiles();
  return move.kind != Move::Kind::Draw || base::Contains(piles, move.source);
}

void RommeHost::OnMove(int seat, int previousStepIndex, const rules::ByteLists& encoded) {
  // No answer is needed: the first step comes anyway.
  if (!round) return;
  const rules::ClientMessage message = Read(encoded);
  if (message.Key == ClientMessageKey::ConfirmRoundResult) {
    confirmed.insert(seat);
    if (phase == Phase::RoundOver) GoOnWhenConfirmed();
    return;
  }
  if (!MayMove(seat) || previousStepIndex < turnSteps[static_cast<std::size_t>(seat)]) return Refuse(seat, message.Key);
  hasActed = true;
  const auto move = romme::ReadMove(message);
  if (!move || !IsOffered(*move)) return Refuse(seat, message.Key);
  const bool isTakeBack = move->kind == Move::Kind::TakeBack;
  // Limited, since what is taken back can be laid down again for ever.
  if (isTakeBack && !CountAgainstLimit(seat)) return;
  // An earlier table that is still on its way to him lacks this move, so he gets a new one.
  const bool hasLatestTable = previousStepIndex >= tableSteps[static_cast<std::size_t>(seat)];
  const bool seesTable = isTakeBack || (hasLatestTable && romme::FitsTable(*round, HashOf(message), *move));
  if (!round->Apply(*move)) return Refuse(seat, message.Key);
  TellMove(*move, seat, true, seesTable ? TableFor::Nobody : TableFor::Mover);
}

void RommeHost::EndRound() {
  sheet.Enter(*round);
  confirmed.clear();
  phase = Phase::RoundOver;
  auto value = std::make_shared<romme::RoundResultMessageValue>();
  value->CurrentRoundIndex = sheet.RoundCount() - 1;
  value->IsGameOver = sheet.IsFull();
  value->TimeStampTimeOut = table.Now() + ResultTime;
  value->RoundResults = sheet.Results();
  Tell([&](int) { return rules::GameServerMessage{RommeGameServerMessageKey::RoundResult, value}; });
  if (!sheet.IsFull()) {
    next = table.After(ResultTime, [this] { Deal(); });
    return GoOnWhenConfirmed();
  }
  table.Finish(Result());
}

MatchResult RommeHost::Result() const {
  MatchResult result;
  for (int index = 0; index < sheet.RoundCount(); ++index) {
    const romme::RommeRoundResult& round = sheet.Results()[static_cast<std::size_t>(index)];
    result.Scores = round.FinalScores;
    result.Places = round.FinalPlacement;
    result.RoundScores.push_back({round.RoundScores});
    std::vector<std::string> counters{shared::BasePlayerStatistics::RoundsWon};
    if (round.IsHandRummy) counters.emplace_back(romme::RommePlayerStatistics::HandRummyPlayed);
    result.RoundDetails.push_back({{std::to_string(round.RoundWinnerPlayerIndex), counters}});
  }
  return result;
}

void RommeHost::GoOnWhenConfirmed() {
  if (sheet.IsFull()) return;
  for (int seat = 0; seat < table.SeatCount(); ++seat)
    if (table.IsPlayedByHuman(seat) && !confirmed.contains(seat)) return;
  next = table.After({}, [this] { Deal(); });
}

// ---- What is said ----

rules::CoreGameStep RommeHost::NewStep() const {
  rules::CoreGameStep step;
  step.NextPlayerIndex = phase == Phase::Turn ? round->ActiveSeat() : rules::SimPlayer::Transition.Value;
  return step;
}

void RommeHost::Tell(const Words& words, int mover, bool isByHuman) {
  std::vector<rules::CoreGameStep> copies;
  for (int seat = 0; seat < table.SeatCount(); ++seat) {
    rules::CoreGameStep& step = copies.emplace_back(NewStep());
    step.PlayerIndex = mover;
    step.WasRequestedByHuman = isByHuman;
    step.Messages = {rules::EncodeMessage(words(seat), romme::RommeJson())};
    ++stepCounts[static_cast<std::size_t>(seat)];
  }
  table.Publish(std::move(copies));
}

void RommeHost::TellSeat(int seat, rules::CoreGameStep step) {
  ++stepCounts[static_cast<std::size_t>(seat)];
  table.PublishTo(seat, std::move(step));
}

void RommeHost::TellMove(const Move& move, int mover, bool isByHuman, TableFor tableFor) {
  table.CountMove(mover, isByHuman);
  const bool isTurnOver = move.kind == Move::Kind::Discard;
  if (isTurnOver) phase = Phase::TurnOver;
  const auto words = [&](int seat) {
    const romme::SeatView view = ViewOf(seat);
    auto message = view.LatestMove(move, mover, !isByHuman);
    if (tableFor == TableFor::All || (tableFor == TableFor::Mover && seat == mover))
      static_cast<romme::SnapshotGameServerMessageValue&>(*message.Value).PileSnapshots = view.Piles();
    return message;
  };
  Tell(words, mover, isByHuman);
  if (!isTurnOver) {
    if (!isByHuman) next = table.After(TimeBetweenMoves, [this] { PlayOn(); });
    return;
  }
  late.reset();
  if (round->IsOver()) {
    next = table.After(TimeBeforeResult, [this] { EndRound(); });
  } else {
    next = table.After(TimeBetweenTurns, [this] { StartTurn(); });
  }
}

rules::GameServerMessage RommeHost::TurnStart(int seat) const {
  auto value = std::make_shared<romme::TurnStartedMessageValue>();
  value->ActivePlayerIndex = round->ActiveSeat();
  value->TimeStampNow = turnStart;
  value->TimeStampTimeOut = turnEnd;
  value->DrawCardActions = ViewOf(seat).Draws(OpenPiles());
  return {RommeGameServerMessageKey::TurnStarted, value};
}

bool RommeHost::CountAgainstLimit(int seat) {
  return ++refusals[static_cast<std::size_t>(seat)] <= MaxRefusals;
}

void RommeHost::Refuse(int seat, const std::string& key) {
  if (!CountAgainstLimit(seat)) return;
  const romme::SeatView view = ViewOf(seat);
  auto value = std::make_shared<romme::InvalidRequestMessageValue>();
  value->ActivePlayerIndex = phase == Phase::Turn ? round->ActiveSeat() : -1;
  value->PileSnapshots = view.Piles();
  value->IsMeldExtensionAllowed = round->IsExtensionAllowed();
  if (MayMove(seat)) {
    value->InvalidMessageKey = KeyToGoOnWith(key, round->HasDrawn());
    value->DrawCardActions = view.Draws(OpenPiles());
    value->AllowedMoveCardActions = view.Moves();
    value->ReplacedJokerIds = view.JokersToLay();
    value->HadBoardInteractionThisTurn = round->HasSomethingToTakeBack();
  }
  rules::CoreGameStep step = NewStep();
  step.Messages = {rules::EncodeMessage(rules::GameServerMessage{RommeGameServerMessageKey::InvalidRequest, value},
                                        romme::RommeJson())};
  tableSteps[static_cast<std::size_t>(seat)] = stepCounts[static_cast<std::size_t>(seat)];
  TellSeat(seat, std::move(step));
}

// His last move may be lost.
void RommeHost::OnReconnected(int seat) {
  if (round && MayMove(seat)) Refuse(seat, "");
}

}  // namespace service
