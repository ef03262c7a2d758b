#include "platform/device_identity.h"

#include <cstdlib>
#include <fmt/format.h>
#include <fstream>
#include <system_error>
#include <unistd.h>

#include "base/codec.h"
#include "base/error.h"
#include "base/log.h"

namespace platform {
namespace {

std::string ReadLine(const std::filesystem::path& path) {
  std::ifstream file{path};
  std::string line;
  std::getline(file, line);
  return line;
}

// A file that only its owner may read appears whole or not at all, also when two apps start at once: the first wins.
void WriteOnce(const std::filesystem::path& path, const std::string& text) {
  std::string draft = path.string() + ".XXXXXX";
  const int file = mkstemp(draft.data());
  const bool isWritten = file >= 0 && write(file, text.data(), text.size()) == static_cast<ssize_t>(text.size());
  if (file >= 0) close(file);
  const bool isLinked = isWritten && (link(draft.c_str(), path.c_str()) == 0 || errno == EEXIST);
  const int failure = errno;
  if (file >= 0) unlink(draft.c_str());
  if (!isLinked) {
    throw base::Error(
        fmt::format("The device id can't be kept in {}: {}", path.string(), std::generic_category().message(failure)));
  }
}

}  // namespace

std::string LocalDeviceIdentity::GetDeviceId() {
  const std::filesystem::path path = dataFolder / "device_id";
  if (std::string known = ReadLine(path); !known.empty()) return known;
  std::filesystem::create_directories(dataFolder);
  // A disk that was full may have left an empty file.
  if (std::filesystem::exists(path) && std::filesystem::is_empty(path)) std::filesystem::remove(path);
  WriteOnce(path, base::ToHex(base::RandomBytes(8)));
  return ReadLine(path);
}

std::optional<std::int32_t> LocalDeviceIdentity::GetSignatureHash() {
  base::LogInfo("Android signature hash: {}", "");
  return {};
}

}  // namespace platform
