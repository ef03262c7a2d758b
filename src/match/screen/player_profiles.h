#pragma once

#include "interfaces/player_profile.h"
#include "match/connection/match_model.h"

namespace match {

// Whom the players see at a table. An automatic player who has taken over a seat has a face and a name of his own.
class PlayerProfiles {
 public:
  shared::PublicProfile Get(const MatchModel& matchModel, int seat) const;
  // Of all seats, by user id.
  std::map<std::string, shared::PublicProfile> GetAll(const MatchModel& matchModel) const;

 private:
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
};

}  // namespace match
