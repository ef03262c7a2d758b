#pragma once

namespace match {

// While `MoveInstant` is set, cards are placed without flying. There is one for all matches of an app.
struct PileLayouterSettings {
  bool MoveInstant = false;
};

}  // namespace match
