#pragma once

#include "base/container.h"

namespace maumau {

// Binds what a match of Mau Mau adds to the match scene.
void InstallMauMauMatch(base::Container& match);

}  // namespace maumau
