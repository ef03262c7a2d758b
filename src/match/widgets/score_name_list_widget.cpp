#include "match/widgets/score_name_list_widget.h"

namespace match {

void ScoreNameListWidget::Init(const MatchModel& matchModel, int localPlayerIndex) {
  const auto& players = matchModel.Match.PlayerOrder;
  for (std::size_t place = 0; place < std::min(Text.size(), players.size()); ++place) {
    const std::string& player = players[(place + static_cast<std::size_t>(localPlayerIndex)) % players.size()];
    const auto profile = matchModel.PublicProfiles.find(player);
    Text[place].SetText(profile == matchModel.PublicProfiles.end() ? "" : profile->second.PlayerName);
  }
}

}  // namespace match
