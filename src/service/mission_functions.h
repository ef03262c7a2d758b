#pragma once

#include "service/ledger.h"
#include "shared/domains/missions.h"

namespace service {

class MissionFunctions {
 public:
  MissionFunctions(Functions& functions, const Ledger& gameLedger);

 private:
  // Gives a new season and new daily tasks where the old ones are over.
  shared::EmptyPayload Refresh(const std::string& userId, const shared::EmptyPayload&);
  std::vector<shared::MissionsTaskProgress> TasksFor(int level, int day) const;

  const Ledger& ledger;
};

}  // namespace service
