#pragma once

// Errors that the service can't prevent. The app has a text of its own for each.
namespace shared {

// The answer to a session that the service no longer knows, since a damaged database made it start afresh.
inline constexpr const char* ProgressDamaged = "The player's progress was damaged";
// The answer when the service can't save anything.
inline constexpr const char* DiskFull = "The disk is full";

}  // namespace shared
