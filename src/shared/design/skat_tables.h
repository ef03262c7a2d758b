#pragma once

#include "shared/design/tables.h"

namespace shared {

// How a table with a fixed entry pays out.
struct AccountingModeFixedEntrySkat {
  float WinMult = 0;
  float Smooth = 0;
  float WinSmooth = 0;
  bool operator==(const AccountingModeFixedEntrySkat&) const = default;
};
BOOST_DESCRIBE_STRUCT(AccountingModeFixedEntrySkat, (), (WinMult, Smooth, WinSmooth))

// What a point is worth at a table that is played for points.
struct AccountingModeCentSkat {
  std::string PointItem;
  float PointPerItem = 0;
  bool operator==(const AccountingModeCentSkat&) const = default;
};
BOOST_DESCRIBE_STRUCT(AccountingModeCentSkat, (), (PointItem, PointPerItem))

struct SkatTableDefinition : TableDefinition {
  AccountingModeFixedEntrySkat FixedEntry;
  AccountingModeCentSkat CentSkat;
  bool operator==(const SkatTableDefinition&) const = default;
};
BOOST_DESCRIBE_STRUCT(SkatTableDefinition, (TableDefinition), (FixedEntry, CentSkat))

}  // namespace shared
