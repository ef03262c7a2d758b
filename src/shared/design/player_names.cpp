#include "shared/design/player_names.h"

#include <algorithm>
#include <cctype>
#include <fmt/format.h>

#include "base/codec.h"
#include "base/identity.h"
#include "shared/config/markets.h"

namespace shared {
namespace {

// Control characters, the non-breaking space and the soft hyphen.
bool IsInvisible(char16_t letter) {
  return (letter >= 0x7F && letter <= 0xA0) || letter == 0xAD;
}

bool IsAllowed(char16_t letter) {
  constexpr std::u16string_view others = u"-äöüÄÖÜÀàÂâÇçÉéÈèÊêËëÎîÏïÔôÙùÛûÜü";
  if (IsInvisible(letter)) return false;
  return (letter >= u'a' && letter <= u'z') || (letter >= u'A' && letter <= u'Z') ||
         (letter >= u'0' && letter <= u'9') || (letter >= u'_' && letter <= u'ß') ||
         others.find(letter) != std::u16string_view::npos;
}

std::string_view PrefixFor(std::string_view language) {
  if (language == "German") return "Gast_";
  if (language == "French") return "Invité_";
  if (language == "Italian") return "Ospite_";
  return "Guest_";
}

}  // namespace

bool PlayerNameConstants::MatchesPlayerNameRegex(std::string_view name) {
  const std::u16string letters = base::ToUtf16(name);
  return std::all_of(letters.begin(), letters.end(), IsAllowed);
}

bool PlayerNameConstants::IsAllowedPlayerName(std::string_view name) {
  const auto length = static_cast<int>(base::ToUtf16(name).size());
  return length >= MinChars && length <= MaxChars && MatchesPlayerNameRegex(name);
}

std::string_view PlayerNameConstants::GetLanguage(std::string country) {
  std::transform(country.begin(), country.end(), country.begin(),
                 [](unsigned char letter) { return static_cast<char>(std::tolower(letter)); });
  if (country == CountryCodes::DE || country == CountryCodes::AT || country == CountryCodes::CH) return "German";
  if (country == CountryCodes::FR) return "French";
  if (country == CountryCodes::IT) return "Italian";
  return "English";
}

std::string PlayerNameConstants::GetGuestPlayerName(const std::string& userId, const std::string& countryCode) {
  return fmt::format("{}{:04}", PrefixFor(GetLanguage(countryCode)),
                     base::UniformHashingAlgorithm::GetHash(userId, MaxRandomNumber));
}

}  // namespace shared
