#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/time.h"
#include "foundation/message_bus.h"
#include "match/connection/match_model.h"
#include "rules/core_game.h"
#include "shared/design/profile.h"

// Messages between the parts of a match, for all games. Seats are numbered from 0 in the order of the service.
namespace match {

// Who sits where.
struct PlayerInfoData {
  std::string PlayerId;
  int PlayerIndex = 0;
  // Counted from the local player, who has panel 0.
  int PanelIndex = 0;
  bool IsLocalPlayer = false;
  shared::PublicProfile PublicProfile;
  rules::CoreGamePlayerStatus PlayerStatus = rules::CoreGamePlayerStatus::Unknown;
};

struct CoreGameMessages {
  // The player wants to leave. He has to confirm it, unless `IsSure` is set or the match is decided.
  struct LeaveTable : foundation::IBusMessage {
    bool IsSure = false;
    // In a lesson nobody plays on for him: leaving skips it.
    bool IsLesson = false;
  };
  struct GameDataLoaded : foundation::IBusMessage {
    std::shared_ptr<match::MatchModel> MatchModel;
  };
  struct GameStarted : foundation::IBusMessage {};
  struct GameSetupReceived : foundation::IBusMessage {
    std::vector<PlayerInfoData> PlayerInfoDataList;
    int CurrentRoundIndex = 0;
    int NumberOfRounds = 0;
  };
  struct ActivePlayerChanged : foundation::IBusMessage {
    int ActivePlayerIndex = -1;
    bool IsLocalPlayer = false;
    base::TimePoint TimeStampNow = base::NoTime;
    base::TimePoint TimeStampTimeOut = base::NoTime;
  };
  struct LocalPlayerTurn : foundation::IBusMessage {};
  struct LocalPlayerTimedOut : foundation::IBusMessage {};
  // The players have nothing more to decide in this round. The table can still play on by itself before the result.
  struct RoundEnded : foundation::IBusMessage {};
  struct GameOver : foundation::IBusMessage {};
  struct RefreshPlayerStatus : foundation::IBusMessage {
    int PlayerIndex = 0;
    rules::CoreGamePlayerStatus PlayerStatus = rules::CoreGamePlayerStatus::Unknown;
  };
  // The service owes the player an answer, or has given it.
  struct LatencyIndicatorMessage : foundation::IBusMessage {
    enum class LatencyIndicatorType { Start, Cancel };
    LatencyIndicatorType Type = LatencyIndicatorType::Start;
  };
  // Half of a player's time is over.
  struct TimerHalftime : foundation::IBusMessage {
    int PlayerIndex = 0;
  };
};

struct MatchmakingMessages {
  struct MatchAssignedToTicket : foundation::IBusMessage {};
  // The players and the card deck are known.
  struct MatchDataLoaded : foundation::IBusMessage {
    // The local player's.
    std::string UserId;
    std::shared_ptr<match::MatchModel> MatchModel;
  };
  struct MatchOver : foundation::IBusMessage {
    std::shared_ptr<match::MatchModel> MatchModel;
  };
  struct CancelMatchmaking : foundation::IBusMessage {};
  // The list of chat lines that can be sent has changed.
  struct MatchChatDataUpdated : foundation::IBusMessage {};
};

struct MatchChatMessages {
  // The player has picked a line.
  struct MatchChatMessageTriggered : foundation::IBusMessage {
    // One of MatchChatContext.
    std::string Context;
    std::string Key;
  };
  // Somebody says a line at the table.
  struct MatchChatMessageReceived : foundation::IBusMessage {
    int PlayerIndex = -1;
    std::string Context;
    std::string Key;
    // For the placeholders of the text.
    std::vector<std::string> Parameters;
  };
};

// Named after the game that had them first.
struct RommeCoreGameBusMessages {
  struct RequestedSpeechBubbleClosing : foundation::IBusMessage {
    bool OnlyLocalPlayer = false;
    // Bubbles stay open until they have reached this age.
    base::Duration MinOpenTime{};
  };
};

}  // namespace match
