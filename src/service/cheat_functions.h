#pragma once

#include "service/ledger.h"
#include "shared/domains/cheats.h"

namespace service {

// Put a player where a developer wants to see a screen. Only for services that are started for that.
class CheatFunctions {
 public:
  CheatFunctions(Functions& functions, const Ledger& gameLedger);

 private:
  using Id = const std::string&;

  shared::EmptyPayload AddRewards(Id userId, const shared::CheatsRequests::AddRewards::RequestPayload& request);
  shared::EmptyPayload SetInventory(Id userId,
                                    const shared::CheatsRequests::SetInventoryFunction::RequestPayload& request);
  shared::EmptyPayload SetLevel(Id userId, const shared::CheatsRequests::SetLevel::RequestPayload& request);
  shared::EmptyPayload FinishTimers(Id userId, const shared::CheatsRequests::FinishTimers::RequestPayload& request);

  const Ledger& ledger;
};

}  // namespace service
