#include "base/codec.h"

#include <algorithm>
#include <brotli/decode.h>
#include <brotli/encode.h>
#include <memory>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>

#include "base/error.h"

namespace base {
namespace {

template <std::size_t Size>
std::array<std::uint8_t, Size> Digest(const EVP_MD* kind, std::span<const std::uint8_t> bytes) {
  std::array<std::uint8_t, Size> digest{};
  if (EVP_Digest(bytes.data(), bytes.size(), digest.data(), nullptr, kind, nullptr) != 1) throw Error("No digest");
  return digest;
}

// How many bytes a letter takes that begins with this one; 0 if none does.
std::size_t LengthOfLetter(unsigned char lead) {
  if (lead < 0x80) return 1;
  if (lead < 0xC2) return 0;
  if (lead < 0xE0) return 2;
  if (lead < 0xF0) return 3;
  return lead < 0xF5 ? 4 : 0;
}

}  // namespace

std::string ToBase64(std::span<const std::uint8_t> bytes) {
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
  const int length =
      EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), bytes.data(), static_cast<int>(bytes.size()));
  text.resize(static_cast<std::size_t>(length));
  return text;
}

std::optional<Bytes> FromBase64(std::string_view text) {
  if (text.size() % 4 != 0) return std::nullopt;
  const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
  const std::string_view letters = text.substr(0, text.size() - padding);
  const bool valid = std::all_of(letters.begin(), letters.end(), [](char letter) {
    return (letter >= 'A' && letter <= 'Z') || (letter >= 'a' && letter <= 'z') || (letter >= '0' && letter <= '9') ||
           letter == '+' || letter == '/';
  });
  if (!valid) return std::nullopt;
  Bytes bytes(text.size() / 4 * 3);
  if (text.empty()) return bytes;
  const int length =
      EVP_DecodeBlock(bytes.data(), reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
  if (length < 0) return std::nullopt;
  bytes.resize(bytes.size() - padding);
  return bytes;
}

std::string ToHex(std::span<const std::uint8_t> bytes) {
  constexpr std::string_view Digits = "0123456789abcdef";
  std::string text;
  text.reserve(bytes.size() * 2);
  for (const std::uint8_t byte : bytes) {
    text += Digits[byte >> 4];
    text += Digits[byte & 15];
  }
  return text;
}

std::array<std::uint8_t, 16> Md5(std::span<const std::uint8_t> bytes) {
  return Digest<16>(EVP_md5(), bytes);
}
std::array<std::uint8_t, 32> Sha256(std::span<const std::uint8_t> bytes) {
  return Digest<32>(EVP_sha256(), bytes);
}

std::array<std::uint8_t, 32> HmacSha256(std::span<const std::uint8_t> key, std::span<const std::uint8_t> bytes) {
  std::array<std::uint8_t, 32> digest{};
  if (!HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), bytes.data(), bytes.size(), digest.data(),
            nullptr)) {
    throw Error("No digest");
  }
  return digest;
}

Bytes RandomBytes(std::size_t count) {
  Bytes bytes(count);
  if (RAND_bytes(bytes.data(), static_cast<int>(count)) != 1) throw Error("No random bytes");
  return bytes;
}

Bytes CompressBrotli(std::span<const std::uint8_t> bytes, int quality) {
  std::size_t size = std::max<std::size_t>(BrotliEncoderMaxCompressedSize(bytes.size()), 64);
  Bytes compressed(size);
  if (!BrotliEncoderCompress(quality, BROTLI_DEFAULT_WINDOW, BROTLI_MODE_GENERIC, bytes.size(), bytes.data(), &size,
                             compressed.data())) {
    throw Error("Brotli failed");
  }
  compressed.resize(size);
  return compressed;
}

