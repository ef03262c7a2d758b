#pragma once

#include <vector>

#include "base/time.h"
#include "foundation/ui_data.h"
#include "rules/tarot/cards.h"

namespace tarot {

// Both time stamps are the service's.
struct BiddingPopupUiData : foundation::IUiData {
  std::vector<TarotContractType> SelectableContracts;
  base::TimePoint TimeOutTimeStamp = base::NoTime;
};

struct CallKingPopupUiData : foundation::IUiData {
  // Kings, or what stands in for them when the caller holds all four.
  TarotRank SelectableRank = TarotRank::King;
  base::TimePoint TimeOutTimeStamp = base::NoTime;
};

}  // namespace tarot
