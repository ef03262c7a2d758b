#include "base/json_file.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace base {
namespace {

struct Level {
  int Number = 0;
  std::vector<int> Rewards;
};
BOOST_DESCRIBE_STRUCT(Level, (), (Number, Rewards))

TEST(JsonFileTest, ErrorsNameFileLineAndMember) {
  struct Case {
    const char* text;
    const char* problem;
  };
  const std::filesystem::path path = std::filesystem::path(testing::TempDir()) / "romme" / "levels.json";
  std::filesystem::create_directories(path.parent_path());
  for (const Case& test :
       {Case{"[\n  {\"Number\": 1, \"Rewards\": []},\n  {\"Number\": 2,\n   \"Rewards\": [3,\n \"x\\\"\"]}\n]",
             "romme/levels.json:5: [1].Rewards[1]: not a whole number"},
        Case{"[{}, {\n\"Number\": {} }]", "romme/levels.json:2: [1].Number: not a whole number"},
        Case{"[{\n\n\"Numbr\": 1}]", "romme/levels.json:3: [0].Numbr: unknown member"},
        Case{"{}", "romme/levels.json:1: not a list"},
        Case{"[\n{\"Number\": }]", "romme/levels.json:2: Not JSON: syntax error"}}) {
    std::ofstream(path) << test.text;
    try {
      ReadJsonFile<std::vector<Level>>(path);
      ADD_FAILURE() << test.text;
    } catch (const JsonError& error) {
      EXPECT_STREQ(error.what(), test.problem);
    }
  }
  std::ofstream(path) << R"([{"Number": 1}, {"Rewards": [2, 3]}])";
  EXPECT_EQ(ReadJsonFile<std::vector<Level>>(path).at(1).Rewards, (std::vector{2, 3}));
  std::filesystem::remove(path);
  EXPECT_THROW(ReadJsonFile<std::vector<Level>>(path), JsonError);
}

}  // namespace
}  // namespace base
