#pragma once

#include "service/ledger.h"
#include "shared/domains/missions.h"

namespace service {

class MissionFunctions {
 public:
  MissionFunctions(Functions& functions, const Ledger& gameLedger);

 private:
  shared::EmptyPayload Refresh(UserId userId, const shared::EmptyPayload&);
  // Starts a new season, and gives new daily tasks, when the old ones are over.
  void GoOn(shared::MissionsProgress& missions, int level) const;
  std::vector<shared::MissionsTaskProgress> TasksFor(int level, int day) const;

  const Ledger& ledger;
};

// A clock that was ahead may have put the next tasks and the next season too far off: they now come no later than if
// the present ones had begun today.
void ShortenMissions(const Ledger& ledger, const std::string& userId);

}  // namespace service
