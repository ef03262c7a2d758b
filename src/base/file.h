#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace base {

// None when there is no readable file.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

// Makes or replaces a file that only its owner may read. It changes as a whole or not at all. Makes missing folders.
void WritePrivateFile(const std::filesystem::path& path, std::string_view text);
// The same for a file that is made once: when two programs do so at a time, the first wins.
void MakePrivateFile(const std::filesystem::path& path, std::string_view text);
// For its owner alone, also when it is there already.
void MakePrivateFolder(const std::filesystem::path& path);

}  // namespace base
