#pragma once

#include <string>

#include "base/container.h"
#include "base/task.h"

namespace engine {
class Node;
class ViewLoader;
}  // namespace engine

namespace foundation {

// Where the UI system gets its views from.
class IViewLoader {
 public:
  virtual ~IViewLoader() = default;
  // Ends when the view can be built without a wait; fails when there is no such view.
  virtual base::Task<> Load(std::string address) = 0;
  // Builds a view that was loaded, as the last child of `parent`.
  virtual engine::Node& Build(const std::string& address, engine::Node& parent) = 0;
};

// The files in assets/views. Their presenters get the services of the scene that this loader belongs to.
class FileViews final : public IViewLoader, public base::Owner {
 public:
  base::Task<> Load(std::string address) override;
  engine::Node& Build(const std::string& address, engine::Node& parent) override;

 private:
  base::Inject<engine::ViewLoader> loader;
  base::Inject<base::Container> container;
};

}  // namespace foundation
