#include "base/collections.h"

#include <gtest/gtest.h>
#include <map>
#include <string>
#include <vector>

namespace base {
namespace {

// Always draws the highest number and counts its draws.
struct Highest {
  int draws = 0;
  int Next(int upper) {
    ++draws;
    return upper - 1;
  }
};

struct Lowest {
  int Next(int) { return 0; }
};

TEST(CollectionsTest, FindsAndCompares) {
  const std::vector<int> numbers{3, 7, 9, 7};
  const auto isSeven = [](int number) { return number == 7; };
  EXPECT_EQ(TryGetFirst(numbers, isSeven), &numbers[1]);
  EXPECT_EQ(TryGetFirst(numbers, [](int) { return false; }), nullptr);
  EXPECT_EQ(FindIndex(numbers, isSeven), 1);
  EXPECT_EQ(FindIndex(std::vector<int>{}, isSeven), -1);
  EXPECT_TRUE(ContainsAll(numbers, std::vector<int>{9, 3}));
  EXPECT_FALSE(ContainsAll(numbers, std::vector<int>{9, 4}));
  EXPECT_EQ(ToItemString(numbers), "∑: 4 [3, 7, 9, 7]");
  EXPECT_EQ(ToItemString(std::vector<int>{}), "∑: 0 []");
}

TEST(CollectionsTest, MovesOneItem) {
  const struct {
    int from, to;
    const char* result;
    bool moved;
  } cases[] = {{0, 2, "bcad", true},  {3, 0, "dabc", true},   {1, 1, "abcd", false},
               {0, 4, "abcd", false}, {-1, 2, "abcd", false}, {4, 0, "abcd", false}};
  for (const auto& test : cases) {
    std::string letters = "abcd";
    EXPECT_EQ(MoveItem(letters, test.from, test.to), test.moved);
    EXPECT_EQ(letters, test.result);
  }
  std::vector<std::string> names{"anna", "ben", "carl", "ben"};
  EXPECT_TRUE(MoveItem(names, "ben", 0));
  EXPECT_EQ(names, (std::vector<std::string>{"ben", "anna", "carl", "ben"}));
  EXPECT_FALSE(MoveItem(names, "dora", 0));
}

TEST(CollectionsTest, ShufflesWithOneDrawForEachElement) {
  std::string letters = "abcd";
  Lowest lowest;
  Shuffle(letters, lowest);
  EXPECT_EQ(letters, "bcda");
  Highest highest;
  Shuffle(letters, highest);
  EXPECT_EQ(letters, "bcda");
  EXPECT_EQ(highest.draws, 4);
}

TEST(CollectionsTest, CountsAndTakes) {
  std::map<std::string, int> counts;
  CountToDictionary(counts, "wins", 2);
  EXPECT_EQ(CountToDictionary(counts, "wins", -2), 0);
  EXPECT_TRUE(counts.contains("wins"));
  std::vector<int> numbers{5, 6};
  EXPECT_EQ(RemoveAndReturnFirst(numbers), 5);
  EXPECT_EQ(RemoveAndReturnFirst(numbers), 6);
  EXPECT_EQ(RemoveAndReturnFirst(numbers), std::nullopt);
}

}  // namespace
}  // namespace base
