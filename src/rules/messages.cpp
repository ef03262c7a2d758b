#include "rules/messages.h"

#include <fmt/format.h>

#include "base/error.h"

namespace rules {

std::vector<std::uint8_t> CompressionHelper::CompressBytes(std::span<const std::uint8_t> bytes) {
  return base::CompressBrotli(bytes);
}

std::vector<std::uint8_t> CompressionHelper::DecompressBytes(std::span<const std::uint8_t> bytes) {
  auto expanded = base::DecompressBrotli(bytes);
  if (!expanded) throw base::Error(fmt::format("{} bytes that do not expand", bytes.size()));
  return std::move(*expanded);
}

std::vector<std::uint8_t> CompressionHelper::CreateCompressedPatches(std::string_view previous, std::string_view next) {
  return CompressBytes(base::AsBytes(base::MakeTextPatches(previous, next)));
}

base::PatchedText CompressionHelper::ApplyCompressedPatches(std::string_view previous,
                                                            std::span<const std::uint8_t> patches) {
  return base::ApplyTextPatches(previous, base::AsText(DecompressBytes(patches)));
}

std::vector<std::uint8_t> EncodeAction(SimAction action) {
  const auto number = static_cast<std::uint32_t>(action.Value);
  std::vector<std::uint8_t> bytes;
  for (int shift = 0; shift < 32; shift += 8) bytes.push_back(static_cast<std::uint8_t>(number >> shift));
  return bytes;
}

SimAction DecodeAction(std::span<const std::uint8_t> bytes) {
  if (bytes.size() < 4) throw base::Error(fmt::format("An action of {} bytes", bytes.size()));
  std::uint32_t number = 0;
  for (int index = 3; index >= 0; --index) number = number << 8 | bytes[static_cast<std::size_t>(index)];
  return {static_cast<std::int32_t>(number)};
}

}  // namespace rules
