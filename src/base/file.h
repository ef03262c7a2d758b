#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace base {

// None when there is no readable file.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

// Creates or atomically replaces a file that only its owner may read. Creates missing folders.
void WritePrivateFile(const std::filesystem::path& path, std::string_view text);
// The same, but keeps a file that exists already: if two programs create it at the same time, the first wins.
void MakePrivateFile(const std::filesystem::path& path, std::string_view text);
// Only its owner has access, even if the folder existed before.
void MakePrivateFolder(const std::filesystem::path& path);

}  // namespace base
