#include "base/file.h"

#include <array>
#include <fmt/format.h>
#include <fstream>
#include <system_error>
#include <unistd.h>

#include "base/error.h"

namespace base {
namespace {

void WriteWhole(const std::filesystem::path& path, std::string_view text,
                bool (*putInPlace)(const char* draft, const char* place)) {
  if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path());
  std::string draft = path.string() + ".XXXXXX";
  // Creates it readable for its owner alone.
  const int file = mkstemp(draft.data());
  const bool isWritten = file >= 0 && write(file, text.data(), text.size()) == static_cast<ssize_t>(text.size());
  if (file >= 0) close(file);
  const bool isInPlace = isWritten && putInPlace(draft.c_str(), path.c_str());
  const int failure = errno;
  if (file >= 0) unlink(draft.c_str());
  if (isInPlace) return;
  throw Error(fmt::format("{} can't be written: {}", path.string(), std::generic_category().message(failure)));
}

}  // namespace

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
  std::filebuf file;
  if (!file.open(path, std::ios::in | std::ios::binary)) return std::nullopt;
  std::string text;
  std::array<char, 1 << 14> block;
  while (const auto count = file.sgetn(block.data(), block.size())) text.append(block.data(), block.data() + count);
  return text;
}

void WritePrivateFile(const std::filesystem::path& path, std::string_view text) {
  WriteWhole(path, text, [](const char* draft, const char* place) { return rename(draft, place) == 0; });
}

void MakePrivateFile(const std::filesystem::path& path, std::string_view text) {
  WriteWhole(path, text,
             [](const char* draft, const char* place) { return link(draft, place) == 0 || errno == EEXIST; });
}

void MakePrivateFolder(const std::filesystem::path& path) {
  std::filesystem::create_directories(path);
  std::filesystem::permissions(path, std::filesystem::perms::owner_all);
}

}  // namespace base
