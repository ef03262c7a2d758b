#include <algorithm>
#include <cctype>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <iterator>
#include <map>
#include <memory>
#include <regex>
#include <set>

#include "base/file.h"
#include "base/json.h"
#include "rules/maumau/rule_set.h"
#include "rules/romme/rule_set.h"
#include "rules/skat/state.h"
#include "shared/config/shared_config.h"
#include "shared/design/player_regions.h"
#include "shell/texts/loca_keys.h"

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

// Finds quoted words that look like keys, and the defaults of view parameters: "{text|Generic.Close}".
std::vector<std::string> FindKeys(const std::filesystem::path& file) {
  const std::string text = base::ReadFile(file).value_or("");
  std::vector<std::string> found;
  for (auto start = text.find_first_of("\"|"); start != text.npos; start = text.find_first_of("\"|", start + 1)) {
    const auto isOfKey = [](unsigned char letter) { return std::isalnum(letter) || std::strchr("_.-", letter); };
    const auto end = std::find_if_not(text.begin() + static_cast<std::ptrdiff_t>(start) + 1, text.end(), isOfKey);
    const std::string word{text.begin() + static_cast<std::ptrdiff_t>(start) + 1, end};
    const bool isQuoted = end != text.end() && (*end == '"' || *end == '}');
    if (isQuoted && std::isupper(static_cast<unsigned char>(word[0])) && word.find('.') != word.npos)
      found.push_back(word);
  }
  return found;
}

// Code puts some keys together: "TableGroup." and an id, or a group and "Pass.Contra".
bool IsPartOfKey(const std::string& word, const Texts& texts) {
  const auto next = texts.lower_bound(word);
  if (next != texts.end() && next->first.starts_with(word)) {
    return next->first == word || word.ends_with('.') || word.ends_with('_') || next->first[word.size()] == '.';
  }
  return std::any_of(texts.begin(), texts.end(), [&](const auto& text) { return text.first.ends_with('.' + word); });
}

TEST(TextsTest, ViewsAndCodeNameNoTextThatDoesNotExist) {
  const Texts texts = Read(Folder / "de.json");
  std::size_t count = 0;
  for (const char* folder : {ASSET_FOLDER "/views", "src", "apps"}) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator{folder}) {
      const std::string file = entry.path().string();
      const bool isOfTest = file.ends_with("_test.cpp") || entry.path().filename().string().starts_with("test_");
      // Libraries without texts, whose record members and file names look like keys.
      const bool isWithoutTexts = file.starts_with("src/shared/") || file.starts_with("src/engine/");
      if (!entry.is_regular_file() || isOfTest || isWithoutTexts) continue;
      for (const std::string& key : FindKeys(file)) {
        EXPECT_TRUE(IsPartOfKey(key, texts)) << file << ": " << key;
        ++count;
      }
    }
  }
  EXPECT_GT(count, 500u);
}

// The keys that are put together from what the design of a game offers.
std::set<std::string> KeysOf(const shared::SharedConfig& config) {
  using Keys = LocaKeyHelper;
  std::set<std::string> keys;
  for (const auto& item : *config.Inventory) keys.insert(Keys::GetItemNameKey(item.Id));
  for (const auto& trophy : *config.TrophyCollection) keys.insert(Keys::GetTrophyName(trophy.TrophyId));
  for (std::size_t rank = 1; rank <= config.VipRanks->size(); ++rank)
    keys.insert(Keys::GetVipRankNameKey(static_cast<int>(rank)));
  for (const auto& league : *config.Leagues)
    for (std::size_t division = 0; division < league.Divisions.size(); ++division)
      keys.insert(Keys::GetDivisionNameKey(league.LeagueId, static_cast<int>(division)));
  for (const auto& tournament : *config.Tournaments)
    for (const auto& game : tournament.Games) keys.insert(Keys::GetRuleSetNameKey(game.RuleSet));
  for (const auto& group : *config.EcoScalingGroups) {
    keys.insert(Keys::GetEcoScaleGroupBonusKey(group.EcoScalingGroupId));
    for (const auto& tier : group.Tiers)
      for (const auto& feature : tier.Features)
        keys.insert(Keys::GetEcoScaleFeatureNameKey(group.EcoScalingGroupId, feature.FeatureId));
  }

  std::map<int, std::string> chapters;
  for (const auto& album : *config.StickerAlbums) {
    keys.insert(Keys::GetStickerAlbumName(album.AlbumName));
    for (const auto& chapter : album.Chapters) {
      keys.insert(Keys::GetStickerChapterName(chapter.ChapterName));
      chapters[chapter.ChapterId] = chapter.ChapterName;
    }
  }
  for (const auto& album : *config.StickerList)
    for (const auto& sticker : album.Sticker)
      keys.insert(Keys::GetStickerName(chapters[sticker.ChapterId], sticker.StickerName));
  return keys;
}

