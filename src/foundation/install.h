#pragma once

namespace base {
class Container;
}

namespace foundation {

// Binds what screens and services stand on. Left to the app: the stage and the loader of its view files.
void InstallFoundation(base::Container& container);

}  // namespace foundation
