#pragma once

#include "shared/design/design_folder.h"

namespace shared {

// Refuses a design whose parts don't fit together, such as an offer of a pack that does not exist. The error has a line
// for every fault: "common/Offers.json:12: [0].Packages[3].Id: Packs.json has no "pack_chips"".
void CheckDesign(const DesignFolder& folder);

}  // namespace shared
