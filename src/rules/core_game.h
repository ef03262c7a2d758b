#pragma once

#include <array>
#include <boost/describe.hpp>
#include <chrono>
#include <optional>
#include <string>
#include <tuple>
#include <vector>

#include "base/json.h"
#include "base/time.h"
#include "rules/random.h"
#include "rules/simulation.h"

// The messages of a match over the hub: the service sends numbered steps, players answer with messages.
namespace rules {

using ByteLists = std::vector<std::vector<std::uint8_t>>;

// One step of a match, as sent to one seat. Players are seat numbers or the special values of SimPlayer.
struct CoreGameStep {
  // Counts from 0 without gaps.
  int Index = 0;
  // The service doesn't tell it: whoever knows it can work out the next cards.
  rules::RandomState RandomState;
  // Whose actions this step applied.
  int PlayerIndex = SimPlayer::Invalid.Value;
  // The seat that this copy is for.
  int TargetPlayerIndex = SimPlayer::Invalid.Value;
  ByteLists Messages;
  std::optional<std::string> Data;
  int NextPlayerIndex = SimPlayer::Invalid.Value;
  std::vector<int> NextSimultaneousPlayerIndices;
  ByteLists NextLegalActions;
  // Compressed patches for the client's model, and the MD5 digests of the texts that they apply to: one per message, or
  // a single one for several seats that act at once.
  ByteLists ClientDataModelPatches;
  ByteLists ClientDataModelHashes;
  std::vector<std::string> LastClientDataModels;
  // One per patch: when its action was applied, when the next turn ends, and until when the client still sends moves.
  std::vector<base::TimePoint> LastAppliedTimeStamps;
  std::vector<base::TimePoint> TimeoutTimeStamps;
  std::vector<base::TimePoint> NextTimeStamps;
  // False: an agent acted for the seat.
  bool WasRequestedByHuman = false;
  bool ResetPlayerStatus = false;
  int AgentPlayMs = 0;
  int TimeoutMs = 0;
  base::TimePoint TimeStamp = base::NoTime;
  // To be shown without animations.
  bool MoveInstant = false;
  std::optional<std::string> SourceServerInstanceId;
};
BOOST_DESCRIBE_STRUCT(CoreGameStep, (),
                      (Index, RandomState, PlayerIndex, TargetPlayerIndex, Messages, Data, NextPlayerIndex,
                       NextSimultaneousPlayerIndices, NextLegalActions, ClientDataModelPatches, ClientDataModelHashes,
                       LastClientDataModels, LastAppliedTimeStamps, TimeoutTimeStamps, NextTimeStamps,
                       WasRequestedByHuman, ResetPlayerStatus, AgentPlayMs, TimeoutMs, TimeStamp, MoveInstant,
                       SourceServerInstanceId))

enum class CoreGamePlayerMessageType {
  Unknown = -1,
  PlayerAction = 0,
  IndicateActivity = 1,
  IndicateLeft = 2,
  // These two never come from players.
  PlayerActionAuto = 3,
  PlayerActionCheat = 4
};
BOOST_DESCRIBE_ENUM(CoreGamePlayerMessageType, Unknown, PlayerAction, IndicateActivity, IndicateLeft, PlayerActionAuto,
                    PlayerActionCheat)

struct CoreGamePlayerMessage {
  CoreGamePlayerMessageType MessageType = CoreGamePlayerMessageType::PlayerAction;
  // The last step that the player had seen when he decided.
  int PreviousStepIndex = 0;
  std::optional<std::string> SourceMatchId;
  std::optional<std::string> SourcePlayerId;
  std::optional<ByteLists> Actions;
  std::optional<std::string> Data;
  bool WasRequestedByHuman = false;
  bool ResetPlayerStatus = false;
};
BOOST_DESCRIBE_STRUCT(CoreGamePlayerMessage, (),
                      (MessageType, PreviousStepIndex, SourceMatchId, SourcePlayerId, Actions, Data,
                       WasRequestedByHuman, ResetPlayerStatus))
constexpr auto FactsOf(const CoreGamePlayerMessage*) {
  return std::tuple{base::SentByName<&CoreGamePlayerMessage::MessageType>{}};
}

enum class CoreGamePlayerStatus {
  Unknown = -1,
  AgentFromBeginning = 0,
  HumanReplacedByAgent = 1,
  HumanUnresponsive = 2,
  HumanActive = 3,
  AgentPerformanceTest = 4
};
BOOST_DESCRIBE_ENUM(CoreGamePlayerStatus, Unknown, AgentFromBeginning, HumanReplacedByAgent, HumanUnresponsive,
                    HumanActive, AgentPerformanceTest)

struct CoreGameChatMessage {
  std::string PlayerId;
  std::string Context;
  // The chosen phrase.
  std::string Key;
  base::TimePoint TimeStamp = base::NoTime;
};
BOOST_DESCRIBE_STRUCT(CoreGameChatMessage, (), (PlayerId, Context, Key, TimeStamp))

// What the results of a round have in common in all games; one score per seat.
struct ICoreGameScoreInfo {
  std::vector<int> RoundScores;
  std::vector<int> FinalScores;
  int RoundWinnerPlayerIndex = -1;
};
BOOST_DESCRIBE_STRUCT(ICoreGameScoreInfo, (), (RoundScores, FinalScores, RoundWinnerPlayerIndex))
constexpr auto FactsOf(const ICoreGameScoreInfo*) {
  return std::tuple{base::DeclaredDefault<&ICoreGameScoreInfo::RoundWinnerPlayerIndex, int>{-1}};
}

struct CoreGameScoreInfo : ICoreGameScoreInfo {
  CoreGameScoreInfo() = default;
  CoreGameScoreInfo(int roundIndex, int playerCount) : RoundIndex(roundIndex) {
    RoundScores.resize(static_cast<std::size_t>(playerCount));
    FinalScores.resize(static_cast<std::size_t>(playerCount));
  }

