#pragma once

#include "backend/appengine/backend_service.h"

namespace backend {

// A function of the game's main service as a member that is called like a method:
//   Blocking<TournamentsRequests::JoinTournament> JoinTournament;
//   const auto reply = co_await tournamentsFunctions->JoinTournament({.TournamentId = id});
// The reply is that of IBackendService::Call().
template <shared::BackendFunction Function, bool IsBlocking>
class FunctionStub {
 public:
  base::Task<BackendReply<Function>> operator()(const typename Function::RequestPayload& payload = {}) const {
    return backendService->Call<Function>(backendSettings->MetaGameInfo, payload, {.IsBlocking = IsBlocking});
  }

 private:
  base::Inject<IBackendService> backendService;
  base::Inject<BackendSettings> backendSettings;
};

// The player waits for it, and sees a popup when it fails.
template <shared::BackendFunction Function>
using Blocking = FunctionStub<Function, true>;

// The player doesn't notice it.
template <shared::BackendFunction Function>
using Quiet = FunctionStub<Function, false>;

}  // namespace backend
