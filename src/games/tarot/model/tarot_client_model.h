#pragma once

#include "games/tarot/model/watched_round.h"
#include "match/gameplay/client_model.h"

namespace tarot {

// The running match as told by the service. There is one model for all matches of an app.
class TarotClientModel final : public match::BaseClientModel {
 public:
  void Init() override { *this = {}; }

  WatchedRound Round;
};

}  // namespace tarot
