#include "base/json_file.h"

#include <algorithm>
#include <boost/json/stream_parser.hpp>
#include <fmt/format.h>

#include "base/file.h"

namespace base {
namespace {

std::size_t LineAt(std::string_view text, std::size_t place) {
  return 1 +
         static_cast<std::size_t>(std::count(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(place), '\n'));
}

// Finds the position of the value with a given path, such as "Levels[3].Reward", in a well-formed JSON text.
class PathFinder {
 public:
  PathFinder(std::string_view jsonText, std::string_view wantedPath) : text(jsonText), wanted(wantedPath) {}

  std::size_t Find() {
    Walk({});
    return found;
  }

 private:
  void Walk(const std::string& path) {
    SkipSpace();
    if (wanted.starts_with(path) && path.size() >= foundLength) {
      found = place;
      foundLength = path.size();
    }
    if (text[place] == '{') {
      WalkMembers([&] {
        const std::string name = ReadText();
        SkipSpace();
        ++place;
        return path + (path.empty() ? "" : ".") + name;
      });
    } else if (text[place] == '[') {
      WalkMembers([&, index = 0]() mutable { return fmt::format("{}[{}]", path, index++); });
    } else if (text[place] == '"') {
      ReadText();
    } else {
      place = std::min(text.find_first_of(",]} \t\r\n", place), text.size());
    }
  }

  template <class NextPath>
  void WalkMembers(NextPath nextPath) {
    for (;;) {
      ++place;
      SkipSpace();
      if (text[place] != '}' && text[place] != ']') Walk(nextPath());
      SkipSpace();
      if (text[place] != ',') break;
    }
    ++place;
  }

  std::string ReadText() {
    const std::size_t start = ++place;
    for (; text[place] != '"'; ++place) {
      if (text[place] == '\\') ++place;
    }
    return std::string{text.substr(start, place++ - start)};
  }

  void SkipSpace() { place = std::min(text.find_first_not_of(" \t\r\n", place), text.size() - 1); }

  std::string_view text;
  std::string_view wanted;
  std::size_t place = 0;
  // The closest value so far, and how much of the wanted path leads to it.
  std::size_t found = 0;
  std::size_t foundLength = 0;
};

// Where the parser stopped.
std::size_t PlaceOfSyntaxError(std::string_view text) {
  boost::json::stream_parser parser;
  boost::system::error_code problem;
  return parser.write_some(text.data(), text.size(), problem);
}

// With the folder, since each game has files of the same names.
std::string PlaceIn(const std::filesystem::path& path, std::size_t line) {
  return fmt::format("{}:{}", (path.parent_path().filename() / path.filename()).string(), line);
}

std::string ReadText(const std::filesystem::path& path) {
  auto text = ReadFile(path);
  if (!text) throw JsonError(fmt::format("{}: cannot be read", path.string()));
  return std::move(*text);
}

}  // namespace

std::string PlaceInJsonFile(const std::filesystem::path& path, std::string_view member) {
  const std::string text = ReadText(path);
  return fmt::format("{}: {}", PlaceIn(path, LineAt(text, PathFinder{text, member}.Find())), member);
}

void ReadJsonFile(const ValueType& type, void* value, const std::filesystem::path& path) {
  const std::string text = ReadText(path);
  const auto fail = [&](std::size_t place, const JsonError& error) {
    throw JsonError(fmt::format("{}: {}", PlaceIn(path, LineAt(text, place)), error.what()));
  };
  boost::json::value json;
  try {
    json = ParseJson(text);
  } catch (const JsonError& error) {
    fail(PlaceOfSyntaxError(text), error);
  }
  try {
    ReadJson(type, value, json, {.refuseUnknownMembers = true});
  } catch (const JsonError& error) {
    const std::string_view message = error.what();
    fail(PathFinder{text, message.substr(0, message.find(": "))}.Find(), error);
  }
}

}  // namespace base
