#pragma once

#include "foundation/test_scene.h"
#include "match/cards/local_hand_location.h"

namespace games {

struct Throws {
  int Made = 0;
  // Throws in which the touched card didn't come along.
  int Wrong = 0;
};

// Throws cards of a hand from all places where one card borders on another: fast and slowly, to the middle of the cloth
// and to both sides.
Throws ThrowFromEdges(foundation::TestScene& scene, match::LocalHandLocation& hand);

}  // namespace games
