#pragma once

// What the service can't help, and the player is told in words of his own.
namespace shared {

// Its answer to a session that it can't know any more, since a damaged database made it begin anew.
inline constexpr const char* ProgressDamaged = "The player's progress was damaged";
// Its answer when it can't write anything down.
inline constexpr const char* DiskFull = "The disk is full";

}  // namespace shared
