#include "base/file.h"

#include <fmt/format.h>
#include <fstream>
#include <iterator>
#include <system_error>
#include <unistd.h>

#include "base/error.h"

namespace base {

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) return std::nullopt;
  return std::string(std::istreambuf_iterator<char>(file), {});
}

void WritePrivateFile(const std::filesystem::path& path, std::string_view text) {
  if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path());
  std::string draft = path.string() + ".XXXXXX";
  // Made readable for its owner alone.
  const int file = mkstemp(draft.data());
  const bool isWritten = file >= 0 && write(file, text.data(), text.size()) == static_cast<ssize_t>(text.size());
  if (file >= 0) close(file);
  if (isWritten && rename(draft.c_str(), path.c_str()) == 0) return;

  const int failure = errno;
  if (file >= 0) unlink(draft.c_str());
  throw Error(fmt::format("{} can't be written: {}", path.string(), std::generic_category().message(failure)));
}

}  // namespace base
