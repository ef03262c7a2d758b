#pragma once

#include <map>
#include <optional>

#include "base/time.h"
#include "shared/design/item.h"
#include "shared/wire/backend_response.h"

namespace shared {

// The table that a player wants to play at, and the options of the match.
struct TicketData {
  std::string TableGroupId;
  std::string TableId;
  // By the keys of TicketDataConstants.
  std::map<std::string, std::string> Data;

  std::string ToText() const;
  bool operator==(const TicketData&) const = default;
};
BOOST_DESCRIBE_STRUCT(TicketData, (), (TableGroupId, TableId, Data))

struct TicketDataConstants {
  static constexpr const char* RulesetKey = "Ruleset";
  static constexpr const char* AccountingModeKey = "AccountingMode";
  static constexpr const char* NumberOfRoundsKey = "NumberOfRounds";
  static constexpr const char* NumberOfPlayersKey = "NumberOfPlayers";
  static constexpr const char* RandomSeedKey = "RandomSeedKey";
  static constexpr const char* FakeCardSetKey = "FakeCardSetKey";
  static constexpr const char* StartedFromKey = "StartedFrom";
  static constexpr const char* NumberOfHumanPlayersKey = "NumberOfHumanPlayers";
  static constexpr const char* NonHumanAiTypeKey = "NonHumanAiType";
  static constexpr const char* TournamentIdKey = "TournamentId";
  static constexpr const char* AbortMatchingAllowedKey = "AbortMatchingAllowed";
  static constexpr const char* MoveTimeoutFactorKey = "MoveTimeoutFactor";
  static constexpr const char* UnresponsiveMovesFactorKey = "UnresponsiveMovesFactor";
  static constexpr const char* FreeTerminationKey = "FreeTermination";
  static constexpr const char* RematchAllowedKey = "RematchAllowed";
  static constexpr const char* FtueKey = "Ftue";
  static constexpr const char* ExtendedFtueKey = "ExtendedFtue";
  static constexpr const char* TableOrdinal = "TableOrdinal";
};

// Reads the options of a ticket.
struct TicketDataHelper {
  using Data = std::map<std::string, std::string>;

