#pragma once

namespace shared {

// What the service answers to a session that it can't know any more, since a damaged database made it begin anew.
inline constexpr const char* ProgressDamaged = "The player's progress was damaged";

}  // namespace shared
