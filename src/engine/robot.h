#pragma once

#include <functional>
#include <string_view>

#include "engine/finger.h"

namespace engine {

// Plays as a person does: looks for what can be seen, taps it, drags it, and waits. Tests and tours derive from it and
// say what a frame is.
class Robot {
 public:
  virtual ~Robot() = default;

  virtual Finger GetFinger() = 0;
  // Runs a frame, in which time passes.
  virtual void Step() = 0;

  bool Sees(std::string_view path) { return GetFinger().Find(path) != nullptr; }
  // Throws when it can't be seen.
  Node& Find(std::string_view path);
  // The front-most node there gets the click. The finger stays down for some frames, as a person's does.
  void Click(std::string_view path);
  void Drag(Vec2 from, Vec2 to);

  void Wait(double seconds);
  // False when it did not come true in time.
  bool WaitUntil(const std::function<bool()>& condition, double seconds = 10);
};

}  // namespace engine