  // Case-insensitive: "true" is true, any other text false. None when the key is absent.
  static std::optional<bool> TryGetTicketDataBool(const Data& data, const std::string& key);
  static bool GetTicketDataBool(const Data& data, const std::string& key, bool defaultValue);
  // Throws for a text that isn't a whole number.
  static std::optional<int> TryGetTicketDataInt(const Data& data, const std::string& key);
  static int GetTicketDataInt(const Data& data, const std::string& key, int defaultValue);
  static std::string GetTicketDataString(const Data& data, const std::string& key, const std::string& defaultValue);
  // Whether a player can start another match at this table. Not in a tournament: its games are numbered, and start from
  // its own screen.
  static bool MayPlayAgain(const Data& data);
};

struct StartedFromValue {
  static constexpr const char* HomeScreen = "homeScreen";
  static constexpr const char* Rematch = "rematch";
  static constexpr const char* RematchAfterTimeout = "rematch_after_timeout";
  static constexpr const char* Onboarding = "Onboarding";
  static constexpr const char* Ftue = "ftue";
  static constexpr const char* TableSelection = "tableSelection";
  static constexpr const char* ListTournament = "ListTournament";
};

// Why a ticket is resolved.
struct FinishedFromValue {
  static constexpr const char* Unknown = "Unknown";
  static constexpr const char* CleanUpJob = "CleanUpJob";
  static constexpr const char* IntegrationTest = "IntegrationTest";
  static constexpr const char* CancelMatchmaking = "CancelMatchmaking";
  static constexpr const char* MatchOver = "MatchOver";
  static constexpr const char* CancelRejoin = "CancelRejoin";
  static constexpr const char* Login = "Login";
  static constexpr const char* LeaveTable = "LeaveTable";
  static constexpr const char* TimeoutAtTable = "TimeoutAtTable";
};

struct AiType {
  static constexpr const char* Default = "default";
  static constexpr const char* Medium = "Medium";
  static constexpr const char* Easy = "easy";
};

struct FtueType {
  static constexpr const char* None = "none";
  static constexpr const char* InteractiveTutorial = "interactiveTutorial";
  static constexpr const char* Game0 = "game0";
  static constexpr const char* Game1 = "game1";
  static constexpr const char* Game2 = "game2";
  static constexpr const char* Game3 = "game3";
};

struct Assignment {
  // Empty until there is a match.
  std::string MatchId;
  std::string Error;
  bool operator==(const Assignment&) const = default;
};
BOOST_DESCRIBE_STRUCT(Assignment, (), (MatchId, Error))

// A player's entry to one match, from the search to the settlement.
struct Ticket {
  std::string Id;
  std::string Author;
  base::TimePoint Created = base::NoTime;
  // After this time the app leaves the ticket to the service.
  base::TimePoint ClientExpireTime = base::NoTime;
  base::TimePoint ServerExpireTime = base::NoTime;
  // The match runs on this version of the service.
  std::string BackendVersion;
  int WaitingDurationMs = 0;
  shared::Assignment Assignment;
  shared::TicketData TicketData;
  int NumberOfRounds = 0;
  int NumberOfPlayers = 0;
  int NumberOfHumanPlayers = 0;
  int NumberOfGamesPlayed = 0;
  std::string NonHumanAiType = AiType::Default;
  std::string FtueType = FtueType::None;
  std::string Ruleset;
  int StakeGroup = 0;
  std::vector<Item> TicketPrice;
  std::vector<Item> OriginalEntryCost;
  // By place: "0" for the first.
  std::map<std::string, std::vector<Item>> PotentialTicketRewards;
  // -1: none.
  int RandomSeed = -1;
  std::string FakeCardSet;
  bool Expired = false;
  bool operator==(const Ticket&) const = default;
};
BOOST_DESCRIBE_STRUCT(Ticket, (),
                      (Id, Author, Created, ClientExpireTime, ServerExpireTime, BackendVersion, WaitingDurationMs,
                       Assignment, TicketData, NumberOfRounds, NumberOfPlayers, NumberOfHumanPlayers,
                       NumberOfGamesPlayed, NonHumanAiType, FtueType, Ruleset, StakeGroup, TicketPrice,
                       OriginalEntryCost, PotentialTicketRewards, RandomSeed, FakeCardSet, Expired))

struct CoreGameDefinition {
  std::string Ruleset;
  int NumberOfRounds = 0;
  int NumberOfPlayers = 0;
  int RandomSeed = 0;
  std::string FakeGameSet;
  float MoveTimeoutFactor = 1;
  float UnresponsiveMovesFactor = 1;
  std::string NonHumanAiType = AiType::Default;
  std::string FtueType = FtueType::None;
  bool operator==(const CoreGameDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(CoreGameDefinition, (),
                      (Ruleset, NumberOfRounds, NumberOfPlayers, RandomSeed, FakeGameSet, MoveTimeoutFactor,
                       UnresponsiveMovesFactor, NonHumanAiType, FtueType))

struct CoreGameRoundScore {
  // By seat.
  std::vector<int> Scores;
  bool operator==(const CoreGameRoundScore&) const = default;
};
BOOST_DESCRIBE_STRUCT(CoreGameRoundScore, (), (Scores))

struct CoreGameStatus {
  bool GameOver = false;
  // By seat.
  std::vector<int> Scores;
  std::vector<CoreGameRoundScore> RoundScores;
  // By seat: 0 for the first place.
  std::vector<int> Places;
  // By user id, the numbers of CoreGamePlayerStatus.
  std::map<std::string, int> PlayerStatus;
  std::vector<std::map<std::string, std::vector<std::string>>> RoundDetails;
  std::map<std::string, int> PlayerUnresponsiveCount;
  // By user id: the moves of his seat.
  std::map<std::string, int> MovesTotal;
  // Those that an agent made for him, while he was asleep and while he was there.
  std::map<std::string, int> AgentMovesUnresponsiveTotal;
  std::map<std::string, int> AgentMovesActiveTotal;
  bool operator==(const CoreGameStatus&) const = default;
};
BOOST_DESCRIBE_STRUCT(CoreGameStatus, (),
                      (GameOver, Scores, RoundScores, Places, PlayerStatus, RoundDetails, PlayerUnresponsiveCount,
                       MovesTotal, AgentMovesUnresponsiveTotal, AgentMovesActiveTotal))

struct Match {
  std::string Id;
  base::TimePoint Created = base::NoTime;
  base::TimePoint ExpireTime = base::NoTime;
  std::string BackendVersion;
  int MatchingDurationMs = 0;
  int GameDurationMs = 0;
  std::vector<std::string> HumanIds;
  std::vector<std::string> PlatformUserIds;
  std::optional<CoreGameDefinition> GameDefinition;
  CoreGameStatus GameStatus;
  // User ids by seat.
  std::vector<std::string> PlayerOrder;
  std::vector<std::string> PlayerNames;

  // The seat of a user, -1 for none.
  int GetPlayerIndex(const std::string& userId) const {
    for (int seat = static_cast<int>(PlayerOrder.size()); seat-- > 0;)
      if (PlayerOrder[static_cast<std::size_t>(seat)] == userId) return seat;
    return -1;
  }
  bool operator==(const Match&) const = default;
};
BOOST_DESCRIBE_STRUCT(Match, (),
                      (Id, Created, ExpireTime, BackendVersion, MatchingDurationMs, GameDurationMs, HumanIds,
                       PlatformUserIds, GameDefinition, GameStatus, PlayerOrder, PlayerNames))

struct MatchmakingConstants {
  static std::string GetTicketsCollectionPath(const std::string& root) { return root + "/Matchmaking"; }
  static std::string GetTicketDocumentPath(const std::string& root, const std::string& ticketId) {
    return GetTicketsCollectionPath(root) + "/" + ticketId;
  }
};

enum class TicketResolveType { None, ChargeBack, Reward, Closed, TicketNotFound, GameStillRunning, InvalidTicketData };
BOOST_DESCRIBE_ENUM(TicketResolveType, None, ChargeBack, Reward, Closed, TicketNotFound, GameStillRunning,
                    InvalidTicketData)

namespace MatchMakingRequests {

struct CreateTicket {
  static constexpr const char* RequestType = "CreateTicket";
  struct RequestPayload {
    shared::TicketData TicketData;
    bool operator==(const RequestPayload&) const = default;
  };
  struct ResponsePayload {
    std::string TicketId;
    bool operator==(const ResponsePayload&) const = default;
  };
};
BOOST_DESCRIBE_STRUCT(CreateTicket::RequestPayload, (), (TicketData))
BOOST_DESCRIBE_STRUCT(CreateTicket::ResponsePayload, (), (TicketId))

struct ResolveTicket {
  static constexpr const char* RequestType = "ResolveTicket";
  struct RequestPayload {
    std::string TicketId;
    bool ForceClose = false;
    std::string ResolvedFrom = FinishedFromValue::Unknown;
    bool operator==(const RequestPayload&) const = default;
  };
  struct ResponsePayload {
    std::string TicketId;
    TicketResolveType ResolveType = TicketResolveType::None;
    std::vector<Item> Rewards;
    std::optional<shared::Match> Match;
    bool operator==(const ResponsePayload&) const = default;
  };
};
BOOST_DESCRIBE_STRUCT(ResolveTicket::RequestPayload, (), (TicketId, ForceClose, ResolvedFrom))
BOOST_DESCRIBE_STRUCT(ResolveTicket::ResponsePayload, (), (TicketId, ResolveType, Rewards, Match))

struct GetMatch {
  static constexpr const char* RequestType = "GetMatch";
  struct RequestPayload {
    std::string MatchId;
    bool operator==(const RequestPayload&) const = default;
  };
  struct ResponsePayload {
    std::optional<shared::Match> Match;
    bool operator==(const ResponsePayload&) const = default;
  };
};
BOOST_DESCRIBE_STRUCT(GetMatch::RequestPayload, (), (MatchId))
BOOST_DESCRIBE_STRUCT(GetMatch::ResponsePayload, (), (Match))

// Apps never call it; it tells the part of the service that runs matches to begin.
struct RunCoreGameSession {
  static constexpr const char* RequestType = "RunCoreGameSession";
  struct RequestPayload {
    shared::Match Match;
    bool operator==(const RequestPayload&) const = default;
  };
  using ResponsePayload = EmptyPayload;
};
BOOST_DESCRIBE_STRUCT(RunCoreGameSession::RequestPayload, (), (Match))

}  // namespace MatchMakingRequests
}  // namespace shared
