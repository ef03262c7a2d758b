#include <fstream>
#include <gtest/gtest.h>
#include <iterator>
#include <map>
#include <regex>
#include <set>

#include "base/json.h"

namespace shell {
namespace {

using Texts = std::map<std::string, std::vector<std::string>>;

Texts Read(const std::string& language) {
  std::ifstream stream{std::string{ASSET_FOLDER} + "/texts/" + language + ".json"};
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
TEST(TextsTest, EveryLanguageSaysTheSameThings) {
  const Texts german = Read("de");
  const Texts english = Read("en");
  ASSERT_FALSE(german.empty());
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

}  // namespace
}  // namespace shell
