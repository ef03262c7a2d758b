#pragma once

#include <map>
#include <string>
#include <vector>

#include "shared/domains/missions.h"

namespace service {

// Something that a player has done, described in the terms of mission tasks.
struct Deed {
  // One of shared::MissionTypes.
  std::string type;
  int count = 1;
  // By the name of a task's parameter, which has to equal the fact, or to be no more than the amount.
  std::map<std::string, std::string> facts = {};
  std::map<std::string, int> amounts = {};
  // The player failed: the unfinished tasks that this fits start again from 0.
  bool isFailure = false;
};

// Counts the deeds for the tasks that they fit.
void CountDeeds(shared::MissionsSeasonProgress& season, const std::vector<Deed>& deeds);

}  // namespace service
