#pragma once

#include "engine/views/parts.h"
#include "engine/widgets/text.h"
#include "match/connection/match_model.h"
#include "match/screen/player_profiles.h"

namespace match {

// The names above a table of scores, the local player's first.
class ScoreNameListWidget final : public engine::Component {
 public:
  void Init(const MatchModel& matchModel, int localPlayerIndex);
  // The room for one of the names.
  void SetWidthAt(std::size_t place, float width);

 private:
  engine::Children<engine::Text> Text;
  BOOST_DESCRIBE_CLASS(ScoreNameListWidget, (), (), (), (Text))

  PlayerProfiles profiles;
};

}  // namespace match
