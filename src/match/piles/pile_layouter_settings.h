#pragma once

namespace match {

// While it is on, cards are placed without flying. One for all matches of an app.
struct PileLayouterSettings {
  bool MoveInstant = false;
};

}  // namespace match
