#include "match/connection/match_model.h"

#include "base/log.h"

namespace match {

using rules::ICoreGameServer;

void MatchModel::AcknowledgeStep(int index) {
  Send(ICoreGameServer::AcknowledgeStep, index);
}

void MatchModel::SendReadyToStart() {
  IsReadyToStart = true;
  Send(ICoreGameServer::ReadyToStart, LatestStepIndexConsumed);
}

void MatchModel::SendGamePlayerMessage(const rules::CoreGamePlayerMessage& message) {
  Send(ICoreGameServer::ApplyPlayerMessage, message);
}

void MatchModel::SendChatMessage(const std::string& context, const std::string& key) {
  Send(ICoreGameServer::SendChatMessage, context, key);
}

template <class... Arguments>
void MatchModel::Send(const char* method, const Arguments&... arguments) {
  if (!HubConnection) return;
  try {
    base::Task<> call = HubConnection->Send(method, {base::FreeValue(base::ParseJson(base::ToJson(arguments)))...});
    if (instrumentation) call = instrumentation->Record(std::move(call));
    Follow(std::move(call), method).Forget();
  } catch (const std::exception& error) {
    base::LogError("{}: {}", method, error.what());
  }
}

base::Task<> MatchModel::Follow(base::Task<> call, std::string method) {
  try {
    co_await call;
  } catch (const base::Cancelled&) {
    // The player has left.
  } catch (const std::exception& error) {
    base::LogError("{}: {}", method, error.what());
  }
}

base::Task<> MatchModel::CloseConnection() {
  if (!HubConnection) co_return;
  try {
    co_await HubConnection->Close();
  } catch (const std::exception& error) {
    base::LogError("The connection to the match could not be closed: {}", error.what());
  }
}

}  // namespace match
