#pragma once

#include <string_view>
#include <vector>

#include "engine/nodes/geometry.h"

namespace engine {

class Node;
class Pointer;
class Stage;

// The front-most active node of that name below `parent`; null when there is none. A path such as "AlertPopup/OkButton"
// finds the front-most OkButton in the front-most AlertPopup.
Node* FindSeen(const Node& parent, std::string_view path);

// The points that a finger passes, without the start but with the end.
std::vector<Vec2> WayBetween(Vec2 from, Vec2 to, int steps = 10);

// Plays on a stage as a finger does: finds what a player sees and taps it.
class Finger {
 public:
  Finger(Stage& playedStage, Pointer& playedPointer) : stage(playedStage), pointer(playedPointer) {}

  Node* Find(std::string_view path) const;
  // The front-most node there gets the tap.
  void Tap(Vec2 place);
  void Tap(const Node& node);
  Pointer& GetPointer() const { return pointer; }

 private:
  Stage& stage;
  Pointer& pointer;
};

}  // namespace engine
