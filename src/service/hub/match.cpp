#include "service/hub/match.h"

#include <algorithm>

#include "base/collections.h"
#include "base/log.h"
#include "rules/chat.h"

namespace service {
namespace {

using rules::CoreGamePlayerMessageType;
using rules::CoreGamePlayerStatus;

// How long the match waits for all players.
constexpr base::Duration StartWaitTime = std::chrono::seconds{20};
// How long it then waits for the first player: apps keep trying to connect for this long.
constexpr base::Duration EmptyTableTime = rules::CoreGameConstants::Client::ConnectTimeout;
constexpr float MissedMovesBeforeAgent = 3;
// A player who says that he is there this shortly before his turn ends has no time left to move.
constexpr base::Duration TimeToMove = std::chrono::seconds{5};
// Apps make their players wait longer between lines; a few may come at once, such as greetings.
constexpr base::Duration ChatPause = std::chrono::seconds{1};
constexpr base::Duration ChatAhead = 5 * ChatPause;

bool IsChatLine(std::string_view context, std::string_view key) {
  using Context = rules::MatchChatContext;
  using Lines = rules::ChatLines;
  return (context == Context::Text && base::Contains(Lines::Texts, key)) ||
         (context == Context::Emoji && base::Contains(Lines::Emojis, key));
}

template <class T>
T Argument(const std::vector<base::FreeValue>& arguments, std::size_t index) {
  if (index >= arguments.size()) throw base::Error("An argument is missing");
  return base::FromJsonValue<T>(arguments[index]);
}

}  // namespace

class Match::Connection final : public HubSession::Client {
 public:
  Connection(std::shared_ptr<Match> playedMatch, int playerSeat) : seat(playerSeat), match(std::move(playedMatch)) {
    Connection*& current = match->connections[static_cast<std::size_t>(seat)];
    if (current && current->session) current->session->Close("Connected again");
    current = this;
  }
  ~Connection() override {
    Connection*& current = match->connections[static_cast<std::size_t>(seat)];
    if (current == this) current = nullptr;
  }

  void OnConnected(HubSession& hubSession) override {
    session = &hubSession;
    session->Call(rules::ICoreGameClient::ReceiveMatch, match->Record());
  }

  void OnCall(std::string_view method, const std::vector<base::FreeValue>& arguments) override {
    using Server = rules::ICoreGameServer;
    if (match->connections[static_cast<std::size_t>(seat)] != this) return;
    if (method == Server::ReadyToStart) return match->OnReady(*this, Argument<int>(arguments, 0));
    // What the player has seen isn't kept: his app reports it when it connects again.
    if (method == Server::AcknowledgeStep) return;
    if (method == Server::ApplyPlayerMessage)
      return match->OnMessage(seat, Argument<rules::CoreGamePlayerMessage>(arguments, 0));
    if (method == Server::SendChatMessage)
      return match->Chat(seat, Argument<std::string>(arguments, 0), Argument<std::string>(arguments, 1));
    throw base::Error("There is no such method");
  }

  // Goes on with the steps after the last one that the player has.
  void Follow(int lastIndex) {
    next = static_cast<std::size_t>(lastIndex + 1);
    // Never inside the call that asked for them.
    replay = match->alarms.After({}, [this] {
      SendSteps(true);
      match->OnReplayed(seat);
    });
  }

  void SendSteps(bool areOld) {
    const auto& steps = match->steps[static_cast<std::size_t>(seat)];
    if (!session || !next) return;
    for (; *next < steps.size(); ++*next) {
      rules::CoreGameStep step = steps[*next];
      step.MoveInstant = step.MoveInstant || areOld;
      session->Call(rules::ICoreGameClient::ReceiveAgentStep, match->Record(), step);
    }
    replay.reset();
  }
  bool IsFollowing() const { return next && !replay; }

  template <class... Arguments>
  void Call(const char* method, const Arguments&... arguments) {
    if (session) session->Call(method, arguments...);
  }

