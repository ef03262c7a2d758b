#pragma once

#include <exception>
#include <fmt/format.h>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>

namespace base {

enum class LogLevel { Info, Warning, Error, Exception };

// Writes the text as it is, line breaks included. For text from outside use LogInfo() and the like, which mask it.
void Log(LogLevel level, std::string_view text);

// Makes text from outside safe to log: it can't fake another line or control the terminal that shows it.
std::string MaskControls(std::string_view text);

// Masks an argument that is text, since it may come from outside.
template <class Argument>
decltype(auto) MaskIfText(const Argument& argument) {
  if constexpr (std::is_convertible_v<const Argument&, std::string_view>) {
    return MaskControls(argument);
  } else {
    return (argument);
  }
}

template <class... Arguments>
void LogFormatted(LogLevel level, fmt::string_view format, const Arguments&... arguments) {
  Log(level, fmt::format(fmt::runtime(format), MaskIfText(arguments)...));
}

template <class... Arguments>
void LogInfo(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
  LogFormatted(LogLevel::Info, format, arguments...);
}

template <class... Arguments>
void LogWarning(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
  LogFormatted(LogLevel::Warning, format, arguments...);
}

template <class... Arguments>
void LogError(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
  LogFormatted(LogLevel::Error, format, arguments...);
}

// Writes what went wrong, with the kind of the exception.
void LogException(std::exception_ptr exception, std::string_view where = {});

// Runs `work`. What it throws is logged, and goes no further.
template <class Work>
void RunLogged(const Work& work, std::string_view where = {}) {
  try {
    work();
  } catch (...) {
    LogException(std::current_exception(), where);
  }
}

// The message of an exception; "unknown" if it isn't a std::exception.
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
