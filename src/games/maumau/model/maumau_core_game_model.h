#pragma once

#include <memory>

#include "base/time.h"
#include "rules/core_game.h"
#include "rules/maumau/client_model.h"

namespace maumau {

// A running match as the service reports it. Only the service's steps change it. Views share it, since some outlive the
// match by a few frames.
struct MauMauCoreGameModel final : std::enable_shared_from_this<MauMauCoreGameModel> {
  rules::CoreGameStep LastAppliedStep;
  // Each change makes a new one, so that an old pointer still shows what was true then.
  std::shared_ptr<const MauMauClientDataModel> Data = std::make_shared<MauMauClientDataModel>();

  // The current turn, by the service's clock.
  base::TimePoint LastAppliedTimeStamp = base::NoTime;
  base::TimePoint TimeoutTimeStamp = base::NoTime;
  // From then on the service decides for this player.
  base::TimePoint NextTimeStamp = base::NoTime;
};

}  // namespace maumau
