#pragma once

#include "base/clock.h"
#include "service/document_store.h"
#include "service/game_design.h"
#include "service/player.h"

namespace service {

// What every group of functions works with.
struct Ledger {
  DocumentStore& store;
  const GameDesign& design;
  const base::Clock& clock;

  base::TimePoint Now() const { return clock.UtcNow(); }
  Player Open(const std::string& userId) const { return Player(store, design, userId, Now()); }
};

// For functions that answer nothing.
inline constexpr shared::EmptyPayload Done{};

[[noreturn]] inline void RefuseData(const std::string& reason) {
  throw Refusal(shared::RequestErrorCode::InvalidData, reason);
}

}  // namespace service
