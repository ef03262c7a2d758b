#include "engine/robot.h"

#include "base/error.h"
#include "base/main_loop.h"
#include "engine/pointer.h"

namespace engine {
namespace {

double Now() {
  return base::MainLoop::Current().GetClock().UnscaledTime();
}

}  // namespace

Node& Robot::Find(std::string_view path) {
  if (Node* const found = GetFinger().Find(path)) return *found;
  throw base::Error("Nobody sees " + std::string{path});
}

void Robot::Click(std::string_view path) {
  const Node& node = Find(path);
  const Vec2 place = node.ToWorld(node.GetRect().Center());
  GetFinger().GetPointer().Press(place);
  Wait(0.1);
  GetFinger().GetPointer().Release(place);
}

void Robot::Drag(Vec2 from, Vec2 to) {
  Pointer& pointer = GetFinger().GetPointer();
  pointer.Press(from);
  for (const Vec2 place : WayBetween(from, to)) {
    pointer.Move(place);
    Step();
  }
  pointer.Release(to);
}

void Robot::Wait(double seconds) {
  for (const double end = Now() + seconds; Now() < end;) Step();
}

bool Robot::WaitUntil(const std::function<bool()>& condition, double seconds) {
  for (const double end = Now() + seconds; !condition(); Step()) {
    if (Now() > end) return false;
  }
  return true;
}

}  // namespace engine
