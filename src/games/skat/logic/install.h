#pragma once

#include "base/container.h"

namespace skat {

// Binds what turns the steps of a match into moves on the table.
void InstallSkatMessages(base::Container& match);
// Binds what a match of Skat adds to the match scene.
void InstallSkatMatch(base::Container& match);

}  // namespace skat
