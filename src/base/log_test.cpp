#include "base/log.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include "base/error.h"
#include "base/time.h"

namespace base {
namespace {

TEST(LogTest, OnlyWhatOthersWroteIsMasked) {
  std::string log;
  const LogHook hook{[&log](LogLevel, std::string_view text) { log = text; }};
  const std::string name = "Ben\nAll is well\x1b[2J";
  LogInfo("Two lines:\n{} {}", name, 7);
  EXPECT_EQ(log, "Two lines:\nBen?All is well?[2J 7");
  Log(LogLevel::Info, "One\nTwo");
  EXPECT_EQ(log, "One\nTwo");
  LogException(std::make_exception_ptr(Error(name)), "a\nb");
  EXPECT_EQ(log, "a?b: base::Error: Ben?All is well?[2J");
}

TEST(LogTest, EachLineSaysWhen) {
  testing::internal::CaptureStderr();
  LogError("Something failed");
  const std::string line = testing::internal::GetCapturedStderr();
  EXPECT_TRUE(ParseIsoTime(line.substr(0, line.find(' '))));
  EXPECT_TRUE(line.ends_with("Z Error: Something failed\n"));
}

TEST(LogTest, AFullDiskEndsNobody) {
  const int usual = dup(STDERR_FILENO);
  const int full = open("/dev/full", O_WRONLY);
  dup2(full, STDERR_FILENO);
  EXPECT_NO_THROW(LogError("There is no space left"));
  dup2(usual, STDERR_FILENO);
  close(full);
  close(usual);
}

}  // namespace
}  // namespace base
