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

// For texts that only the app's screens understand. Those that are too long are refused, never cut.
inline void CheckText(const std::string& text, const char* what) {
  if (text.empty() || text.size() > 200) RefuseData(std::string("Not ") + what);
}

// For texts that become the name of a document.
inline void CheckName(const std::string& text, const char* what) {
  CheckText(text, what);
  if (text.find('/') != std::string::npos) RefuseData(std::string("Not ") + what);
}

}  // namespace service
