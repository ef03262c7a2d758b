#pragma once

#include <string>
#include <string_view>

namespace shared {

struct PlayerNameConstants {
  // Limits for the length of a name that the player chooses.
  static constexpr int MinChars = 3;
  static constexpr int MaxChars = 15;
  static constexpr int MaxRandomNumber = 10'000;
  // "_-ß" is a range: it also allows all visible characters between these two.
  static constexpr const char* PlayerNameRegex = "^[a-zA-Z0-9_-ßäöüÄÖÜÀàÂâÇçÉéÈèÊêËëÎîÏïÔôÙùÛûÜü-]*$";

  // Checks the characters, not the length.
  static bool MatchesPlayerNameRegex(std::string_view name);
  static bool IsAllowedPlayerName(std::string_view name);

  // The language of players' names in a country: "German" for "DE". The country code may be empty.
  static std::string_view GetLanguage(std::string country);
  // "Gast_0042": the same for a user at all times. The country code may be empty.
  static std::string GetGuestPlayerName(const std::string& userId, const std::string& countryCode);
};

}  // namespace shared
