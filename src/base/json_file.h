#pragma once

#include <filesystem>

#include "base/json.h"

namespace base {

// Reads data that people write by hand. What does not fit is a JsonError that names file, line and member:
// "levels.json:12: [3].Reward: not a number". A member that the record lacks is an error too: it is misspelt.
void ReadJsonFile(const ValueType& type, void* value, const std::filesystem::path& path);

// Names a member of such a file in the same way, for faults that only a comparison shows: "levels.json:12: [3].Reward".
std::string PlaceInJsonFile(const std::filesystem::path& path, std::string_view member);

template <class T>
T ReadJsonFile(const std::filesystem::path& path) {
  T value{};
  ReadJsonFile(TypeOf<T>(), &value, path);
  return value;
}

}  // namespace base
