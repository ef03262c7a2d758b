#pragma once

#include <map>
#include <memory>
#include <string>

#include "base/container.h"
#include "base/task.h"
#include "interfaces/signalr_instrumentation.h"
#include "match/connection/hub_connection.h"
#include "rules/core_game.h"
#include "shared/design/profile.h"
#include "shared/domains/matchmaking.h"

namespace match {

// The running match as this player knows it. Everything that he tells the service goes through here. Views and messages
// share ownership, since some outlive the match by a few frames.
class MatchModel final : public std::enable_shared_from_this<MatchModel>, public base::Owner {
 public:
  // The table and the options that the player asked for.
  shared::TicketData CreateTicketData;
  // Its id is empty until there is a ticket.
  shared::Ticket Ticket;
  shared::Match Match;
  // Of all players at the table, by user id.
  std::map<std::string, shared::PublicProfile> PublicProfiles;
  int LatestStepIndexConsumed = -1;
  rules::CoreGamePlayerStatus LastLocalCoreGamePlayerStatus = rules::CoreGamePlayerStatus::Unknown;
  // The table is built: steps may come.
  bool IsReadyToStart = false;
  // Null while there is no connection.
  IHubConnection* HubConnection = nullptr;

  // None of these waits or fails; without a connection they do nothing.
  void AcknowledgeStep(int index);
  void SendReadyToStart();
  void SendGamePlayerMessage(const rules::CoreGamePlayerMessage& message);
  void SendChatMessage(const std::string& context, const std::string& key);
  base::Task<> CloseConnection();

 private:
  template <class... Arguments>
  void Send(const char* method, const Arguments&... arguments);
  base::Task<> Follow(base::Task<> call, std::string method);

  base::OptionalInject<interfaces::ISignalRInstrumentation> instrumentation;
};

}  // namespace match
