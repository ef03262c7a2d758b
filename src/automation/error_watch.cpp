#include "automation/error_watch.h"

namespace automation {

void ErrorWatch::OnLine(base::LogLevel level, std::string_view line) {
  if (level != base::LogLevel::Error && level != base::LogLevel::Exception) return;
  const char* kind = level == base::LogLevel::Error ? "Error" : "Exception";
  const auto thread = std::this_thread::get_id();
  const std::string where =
      thread == mainThread ? "" : fmt::format(" on thread ID {}", std::hash<std::thread::id>{}(thread));
  tester.Log(fmt::format("{}{}:\nMessage: {}", kind, where, line));
  tester.Log("::FAILED::");
  hasSeenError = true;
}

}  // namespace automation
