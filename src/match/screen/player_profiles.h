#pragma once

#include "interfaces/player_profile.h"
#include "match/connection/match_model.h"

namespace match {

// The profiles that are shown at a table. An agent that has taken over a seat has its own picture and name.
class PlayerProfiles {
 public:
  shared::PublicProfile Get(const MatchModel& matchModel, int seat) const;
  // Of all seats, by user id.
  std::map<std::string, shared::PublicProfile> GetAll(const MatchModel& matchModel) const;

 private:
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
};

}  // namespace match
