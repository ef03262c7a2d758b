#include "match/screen/player_profiles.h"

namespace match {

shared::PublicProfile PlayerProfiles::Get(const MatchModel& matchModel, int seat) const {
  const std::string& userId = matchModel.Match.PlayerOrder.at(static_cast<std::size_t>(seat));
  const auto& statuses = matchModel.Match.GameStatus.PlayerStatus;
  const auto status = statuses.find(userId);
  if (status != statuses.end() && status->second == static_cast<int>(rules::CoreGamePlayerStatus::HumanReplacedByAgent))
    return playerProfileService->CreateBotPublicProfile(userId);
  const auto profile = matchModel.PublicProfiles.find(userId);
  return profile == matchModel.PublicProfiles.end() ? shared::PublicProfile{} : profile->second;
}

std::map<std::string, shared::PublicProfile> PlayerProfiles::GetAll(const MatchModel& matchModel) const {
  const auto& seats = matchModel.Match.PlayerOrder;
  std::map<std::string, shared::PublicProfile> all;
  for (std::size_t seat = 0; seat < seats.size(); ++seat) all[seats[seat]] = Get(matchModel, static_cast<int>(seat));
  return all;
}

}  // namespace match
