#include "base/identity.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "base/codec.h"
#include "base/error.h"

namespace base {
namespace {

std::uint32_t SumOf(std::string_view text) {
  std::uint32_t sum = 0;
  for (const char16_t unit : ToUtf16(text)) sum = sum * 31 + unit;
  return sum;
}

std::int32_t Bucket(std::uint64_t value, std::int32_t upperBound) {
  return upperBound < 1 ? 0 : static_cast<std::int32_t>(value % static_cast<std::uint64_t>(upperBound));
}

}  // namespace

std::int32_t UniformHashingAlgorithm::GetHash(std::string_view text, std::int32_t upperBound) {
  return Bucket(SumOf(text) & 0x7FFF'FFFFu, upperBound);
}

std::int32_t UniformHashingAlgorithm::GetHashLegacy(std::string_view text, std::int32_t upperBound) {
  return Bucket(SumOf(text), upperBound);
}

std::int32_t UniformHashingAlgorithm::GetSha256(std::string_view text, std::int32_t upperBound) {
  std::string ascii;
  for (const char16_t unit : ToUtf16(text)) ascii += unit < 0x80 ? static_cast<char>(unit) : '?';
  const auto digest = Sha256(AsBytes(ascii));
  std::uint64_t value = 0;
  for (std::size_t index = 8; index-- > 0;) value = value << 8 | digest[index];
  return Bucket(value, upperBound);
}

std::string Nonce::Generate(int size) {
  if (size < 0) throw Error("A nonce can't have a negative size");
  Bytes bytes = RandomBytes(static_cast<std::size_t>(size));
  for (std::uint8_t& byte : bytes) {
    while (byte == 0) byte = RandomBytes(1).front();
  }
  return ToBase64(bytes);
}

std::string Environment::GetLocalUsername() {
  const char* home = std::getenv("HOME");
  return home ? std::filesystem::path{home}.filename().string() : std::string{};
}

std::string Environment::GetLocale() {
  for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* value = std::getenv(variable);
    if (value && *value) return value;
  }
  return "";
}

}  // namespace base
