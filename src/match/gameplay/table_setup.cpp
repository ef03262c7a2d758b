#include "match/gameplay/table_setup.h"

#include "base/error.h"

namespace match {

void CheckSeats(const shared::Match& match, int numberOfPlayers, int localPlayerIndex) {
  const auto seats = static_cast<int>(match.PlayerOrder.size());
  if (numberOfPlayers != seats || localPlayerIndex < 0 || localPlayerIndex >= seats)
    throw base::Error("The match is set up for another table");
}

PlayerInfoData GetPlayer(const MatchModel& matchModel, int seat) {
  const shared::Match& match = matchModel.Match;
  PlayerInfoData player{.PlayerId = match.PlayerOrder.at(static_cast<std::size_t>(seat)), .PlayerIndex = seat};
  const auto profile = matchModel.PublicProfiles.find(player.PlayerId);
  if (profile != matchModel.PublicProfiles.end()) player.PublicProfile = profile->second;
  const auto status = match.GameStatus.PlayerStatus.find(player.PlayerId);
  if (status != match.GameStatus.PlayerStatus.end())
    player.PlayerStatus = static_cast<rules::CoreGamePlayerStatus>(status->second);
  return player;
}

std::vector<PlayerInfoData> GetPlayers(const BaseClientModel& model, const MatchModel& matchModel, int seats) {
  std::vector<PlayerInfoData> players;
  for (int seat = 0; seat < seats; ++seat) {
    PlayerInfoData& player = players.emplace_back(GetPlayer(matchModel, seat));
    player.PanelIndex = model.ConvertToLocalPlayerBasedIndex(seat);
    player.IsLocalPlayer = model.IsLocalPlayer(seat);
  }
  return players;
}

}  // namespace match