std::optional<Bytes> DecompressBrotli(std::span<const std::uint8_t> bytes, std::size_t limit) {
  const std::unique_ptr<BrotliDecoderState, decltype(&BrotliDecoderDestroyInstance)> decoder{
      BrotliDecoderCreateInstance(nullptr, nullptr, nullptr), &BrotliDecoderDestroyInstance};
  if (!decoder) throw Error("No memory for Brotli");

  Bytes expanded(std::min(limit, std::max<std::size_t>(bytes.size() * 6, 1024)));
  std::size_t done = 0;
  std::size_t inputLeft = bytes.size();
  const std::uint8_t* input = bytes.data();
  for (;;) {
    std::size_t outputLeft = expanded.size() - done;
    std::uint8_t* output = expanded.data() + done;
    const auto result = BrotliDecoderDecompressStream(decoder.get(), &inputLeft, &input, &outputLeft, &output, nullptr);
    done = expanded.size() - outputLeft;
    if (result == BROTLI_DECODER_RESULT_SUCCESS) break;
    if (result != BROTLI_DECODER_RESULT_NEEDS_MORE_OUTPUT || expanded.size() >= limit) return std::nullopt;
    expanded.resize(std::min(limit, expanded.size() * 2));
  }
  if (inputLeft != 0) return std::nullopt;
  expanded.resize(done);
  return expanded;
}

std::u32string ToLetters(std::string_view text) {
  std::u32string letters;
  letters.reserve(text.size());
  for (std::size_t index = 0; index < text.size();) {
    const auto lead = static_cast<unsigned char>(text[index]);
    const std::size_t length = LengthOfLetter(lead);
    char32_t code = length > 1 ? lead & (0x7Fu >> length) : lead;
    std::size_t used = 1;
    for (; used < length && index + used < text.size(); ++used) {
      const auto next = static_cast<unsigned char>(text[index + used]);
      if ((next & 0xC0) != 0x80) break;
      code = code << 6 | (next & 0x3Fu);
    }
    constexpr char32_t Smallest[] = {0, 0, 0x80, 0x800, 0x10000};
    const bool isValid =
        used == length && code >= Smallest[length] && code <= 0x10FFFF && (code < 0xD800 || code >= 0xE000);
    letters += isValid ? code : 0xFFFD;
    index += used;
  }
  return letters;
}

std::string FromLetters(std::u32string_view letters) {
  std::string bytes;
  bytes.reserve(letters.size());
  for (const char32_t code : letters) {
    if (code < 0x80) {
      bytes += static_cast<char>(code);
      continue;
    }
    const int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
    constexpr unsigned Lead[] = {0, 0xC0, 0xE0, 0xF0};
    bytes += static_cast<char>(Lead[more] | (code >> (6 * more)));
    for (int rest = more - 1; rest >= 0; --rest) bytes += static_cast<char>(0x80 | ((code >> (6 * rest)) & 0x3F));
  }
  return bytes;
}

std::u16string ToUtf16(std::string_view text) {
  return ToUtf16(ToLetters(text));
}

std::u16string ToUtf16(std::u32string_view letters) {
  std::u16string units;
  units.reserve(letters.size());
  for (const char32_t letter : letters) {
    if (letter >= 0x10000) {
      units += static_cast<char16_t>(0xD7C0 + (letter >> 10));
      units += static_cast<char16_t>(0xDC00 + (letter & 0x3FF));
    } else {
      units += static_cast<char16_t>(letter);
    }
  }
  return units;
}

std::string FromUtf16(std::u16string_view text) {
  std::u32string letters;
  letters.reserve(text.size());
  for (std::size_t index = 0; index < text.size(); ++index) {
    char32_t code = text[index];
    const bool lead = code >= 0xD800 && code < 0xDC00;
    if (lead && index + 1 < text.size() && text[index + 1] >= 0xDC00 && text[index + 1] < 0xE000) {
      code = 0x10000 + ((code - 0xD800) << 10) + (text[++index] - 0xDC00u);
    } else if (code >= 0xD800 && code < 0xE000) {
      code = 0xFFFD;
    }
    letters += code;
  }
  return FromLetters(letters);
}

}  // namespace base
