#pragma once

#include <memory>

#include "base/time.h"
#include "rules/core_game.h"
#include "rules/maumau/client_model.h"

namespace maumau {

// A running match as the service has told it. Only its steps change it; all others read. Views share it, since some
// outlive the match by a few frames.
struct MauMauCoreGameModel final : std::enable_shared_from_this<MauMauCoreGameModel> {
  rules::CoreGameStep LastAppliedStep;
  // Each change makes a new one: who keeps the old one still knows what was true then.
  std::shared_ptr<const MauMauClientDataModel> Data = std::make_shared<MauMauClientDataModel>();

  // The turn that is on, by the service's clock.
  base::TimePoint LastAppliedTimeStamp = base::NoTime;
  base::TimePoint TimeoutTimeStamp = base::NoTime;
  // From then on the service decides for this player.
  base::TimePoint NextTimeStamp = base::NoTime;
};

}  // namespace maumau
