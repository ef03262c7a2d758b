#include "shared/design/player_names.h"

#include <gtest/gtest.h>

#include "shared/design/player_avatars.h"

namespace shared {
namespace {

TEST(PlayerNameTest, AllowsLettersOfTheRange) {
  const std::pair<const char*, bool> cases[] = {{"Anna", true},
                                                {"Jörg_7", true},
                                                {"a|`ß", true},
                                                {"abc", true},
                                                {"ab", false},
                                                {"", false},
                                                {"Anna B", false},
                                                {"Karl-Heinz", true},
                                                {"\u00A1\u00A9\u00AE", true},
                                                {"\u00A0\u00A0\u00A0", false},
                                                {"An\u00ADna", false},
                                                {"An\x7Fna", false},
                                                {"An\u0085na", false},
                                                {"ŁukaszX", false},
                                                {"abcdefghijklmno", true},
                                                {"abcdefghijklmnop", false}};
  for (const auto& [name, allowed] : cases) EXPECT_EQ(PlayerNameConstants::IsAllowedPlayerName(name), allowed) << name;
  EXPECT_TRUE(PlayerNameConstants::MatchesPlayerNameRegex(""));
}

TEST(PlayerNameTest, GuestsHaveANumberOfTheirOwn) {
  EXPECT_EQ(PlayerNameConstants::GetGuestPlayerName("abc", "DE"), "Gast_6354");
  EXPECT_EQ(PlayerNameConstants::GetGuestPlayerName("abc", "fr"), "Invité_6354");
  EXPECT_EQ(PlayerNameConstants::GetGuestPlayerName("", ""), "Guest_0000");
}

TEST(PlayerRegionsTest, AllRegionsLeaveOutTheStatesOfTheUsa) {
  EXPECT_EQ(PlayerRegions::AllRegions().size(), 68u);
  EXPECT_EQ(PlayerRegions::AllRegions()[1], "OG");
}

TEST(PlayerAvatarsTest, NobodyGetsAFaceThatIsTakenAsLongAsOthersAreFree) {
  const PlayerAvatars avatars{GameId::Skat};
  EXPECT_EQ(FindFreeAvatar(avatars, "Avatar_Male_3", {"Avatar_Male_4"}), "Avatar_Male_3");
  EXPECT_EQ(FindFreeAvatar(avatars, "Avatar_Male_16", {"Avatar_Male_16", "Avatar_Male_1"}), "Avatar_Male_2");
  EXPECT_EQ(FindFreeAvatar(avatars, "Avatar_Female_1", avatars.GetAllAvatarIds()), "Avatar_Female_1");
  EXPECT_EQ(FindFreeAvatar(avatars, "https://faces/1", {"https://faces/1"}), "https://faces/1");
}

}  // namespace
}  // namespace shared
