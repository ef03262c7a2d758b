#pragma once

namespace base {
class Container;
}

namespace foundation {

// Binds what screens and services are built on. The app itself binds the stage and the engine's ViewLoader.
void InstallFoundation(base::Container& container);

}  // namespace foundation