  void SetRoundScore(int playerIndex, int score) { RoundScores.at(static_cast<std::size_t>(playerIndex)) = score; }
  int GetRoundScore(int playerIndex) const { return RoundScores.at(static_cast<std::size_t>(playerIndex)); }
  void SetTotalScore(int playerIndex, int score) { FinalScores.at(static_cast<std::size_t>(playerIndex)) = score; }
  int GetTotalScore(int playerIndex) const { return FinalScores.at(static_cast<std::size_t>(playerIndex)); }

  int RoundIndex = 0;
};
BOOST_DESCRIBE_STRUCT(CoreGameScoreInfo, (ICoreGameScoreInfo), (RoundIndex))

// The methods of the hub, by direction.
struct ICoreGameClient {
  static constexpr const char* AbortMatch = "AbortMatch";
  static constexpr const char* ReceiveMatch = "ReceiveMatch";
  static constexpr const char* ReceiveAgentStep = "ReceiveAgentStep";
  static constexpr const char* ReceiveChatMessage = "ReceiveChatMessage";
};
struct ICoreGameServer {
  static constexpr const char* ReadyToStart = "ReadyToStart";
  static constexpr const char* AcknowledgeStep = "AcknowledgeStep";
  static constexpr const char* ApplyPlayerMessage = "ApplyPlayerMessage";
  static constexpr const char* SendChatMessage = "SendChatMessage";
};

struct CoreGameConstants {
  static constexpr const char* HubUrl = "match";
  // How long an answer still counts after the player has seen his time run out.
  static constexpr std::chrono::seconds ExtraTime{1};

  // For messages over the hub, and for stored matches that people read.
  static constexpr base::JsonProfile JsonSerializerSettings{};
  static constexpr base::JsonProfile JsonSerializerSettingsForHistory{.enumerationsByName = true};

  struct Server {
    static constexpr std::chrono::seconds HandshakeTimeout{30};
    static constexpr std::chrono::seconds KeepAliveInterval{5};
    static constexpr std::chrono::seconds ClientTimeoutInterval{120};
  };
  struct Client {
    static constexpr bool SkipNegotiation = true;
    static constexpr std::chrono::seconds PingInterval = Server::KeepAliveInterval;
    static constexpr std::chrono::seconds PingTimeoutInterval = 2 * Server::KeepAliveInterval;
    static constexpr int MaxRedirects = 100;
    static constexpr std::chrono::seconds ConnectTimeout = Server::ClientTimeoutInterval;
    // The pause before each attempt; `nullopt` means giving up.
    static constexpr std::array<std::optional<std::chrono::seconds>, 12> ReconnectPolicy{
        std::chrono::seconds{0},  std::chrono::seconds{2},  std::chrono::seconds{4},  std::chrono::seconds{6},
        std::chrono::seconds{8},  std::chrono::seconds{10}, std::chrono::seconds{15}, std::chrono::seconds{20},
        std::chrono::seconds{30}, std::chrono::seconds{40}, std::chrono::seconds{60}, std::nullopt};
  };
};

}  // namespace rules
