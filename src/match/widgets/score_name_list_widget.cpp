#include "match/widgets/score_name_list_widget.h"

namespace match {

void ScoreNameListWidget::Init(const MatchModel& matchModel, int localPlayerIndex) {
  const std::size_t seats = matchModel.Match.PlayerOrder.size();
  for (std::size_t place = 0; place < std::min(Text.size(), seats); ++place) {
    const std::size_t seat = (place + static_cast<std::size_t>(localPlayerIndex)) % seats;
    Text[place].SetText(profiles.Get(matchModel, static_cast<int>(seat)).PlayerName);
  }
}

void ScoreNameListWidget::SetWidthAt(std::size_t place, float width) {
  engine::Node& name = Text[place].GetNode();
  name.SetSize({width, name.GetSize().y});
}

}  // namespace match
