#pragma once

#include <string>
#include <string_view>

namespace shared {

struct PlayerNameConstants {
  // Bounds of a name that the player chooses, in letters.
  static constexpr int MinChars = 3;
  static constexpr int MaxChars = 15;
  static constexpr int MaxRandomNumber = 10'000;
  // "_-ß" is a range: all letters between these two that can be seen are allowed as well.
  static constexpr const char* PlayerNameRegex = "^[a-zA-Z0-9_-ßäöüÄÖÜÀàÂâÇçÉéÈèÊêËëÎîÏïÔôÙùÛûÜü-]*$";

  // Whether all letters are allowed; the length is another question.
  static bool MatchesPlayerNameRegex(std::string_view name);
  static bool IsAllowedPlayerName(std::string_view name);

  // In which players of a country have their names: "German" for "DE". The country code may be empty.
  static std::string_view GetLanguage(std::string country);
  // "Gast_0042": the same for a user at all times. The country code may be empty.
  static std::string GetGuestPlayerName(const std::string& userId, const std::string& countryCode);
};

}  // namespace shared
