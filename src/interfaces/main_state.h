#pragma once

#include <string>

#include "statechart/fsm.h"

namespace interfaces {

// Where the player goes after a match, and why he left.
struct SwitchToMetaGameEventData {
  // "TableSelection_" and the table group of the match.
  std::string Screen;
  // "LeaveTable", "Abort Match", "Cancel Matchmaking" or "BackToLobby".
  std::string Referrer;
};
BOOST_DESCRIBE_STRUCT(SwitchToMetaGameEventData, (), (Screen, Referrer))

// The long part of a game's flow, from the end of the start-up to the end of the app: lobby and matches in turn.
class IMainState {
 public:
  virtual ~IMainState() = default;
  // Draws the flow into the chart and creates both events.
  virtual void SetupStateChart(const statechart::FsmCreateArgs& args) = 0;
  // Carries the shared::TicketData of the match. Both events exist only after SetupStateChart().
  virtual statechart::IFsmEvent& StartCoreGameEvent() const = 0;
  // Carries SwitchToMetaGameEventData.
  virtual statechart::IFsmEvent& SwitchToMetaGameEvent() const = 0;
};

}  // namespace interfaces
