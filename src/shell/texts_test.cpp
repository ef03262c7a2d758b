#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <iterator>
#include <map>
#include <regex>
#include <set>

#include "base/json.h"
#include "shared/design/player_regions.h"

namespace shell {
namespace {

using Texts = std::map<std::string, std::vector<std::string>>;

const std::filesystem::path Folder = std::filesystem::path{ASSET_FOLDER} / "texts";

Texts Read(const std::filesystem::path& file) {
  std::ifstream stream{file};
  return base::FromJson<Texts>(std::string{std::istreambuf_iterator<char>{stream}, {}});
}

std::set<std::string> PlaceholdersOf(const std::vector<std::string>& forms) {
  static const std::regex placeholder{R"(\{\d+[^}]*\})"};
  std::set<std::string> found;
  for (const std::string& form : forms) {
    found.insert(std::sregex_token_iterator{form.begin(), form.end(), placeholder}, {});
  }
  return found;
}

// A text that one language lacks shows its bare key to the player; a lost placeholder swallows a number.
void ExpectSameTexts(const std::filesystem::path& folder) {
  const Texts german = Read(folder / "de.json");
  const Texts english = Read(folder / "en.json");
  ASSERT_FALSE(german.empty()) << folder;
  for (const auto& [key, forms] : german) {
    ASSERT_FALSE(forms.empty()) << key;
    const auto translated = english.find(key);
    if (translated == english.end()) {
      ADD_FAILURE() << key << " is missing in English";
      continue;
    }
    EXPECT_EQ(PlaceholdersOf(forms), PlaceholdersOf(translated->second)) << key;
  }
  for (const auto& [key, forms] : english) EXPECT_TRUE(german.contains(key)) << key << " is missing in German";
}

TEST(TextsTest, EveryLanguageSaysTheSameThings) {
  ExpectSameTexts(Folder);
}

TEST(TextsTest, GamesOnlyRewordWhatAllOfThemSay) {
  const Texts ofAll = Read(Folder / "de.json");
  for (const auto& entry : std::filesystem::directory_iterator{Folder}) {
    if (!entry.is_directory()) continue;
    ExpectSameTexts(entry.path());
    for (const auto& [key, forms] : Read(entry.path() / "de.json")) {
      const auto found = ofAll.find(key);
      ASSERT_NE(found, ofAll.end()) << entry.path() << ": " << key;
      EXPECT_EQ(PlaceholdersOf(forms), PlaceholdersOf(found->second)) << entry.path() << ": " << key;
    }
  }
}

TEST(TextsTest, EveryRegionHasAName) {
  const Texts texts = Read(Folder / "de.json");
  for (const std::string& region : shared::PlayerRegions::AllRegions())
    for (const char* length : {"Region.Full.", "Region.Short."}) EXPECT_TRUE(texts.contains(length + region)) << region;
}

}  // namespace
}  // namespace shell
