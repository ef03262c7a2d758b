#include <gtest/gtest.h>

#include "base/error.h"
#include "shared/config/config_value.h"
#include "shared/config/shared_config.h"

namespace shared {
namespace {

constexpr const char* LimitId = "c57d2e7b-bb55-48ed-a2cb-2400f6767169";
constexpr const char* NamesId = "00000000-0000-0000-0000-000000000001";

struct Config {
  ConfigValue<int> Limit{3, LimitId};
  HardcodedConfigValue<std::vector<std::string>> Names{{}, NamesId};
};

base::Guid Id(const char* text) {
  return base::Guid::Parse(text).value();
}

TEST(ConfigManagerTest, FirstTagWithAnOverrideWinsAndDefaultIsTheLastResort) {
  struct Case {
    const char* tags;
    std::vector<const char*> overridden;
    int value;
    std::optional<std::string> foundUnder;
  };
  // The override under "a" is 1, under "b" 2, under "default" 9.
  const std::map<std::string, std::string> texts{{"a", "1"}, {"b", "2"}, {"default", "9"}};
  for (const Case& test : {Case{"a,b", {"b", "default"}, 2, "a,b"}, Case{"b,a", {"a", "b"}, 2, "b,a"},
                           Case{"a", {"default"}, 9, "default"}, Case{"a", {"b"}, 3, std::nullopt},
                           Case{"a, b", {"b"}, 3, std::nullopt}, Case{"default", {}, 3, std::nullopt}}) {
    ConfigManagerOf<Config> manager;
    for (const char* tag : test.overridden) manager.Override(Id(LimitId), texts.at(tag), "0123456789abcdef", tag);
    const auto config = manager.CreateConfig(test.tags);
    EXPECT_EQ(config->Limit.Value, test.value) << test.tags;
    EXPECT_EQ(config->Limit.Tags, test.foundUnder) << test.tags;
    EXPECT_EQ(config->Limit.Revision.ToText(), test.foundUnder ? "0123456" : "__SRC__");
  }
}

TEST(ConfigManagerTest, KnowsItsValuesInTheOrderOfTheClass) {
  ConfigManagerOf<Config> manager;
  manager.Override(Id(LimitId), "5", "r1");
  const auto values = manager.GetConfigValues();
  ASSERT_EQ(values.size(), 2u);
  EXPECT_EQ(values[0].Id, Id(LimitId));
  EXPECT_TRUE(values[1].Hardcoded);
  EXPECT_EQ(manager.GetConfig(Id(LimitId), "x")->Revision, Revision{});
  EXPECT_TRUE(manager.GetConfigValues("x").empty());

  manager.CreateConfig();
  EXPECT_EQ(manager.GetConfig(Id(LimitId))->Revision.Hash, "r1");
}

TEST(ConfigManagerTest, ABrokenOverrideCostsOnlyItself) {
  ConfigManagerOf<Config> manager;
  manager.Override(Id(LimitId), "\"many\"", "r1");
  manager.Override(Id(NamesId), R"(["anna"])", "r1");
  const auto config = manager.CreateConfig();
  EXPECT_EQ(ToText(config->Limit), "3 (2400f6767169@__SRC__)");
  EXPECT_EQ(config->Names->size(), 1u);
}

TEST(ConfigManagerTest, OutsideOfABuildAValueShowsItsDefault) {
  const ConfigValue<int> alone{4, LimitId};
  EXPECT_EQ(ToText(alone), "4 (2400f6767169@__SRC__)");
  EXPECT_EQ(ToText(ConfigValue<int>{4}), "4 (____NO_ID___@__SRC__)");
}

TEST(ConfigManagerTest, RefusesAnIdentifierUsedTwice) {
  struct Twice {
    ConfigValue<int> First{1, LimitId};
    ConfigValue<int> Second{2, LimitId};
  };
  try {
    ConfigManagerOf<Twice> manager;
    FAIL();
  } catch (const base::Error& error) {
    EXPECT_EQ(error.what(), std::string("Duplicate config ID ") + LimitId);
  }
  EXPECT_EQ(ConfigManager::Building(), nullptr);
  EXPECT_THROW(ConfigValue<int>(1, "c57d2e7b"), base::Error);
}

TEST(SharedConfigTest, ReadsTheDesignOfEachGame) {
  for (const GameId game : {GameId::Skat, GameId::MauMau, GameId::Tarot, GameId::Romme}) {
    ConfigManagerOf<SharedConfig> manager(DesignFolder(ASSET_FOLDER "/design", game));
    EXPECT_EQ(manager.GetConfigValues().size(), 18u);
    const auto levels = manager.CreateConfig()->Levels;
    manager.Override(levels.Id, R"([{"XpToNextLevel": 7}])", "r1");
    EXPECT_EQ(manager.CreateConfig()->Levels->at(0).XpToNextLevel, 7);
    EXPECT_EQ(game == GameId::Romme, [&] {
      try {
        manager.CreateConfig()->RommeTableGroups();
        return true;
      } catch (const base::Error&) {
        return false;
      }
    }());
  }
}

}  // namespace
}  // namespace shared
