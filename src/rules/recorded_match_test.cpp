#include "rules/recorded_match.h"

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include "base/error.h"

namespace rules {
namespace {

TEST(RecordedMatch, ComesBackFromItsFile) {
  const auto file = std::filesystem::temp_directory_path() / fmt::format("recorded-{}.match", ::getpid());
  RecordedMatch match;
  match.Match.PlayerOrder = {"anna", "ben"};
  match.Steps.push_back({.Index = 0, .TargetPlayerIndex = 0, .Messages = {{1, 2}, {}}, .MoveInstant = true});
  WriteRecordedMatch(file, match);
  const RecordedMatch read = ReadRecordedMatch(file);
  EXPECT_EQ(base::ToJson(read), base::ToJson(match));
  std::filesystem::remove(file);
  EXPECT_THROW(ReadRecordedMatch(file), base::Error);
}

}  // namespace
}  // namespace rules
