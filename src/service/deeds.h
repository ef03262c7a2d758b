#pragma once

#include <map>
#include <string>
#include <vector>

#include "shared/domains/missions.h"

namespace service {

// Something that a player has done, as the tasks of missions ask for it.
struct Deed {
  // One of shared::MissionTypes.
  std::string type;
  int count = 1;
  // What the parameters of a task may ask to be just so, and what to be at least as much.
  std::map<std::string, std::string> facts = {};
  std::map<std::string, int> amounts = {};
  // It went wrong: what he has not finished starts anew.
  bool isFailure = false;
};

// Counts the deeds for the tasks that they fit.
void CountDeeds(shared::MissionsSeasonProgress& season, const std::vector<Deed>& deeds);

}  // namespace service
