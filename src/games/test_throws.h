#pragma once

#include "foundation/test_scene.h"
#include "match/cards/local_hand_location.h"

namespace games {

struct Throws {
  int Made = 0;
  // Not the card that was touched came along.
  int Wrong = 0;
};

// Throws the cards of a hand, each from wherever another one begins: fast and slowly, to the middle of the cloth and to
// both its sides.
Throws ThrowFromEdges(foundation::TestScene& scene, match::LocalHandLocation& hand);

}  // namespace games
