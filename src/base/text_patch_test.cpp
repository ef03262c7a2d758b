#include "base/text_patch.h"

#include <gtest/gtest.h>
#include <random>

#include "base/text_diff.h"

namespace base {
namespace {

TEST(TextPatchTest, WritesPositionsInUtf16UnitsWithContext) {
  const std::string patches = MakeTextPatches("😀 äöü: zwei Karten", "😀 äöü: drei Karten");
  EXPECT_EQ(patches, "@@ -5,10 +5,10 @@\n %C3%B6%C3%BC: \n-zw\n+dr\n ei K\n");
  EXPECT_EQ(ApplyTextPatches("😀 äöü: zwei Karten", patches).text, "😀 äöü: drei Karten");
}

TEST(TextPatchTest, ReadsWhatOthersWrite) {
  const std::string patches =
      "@@ -21,18 +22,17 @@\n jump\n-s\n+ed\n  over \n-the\n+a\n %0alaz\n@@ -1,3 +1,4 @@\n+%c3%9C\n The\n";
  const PatchedText patched = ApplyTextPatches("The quick brown fox jumps over the\nlazy dog.", patches);
  EXPECT_EQ(patched.text, "ÜThe quick brown fox jumped over a\nlazy dog.");
  EXPECT_TRUE(patched.AllFitted());
}

TEST(TextPatchTest, PatchesATextThatDiffersALittleAndReportsWhatFitsNowhere) {
  const std::string before = "{\"hand\":[1,2,3],\"name\":\"Jörg\",\"points\":120,\"open\":false}";
  const std::string after = "{\"hand\":[1,3],\"name\":\"Jörg\",\"points\":131,\"open\":false}";
  const std::string patches = MakeTextPatches(before, after);
  const PatchedText moved = ApplyTextPatches("{\"id\":\"ÄÖ\"," + before.substr(1), patches);
  EXPECT_EQ(moved.text, "{\"id\":\"ÄÖ\"," + after.substr(1));
  EXPECT_TRUE(moved.AllFitted());

  const std::string stranger(200, '#');
  const PatchedText refused = ApplyTextPatches(stranger, patches);
  EXPECT_EQ(refused.text, stranger);
  EXPECT_FALSE(refused.AllFitted());
}

TEST(TextPatchTest, RefusesMalformedPatches) {
  for (const char* broken : {"x", "@@ -1 @@", "@@ -a +1 @@\n+a", "@@ -1,2 +1,2 @@\n+%C", "@@ -1,2 +1,2 @@\n+%ZZ",
                             "@@ -99999999999999999999 +1 @@\n+a", "+a", "@@ -1 +@@", "@@ -1,2 +1,2 @@\n?"}) {
    EXPECT_THROW(ApplyTextPatches("text", broken), TextPatchError) << broken;
  }
  EXPECT_EQ(ApplyTextPatches("text", "").text, "text");
}

// Random edits of random texts, short and long, with letters that take two UTF-16 units.
TEST(TextPatchTest, EveryChangeFindsItsWayBack) {
  std::mt19937 random{7};
  const std::string letters[] = {"a", "b", "c", "\n", "ä", "€", "😀", "%", "+", "1"};
  const auto write = [&](std::size_t length) {
    std::string text;
    for (std::size_t index = 0; index < length; ++index) text += letters[random() % std::size(letters)];
    return text;
  };
  for (int round = 0; round < 400; ++round) {
    std::vector<std::string> parts;
    for (int part = 0; part < 6; ++part) parts.push_back(write(random() % (round % 4 == 0 ? 120 : 12)));
    std::string before;
    std::string after;
    for (const std::string& part : parts) {
      if (random() % 4 != 0) before += part;
      if (random() % 4 != 0) after += part;
    }
    const std::string patches = MakeTextPatches(before, after);
    const PatchedText patched = ApplyTextPatches(before, patches);
    ASSERT_EQ(patched.text, after) << "before: " << before << "\npatches: " << patches;
    ASSERT_TRUE(patched.AllFitted());
  }
}

}  // namespace
}  // namespace base
