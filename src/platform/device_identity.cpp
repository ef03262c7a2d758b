#include "platform/device_identity.h"

#include <fstream>

#include "base/codec.h"
#include "base/file.h"
#include "base/guid.h"
#include "base/log.h"

namespace platform {
namespace {

std::string ReadLine(const std::filesystem::path& path) {
  std::ifstream file{path};
  std::string line;
  std::getline(file, line);
  return line;
}

}  // namespace

const std::string& SessionId() {
  static const std::string id = base::Guid::New().ToText();
  return id;
}

std::string LocalDeviceIdentity::GetDeviceId() {
  const std::filesystem::path path = dataFolder / "device_id";
  if (std::string known = ReadLine(path); !known.empty()) return known;
  // A disk that was full may have left an empty file.
  if (std::filesystem::exists(path) && std::filesystem::is_empty(path)) std::filesystem::remove(path);
  base::MakePrivateFile(path, base::ToHex(base::RandomBytes(8)));
  return ReadLine(path);
}

std::optional<std::int32_t> LocalDeviceIdentity::GetSignatureHash() {
  base::LogInfo("Android signature hash: {}", "");
  return {};
}

}  // namespace platform
