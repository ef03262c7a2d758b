#pragma once

#include <string>

#include "foundation/ui_data.h"

namespace romme {

// Who has gone out.
struct GoingOutBannerUiData : foundation::IUiData {
  // Empty when nobody knows him.
  std::string RoundWinnerName;
  bool IsLocalPlayerRoundWinner = false;
};

}  // namespace romme
