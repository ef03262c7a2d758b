#pragma once

#include <filesystem>

#include "base/json.h"

namespace base {

// Reads data that people write by hand. Throws a JsonError that names file, line and member if something doesn't fit:
// "romme/levels.json:12: [3].Reward: not a number". An unknown member is an error too, since it is probably misspelt.
void ReadJsonFile(const ValueType& type, void* value, const std::filesystem::path& path);

// Names a member in the same way, for errors that are only found after reading: "romme/levels.json:12: [3].Reward".
std::string PlaceInJsonFile(const std::filesystem::path& path, std::string_view member);

template <class T>
T ReadJsonFile(const std::filesystem::path& path) {
  T value{};
  ReadJsonFile(TypeOf<T>(), &value, path);
  return value;
}

}  // namespace base
