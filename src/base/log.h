#pragma once

#include <exception>
#include <fmt/format.h>
#include <functional>
#include <string>
#include <string_view>

namespace base {

enum class LogLevel { Info, Warning, Error, Exception };

void Log(LogLevel level, std::string_view line);

template <class... Arguments>
void LogInfo(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
  Log(LogLevel::Info, fmt::format(format, std::forward<Arguments>(arguments)...));
}

template <class... Arguments>
void LogWarning(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
  Log(LogLevel::Warning, fmt::format(format, std::forward<Arguments>(arguments)...));
}

template <class... Arguments>
void LogError(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
  Log(LogLevel::Error, fmt::format(format, std::forward<Arguments>(arguments)...));
}

// Writes what went wrong, with the kind of the exception.
void LogException(std::exception_ptr exception, std::string_view where = {});

// The text of an exception, "unknown" for what is none.
std::string MessageOf(std::exception_ptr exception);

// Sees every line of every thread while it lives; lines that the hook itself writes do not come back to it.
class LogHook {
 public:
  using Function = std::function<void(LogLevel, std::string_view)>;
  explicit LogHook(Function function);
  LogHook(const LogHook&) = delete;
  LogHook& operator=(const LogHook&) = delete;
  ~LogHook();

 private:
  friend void Log(LogLevel level, std::string_view line);
  Function function;
};

}  // namespace base
