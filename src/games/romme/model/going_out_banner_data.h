#pragma once

#include <string>

#include "foundation/ui_data.h"

namespace romme {

// How a round has ended.
struct GoingOutBannerUiData : foundation::IUiData {
  // Empty if the service names no winner.
  std::string RoundWinnerName;
  bool IsLocalPlayerRoundWinner = false;
  // Nobody could go out: the winner has cards left, too.
  bool IsPlayedOut = false;
};

}  // namespace romme