template <class Groups>
std::set<std::string> KeysOfTables(const Groups& groups) {
  std::set<std::string> keys;
  for (const auto& group : groups) {
    for (const auto& table : group.Tables) {
      keys.insert(LocaKeyHelper::GetTableNameKey(group.TableGroupId, table.TableId));
      keys.insert(LocaKeyHelper::GetTableGroupTierNameKey(table.TableTier));
    }
  }
  return keys;
}

TEST(TextsTest, WhatTheDesignOffersHasAName) {
  const Texts texts = Read(Folder / "de.json");
  const auto expectTexts = [&](const std::set<std::string>& keys) {
    EXPECT_FALSE(keys.empty());
    for (const std::string& key : keys) EXPECT_TRUE(texts.contains(key)) << key;
  };
  const auto read = [](shared::GameId game) {
    return std::make_unique<shared::SharedConfig>(shared::DesignFolder{ASSET_FOLDER "/design", game});
  };
  const auto skat = read(shared::GameId::Skat), mauMau = read(shared::GameId::MauMau);
  const auto romme = read(shared::GameId::Romme), tarot = read(shared::GameId::Tarot);
  for (const auto* config : {skat.get(), mauMau.get(), romme.get(), tarot.get()}) expectTexts(KeysOf(*config));
  expectTexts(KeysOfTables(skat->SkatTableGroups()));
  expectTexts(KeysOfTables(mauMau->MauMauTableGroups()));
  expectTexts(KeysOfTables(romme->RommeTableGroups()));
  expectTexts(KeysOfTables(tarot->TarotTableGroups()));
}

TEST(TextsTest, EveryRuleSetHasAName) {
  const Texts texts = Read(Folder / "de.json");
  for (const auto& lookup : {skat::SkatRuleSet::RulesetLookup(), maumau::MauMauRuleSet::RulesetLookup(),
                             romme::RommeRuleSet::RulesetLookup()})
    for (const auto& [name, number] : lookup)
      EXPECT_TRUE(texts.contains(LocaKeyHelper::GetRuleSetNameKey(name))) << name;
}

// Normandy and Norway share the letters "NOR". No game offers both, and Tarot, which offers Normandy, has its own text.
TEST(TextsTest, RegionsWithTheSameLettersHaveDifferentNames) {
  const auto& countries = shared::PlayerRegions::Countries();
  for (const char* file : {"de.json", "en.json"}) {
    const Texts ofAll = Read(Folder / file);
    Texts ofTarot = Read(Folder / "tarot" / file);
    for (const std::string& region : shared::PlayerRegions::France()) {
      const std::string key = LocaKeyHelper::GetPlayerRegionFull(region);
      if (std::find(countries.begin(), countries.end(), region) != countries.end())
        EXPECT_TRUE(ofTarot.contains(key) && ofTarot[key] != ofAll.at(key)) << file << ": " << region;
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
