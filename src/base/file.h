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

}  // namespace base
