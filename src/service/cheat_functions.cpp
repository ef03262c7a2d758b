#include "service/cheat_functions.h"

#include <algorithm>

namespace service {

CheatFunctions::CheatFunctions(Functions& functions, const Ledger& gameLedger) : ledger(gameLedger) {
  using namespace shared::CheatsRequests;
  functions.Add<shared::CheatsRequests::AddRewards>(*this, &CheatFunctions::AddRewards);
  functions.Add<SetInventoryFunction>(*this, &CheatFunctions::SetInventory);
  functions.Add<shared::CheatsRequests::SetLevel>(*this, &CheatFunctions::SetLevel);
  functions.Add<shared::CheatsRequests::FinishTimers>(*this, &CheatFunctions::FinishTimers);
}

shared::EmptyPayload CheatFunctions::AddRewards(Id userId,
                                                const shared::CheatsRequests::AddRewards::RequestPayload& request) {
  ledger.Open(userId).Credit(request.ItemsToAdd);
  return Done;
}

shared::EmptyPayload CheatFunctions::SetInventory(
    Id userId, const shared::CheatsRequests::SetInventoryFunction::RequestPayload& request) {
  Player player = ledger.Open(userId);
  player.Save(player.Own("Inventory"), shared::ItemContainer{request.Items});
  return Done;
}

shared::EmptyPayload CheatFunctions::SetLevel(Id userId,
                                              const shared::CheatsRequests::SetLevel::RequestPayload& request) {
  Player player = ledger.Open(userId);
  auto profile = player.Public();
  profile.Level = std::clamp(request.LevelToSet, 1, std::max(static_cast<int>(ledger.design.Levels.size()), 1));
  profile.Xp = 0;
  player.Save(player.Own("PublicProfile"), profile);
  return Done;
}

shared::EmptyPayload CheatFunctions::FinishTimers(Id userId,
                                                  const shared::CheatsRequests::FinishTimers::RequestPayload& request) {
  const std::string path = ledger.Open(userId).Own("Timer");
  auto timers = ledger.store.Read(path).value_or(shared::DocumentMap{});
  for (const std::string& timer : request.TimerToFinish) timers.erase(timer);
  ledger.store.Write(path, timers);
  return Done;
}

}  // namespace service
