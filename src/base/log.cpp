#include "base/log.h"

#include <algorithm>
#include <cstdio>
#include <cxxabi.h>
#include <mutex>
#include <typeinfo>
#include <vector>

#include "base/time.h"

namespace base {
namespace {

struct Hooks {
  std::recursive_mutex lock;
  std::vector<LogHook*> list;
};

Hooks& AllHooks() {
  static Hooks hooks;
  return hooks;
}

constexpr std::string_view Prefix(LogLevel level) {
  switch (level) {
    case LogLevel::Info:
      return "";
    case LogLevel::Warning:
      return "Warning: ";
    case LogLevel::Error:
      return "Error: ";
    case LogLevel::Exception:
      return "Exception: ";
  }
  return "";
}

// Ignores errors: reporting that the disk is full must not end the program.
void Write(std::string_view line) {
  std::fwrite(line.data(), 1, line.size(), stderr);
}

}  // namespace

std::string MaskControls(std::string_view text) {
  std::string masked(text);
  const auto isControl = [](unsigned char letter) { return (letter < ' ' && letter != '\t') || letter == 0x7F; };
  std::replace_if(masked.begin(), masked.end(), isControl, '?');
  return masked;
}

void Log(LogLevel level, std::string_view text) {
  const auto now = std::chrono::floor<std::chrono::seconds>(std::chrono::system_clock::now());
  Write(fmt::format("{} {}{}\n", FormatIsoTime(now), Prefix(level), text));

  thread_local bool inHook = false;
  if (inHook) return;
  const std::lock_guard guard{AllHooks().lock};
  inHook = true;
  const auto hooks = AllHooks().list;
  for (LogHook* hook : hooks) {
    try {
      hook->function(level, text);
    } catch (...) {
      Write("Error: a log hook failed\n");
    }
  }
  inHook = false;
}

std::string MessageOf(std::exception_ptr exception) {
  try {
    if (exception) std::rethrow_exception(exception);
  } catch (const std::exception& error) {
    return error.what();
  } catch (...) {
  }
  return "unknown";
}

void LogException(std::exception_ptr exception, std::string_view where) {
  std::string kind = "unknown";
  try {
    if (exception) std::rethrow_exception(exception);
  } catch (const std::exception& error) {
    int status = 0;
    char* name = abi::__cxa_demangle(typeid(error).name(), nullptr, nullptr, &status);
    if (name) kind = name;
    std::free(name);
  } catch (...) {
  }
  LogFormatted(LogLevel::Exception, "{}{}{}: {}", where, where.empty() ? "" : ": ", kind, MessageOf(exception));
}

LogHook::LogHook(Function hookFunction) : function(std::move(hookFunction)) {
  const std::lock_guard guard{AllHooks().lock};
  AllHooks().list.push_back(this);
}

LogHook::~LogHook() {
  const std::lock_guard guard{AllHooks().lock};
  std::erase(AllHooks().list, this);
}

}  // namespace base
