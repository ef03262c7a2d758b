#include "foundation/view_loader.h"

#include "engine/views/view_loader.h"

namespace foundation {

// Waits for the next frame, since this one still has to show the pressed button.
base::Task<> FileViews::Load(std::string address) {
  if (!loader->Exists(address)) throw base::Error("There is no view " + address);
  co_await base::NextFrame();
}

engine::Node& FileViews::Build(const std::string& address, engine::Node& parent) {
  return loader->Load(address, parent, &*container);
}

}  // namespace foundation
