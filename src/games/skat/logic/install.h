#pragma once

#include "base/container.h"

namespace skat {

// Binds what a match of Skat adds to the match scene.
void InstallSkatMatch(base::Container& match);

}  // namespace skat