  const int seat;

 private:
  // Connections may outlive the match.
  std::shared_ptr<Match> match;
  HubSession* session = nullptr;
  // None until the player is ready.
  std::optional<std::size_t> next;
  Alarm replay;
};

Match::Match(shared::Match matchRecord, std::optional<skat::PointPrice> price, const MatchHosts& hosts,
             const base::Clock& serviceClock, Alarms& serviceAlarms, OnEnd endListener, OnSeatLost seatListener)
    : record(std::move(matchRecord)),
      definition(record.GameDefinition.value()),
      priceOfPoints(price),
      clock(serviceClock),
      utcAtStart(clock.UtcNow() - clock.SinceStart()),
      alarms(serviceAlarms),
      steps(record.PlayerOrder.size()),
      connections(record.PlayerOrder.size()),
      chatDue(record.PlayerOrder.size()),
      excusedUntil(record.PlayerOrder.size()),
      onEnd(std::move(endListener)),
      onSeatLost(std::move(seatListener)) {
  const HostedGame& game = hosts.at(definition.Ruleset);
  const int seats = SeatCount();
  if (seats != definition.NumberOfPlayers || seats < game.MinSeats || seats > game.MaxSeats)
    throw base::Error("Nobody can play this with " + std::to_string(seats) + " players");
  host = game.Open(*this);
  // Apps get the record, and could compute the cards.
  record.GameDefinition->RandomSeed = 0;
  startWait = After(StartWaitTime, [this] { StartWithoutLatecomers(); });
}

template <class Work>
void Match::Play(Work work) {
  if (isAborted) return;
  // The work may end the match, and drop the last other reference to it.
  const auto self = shared_from_this();
  try {
    work();
  } catch (const std::exception&) {
    base::LogException(std::current_exception(), "Match " + record.Id);
    Abort();
  }
}

void Match::Abort() {
  isAborted = true;
  for (Connection* connection : connections)
    if (connection) connection->Call(rules::ICoreGameClient::AbortMatch, record.Id);
  if (!record.GameStatus.GameOver) onEnd(record);
}

Alarm Match::After(base::Duration delay, std::function<void()> work) {
  return alarms.After(delay, [this, work = std::move(work)] { Play(work); });
}

const shared::Match& Match::Record() {
  if (!record.GameStatus.GameOver)
    record.GameDurationMs =
        static_cast<int>(std::chrono::duration_cast<std::chrono::milliseconds>(Now() - record.Created).count());
  return record;
}

shared::Match Match::SummaryFor(const std::string& userId) {
  if (const auto ended = endedEarly.find(userId); ended != endedEarly.end()) return ended->second;
  shared::Match summary = Record();
  if (!summary.GameStatus.GameOver) summary.GameStatus.RoundScores = host->RoundScores();
  return summary;
}

float Match::PartPlayedBy(const std::string& userId) const {
  const auto ended = endedEarly.find(userId);
  if (ended == endedEarly.end()) return 1;
  const auto rounds = static_cast<float>(ended->second.GameStatus.RoundScores.size());
  return std::min(1.0F, rounds / static_cast<float>(std::max(1, definition.NumberOfRounds)));
}

CoreGamePlayerStatus Match::StatusOf(const std::string& userId) const {
  const auto found = record.GameStatus.PlayerStatus.find(userId);
  return found == record.GameStatus.PlayerStatus.end() ? CoreGamePlayerStatus::Unknown
                                                       : static_cast<CoreGamePlayerStatus>(found->second);
}

bool Match::IsPlayedByHuman(int seat) const {
  const auto status = StatusOf(record.PlayerOrder[static_cast<std::size_t>(seat)]);
  return status == CoreGamePlayerStatus::HumanActive || status == CoreGamePlayerStatus::HumanUnresponsive;
}

bool Match::HasCome(int seat) const {
  return connections[static_cast<std::size_t>(seat)] || readySeats.contains(seat);
}

void Match::SetStatus(const std::string& userId, CoreGamePlayerStatus status) {
  const int seat = record.GetPlayerIndex(userId);
  const bool wasHuman = IsPlayedByHuman(seat);
  record.GameStatus.PlayerStatus[userId] = static_cast<int>(status);
  if (wasHuman != IsPlayedByHuman(seat) && isStarted) host->OnPlayerChanged(seat);
}

void Match::Leave(const std::string& userId) {
  // After the result, he only stops watching.
  if (!IsPlaying(userId)) return;
  Play([&] {
    if (auto result = host->ResultAfterRound()) endedEarly.emplace(userId, EndedWith(std::move(*result)));
    SetStatus(userId, CoreGamePlayerStatus::HumanReplacedByAgent);
    readySeats.erase(record.GetPlayerIndex(userId));
    StartWhenComplete();
    TellWhoIsThere();
  });
}

// The next step would tell it too, but that may be long in coming.
void Match::TellWhoIsThere() {
  for (Connection* connection : connections)
    if (connection && IsPlayedByHuman(connection->seat))
      connection->Call(rules::ICoreGameClient::ReceiveMatch, Record());
}

std::unique_ptr<HubSession::Client> Match::Connect(const std::string& userId) {
  return std::make_unique<Connection>(shared_from_this(), record.GetPlayerIndex(userId));
}

void Match::OnReady(Connection& connection, int lastIndex) {
  const auto count = static_cast<int>(steps[static_cast<std::size_t>(connection.seat)].size());
  if (lastIndex < -1 || lastIndex >= count) throw base::Error("There was no such step");
  connection.Follow(lastIndex);
  if (IsPlayedByHuman(connection.seat)) readySeats.insert(connection.seat);
  // A player who sits down again need not be asked whether he is there. Some tables still show their last round after
  // the result.
  if (lastIndex < 0 && isStarted && IsPlayedByHuman(connection.seat))
    WakeUp(record.PlayerOrder[static_cast<std::size_t>(connection.seat)]);
  StartWhenComplete();
}

void Match::StartWhenComplete() {
  if (isStarted || readySeats.empty()) return;
  const bool isSomebodyMissing = std::any_of(record.HumanIds.begin(), record.HumanIds.end(), [this](const auto& id) {
    const int seat = record.GetPlayerIndex(id);
    return IsPlayedByHuman(seat) && !readySeats.contains(seat);
  });
  if (isSomebodyMissing && !hasWaitedEnough) return;
  isStarted = true;
  // Drops players who disconnected while the others came.
  std::erase_if(readySeats, [this](int seat) { return !connections[static_cast<std::size_t>(seat)]; });
  startWait = After({}, [this] { host->Start(); });
}

void Match::StartWithoutLatecomers() {
  hasWaitedEnough = true;
  if (!readySeats.empty()) return StartWhenComplete();
  // No match starts before at least one player has come.
  startWait = After(EmptyTableTime, [this] { Abort(); });
}

void Match::OnReplayed(int seat) {
  if (IsRunning() && IsPlayedByHuman(seat) && !steps[static_cast<std::size_t>(seat)].empty())
    Play([&] { host->OnReconnected(seat); });
}

void Match::OnMessage(int seat, const rules::CoreGamePlayerMessage& message) {
  const std::string& userId = record.PlayerOrder[static_cast<std::size_t>(seat)];
  if (!IsPlayedByHuman(seat)) throw base::Error("An agent plays for this seat");
  switch (message.MessageType) {
    case CoreGamePlayerMessageType::IndicateLeft:
      return Leave(userId);
    case CoreGamePlayerMessageType::IndicateActivity:
      excusedUntil[static_cast<std::size_t>(seat)] = clock.SinceStart() + TimeToMove;
      return WakeUp(userId);
    case CoreGamePlayerMessageType::PlayerAction:
      if (!IsRunning()) throw base::Error("There is no move to make");
      WakeUp(userId);
      return Play([&] { host->OnMove(seat, message.PreviousStepIndex, message.Actions.value_or(rules::ByteLists{})); });
    default:
      throw base::Error("Players don't send this");
  }
}

void Match::WakeUp(const std::string& userId) {
  const bool wasAsleep = StatusOf(userId) == CoreGamePlayerStatus::HumanUnresponsive;
  record.GameStatus.PlayerUnresponsiveCount.erase(userId);
  SetStatus(userId, CoreGamePlayerStatus::HumanActive);
  if (wasAsleep) TellWhoIsThere();
}

void Match::Chat(int seat, const std::string& context, const std::string& key) {
  if (!IsChatLine(context, key)) throw base::Error("There is no such line");
  if (!MayChat(seat)) return;
  const rules::CoreGameChatMessage line{record.PlayerOrder[static_cast<std::size_t>(seat)], context, key, Now()};
  for (Connection* connection : connections)
    if (connection && connection->seat != seat) connection->Call(rules::ICoreGameClient::ReceiveChatMessage, line);
}

bool Match::MayChat(int seat) {
  base::Duration& due = chatDue[static_cast<std::size_t>(seat)];
  if (due > clock.SinceStart() + ChatAhead) return false;
  due = std::max(due, clock.SinceStart()) + ChatPause;
  return true;
}

void Match::Publish(std::vector<rules::CoreGameStep> copies) {
  if (copies.size() != steps.size()) throw base::Error("A step needs one copy a seat");
  for (std::size_t seat = 0; seat < copies.size(); ++seat) PublishTo(static_cast<int>(seat), std::move(copies[seat]));
}

void Match::PublishTo(int seat, rules::CoreGameStep step) {
  auto& told = steps[static_cast<std::size_t>(seat)];
  step.Index = static_cast<int>(told.size());
  step.TargetPlayerIndex = seat;
  step.TimeStamp = Now();
  told.push_back(std::move(step));
  Connection* connection = connections[static_cast<std::size_t>(seat)];
  if (connection && connection->IsFollowing()) connection->SendSteps(false);
}

void Match::CountMove(int seat, bool isByHuman) {
  const std::string& userId = record.PlayerOrder[static_cast<std::size_t>(seat)];
  shared::CoreGameStatus& status = record.GameStatus;
  ++status.MovesTotal[userId];
  if (isByHuman) return;
  if (StatusOf(userId) == CoreGamePlayerStatus::HumanUnresponsive) ++status.AgentMovesUnresponsiveTotal[userId];
  if (StatusOf(userId) == CoreGamePlayerStatus::HumanActive) ++status.AgentMovesActiveTotal[userId];
}

void Match::MissMove(int seat) {
  // A copy, since the record can be replaced when his agent takes over.
  const std::string userId = record.PlayerOrder[static_cast<std::size_t>(seat)];
  const bool isExcused = clock.SinceStart() < excusedUntil[static_cast<std::size_t>(seat)];
  if (isExcused || !IsPlayedByHuman(seat)) return;
  const int missed = ++record.GameStatus.PlayerUnresponsiveCount[userId];
  const bool isGone = static_cast<float>(missed) >= MissedMovesBeforeAgent * definition.UnresponsiveMovesFactor;
  SetStatus(userId, isGone ? CoreGamePlayerStatus::HumanReplacedByAgent : CoreGamePlayerStatus::HumanUnresponsive);
  if (isGone) onSeatLost(record, userId);
}

shared::Match Match::EndedWith(MatchResult result) {
  shared::Match ended = Record();
  ended.GameStatus.Scores = std::move(result.Scores);
  ended.GameStatus.Places = std::move(result.Places);
  ended.GameStatus.RoundScores = std::move(result.RoundScores);
  ended.GameStatus.RoundDetails = std::move(result.RoundDetails);
  ended.GameStatus.GameOver = true;
  return ended;
}

void Match::Finish(MatchResult result) {
  record = EndedWith(std::move(result));
  onEnd(record);
}

}  // namespace service
