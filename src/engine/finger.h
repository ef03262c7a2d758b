#pragma once

#include <string_view>
#include <vector>

#include "engine/nodes/geometry.h"

namespace engine {

class Node;
class Pointer;
class Stage;

// The front-most node of that name among the active ones below another; null when there is none. With a path, such as
// "AlertPopup/OkButton", the front-most in the front-most.
Node* FindSeen(const Node& parent, std::string_view path);

// Where a finger comes by, the end included.
std::vector<Vec2> WayBetween(Vec2 from, Vec2 to, int steps = 10);

// Plays on a stage as a finger does: finds what a player sees and taps it.
class Finger {
 public:
  Finger(Stage& playedStage, Pointer& playedPointer) : stage(playedStage), pointer(playedPointer) {}

  Node* Find(std::string_view path) const;
  // What lies in front gets the tap.
  void Tap(Vec2 place);
  void Tap(const Node& node);
  Pointer& GetPointer() const { return pointer; }

 private:
  Stage& stage;
  Pointer& pointer;
};

}  // namespace engine
