#pragma once

#include <string>

#include "base/task.h"

namespace engine {
class Node;
}

namespace foundation {

// Where the UI system gets its views from.
class IViewLoader {
 public:
  virtual ~IViewLoader() = default;
  // Ends when the view can be built without a wait; fails when there is no such view.
  virtual base::Task<> Load(std::string address) = 0;
  // Gives a bare node the components and children of a loaded view.
  virtual void Build(const std::string& address, engine::Node& root) = 0;
};

}  // namespace foundation
