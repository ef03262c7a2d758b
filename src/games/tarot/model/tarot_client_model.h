#pragma once

#include "games/tarot/model/watched_round.h"
#include "match/gameplay/client_model.h"

namespace tarot {

// A running match as the service has told it. One for all matches of an app.
class TarotClientModel final : public match::BaseClientModel {
 public:
  void Init() override { *this = {}; }

  WatchedRound Round;
};

}  // namespace tarot
