#include "base/text_diff.h"

#include <algorithm>
#include <chrono>
#include <map>
#include <optional>

namespace base {
namespace {

using Text = std::u32string_view;
using Clock = std::chrono::steady_clock;

constexpr std::chrono::seconds TimeLimit{1};
// Below this length looking at whole lines first saves nothing.
constexpr std::size_t LongText = 100;
constexpr std::size_t EditCost = 4;

// Finds the shortest edit script between two texts (Myers), from both ends at once, so that it needs little memory.
class Comparison {
 public:
  explicit Comparison(Clock::time_point timeLimit) : deadline(timeLimit) {}

  void Compare(Text before, Text after) {
    const std::size_t prefix = CommonPrefix(before, after);
    Keep(before.substr(0, prefix));
    before.remove_prefix(prefix);
    after.remove_prefix(prefix);
    const std::size_t suffix = CommonSuffix(before, after);
    const Text end = before.substr(before.size() - suffix);
    before.remove_suffix(suffix);
    after.remove_suffix(suffix);
    CompareMiddle(before, after);
    Keep(end);
  }

  void Keep(Text text) {
    if (text.empty()) return;
    if (changes.empty() || !changes.back().deleted.empty() || !changes.back().inserted.empty()) changes.emplace_back();
    changes.back().kept += text;
  }
  void Delete(Text text) {
    if (!text.empty()) Last().deleted += text;
  }
  void Insert(Text text) {
    if (!text.empty()) Last().inserted += text;
  }

  std::vector<TextChange> changes;

 private:
  struct Meeting {
    std::size_t before;
    std::size_t after;
  };

  TextChange& Last() {
    if (changes.empty()) changes.emplace_back();
    return changes.back();
  }

  static std::size_t CommonPrefix(Text left, Text right) {
    return static_cast<std::size_t>(std::mismatch(left.begin(), left.end(), right.begin(), right.end()).first -
                                    left.begin());
  }
  static std::size_t CommonSuffix(Text left, Text right) {
    return static_cast<std::size_t>(std::mismatch(left.rbegin(), left.rend(), right.rbegin(), right.rend()).first -
                                    left.rbegin());
  }

  void CompareMiddle(Text before, Text after) {
    if (before.empty() || after.empty()) {
      Delete(before);
      Insert(after);
      return;
    }
    if (const std::size_t place = after.find(before); place != Text::npos) {
      Insert(after.substr(0, place));
      Keep(before);
      Insert(after.substr(place + before.size()));
      return;
    }
    if (const std::size_t place = before.find(after); place != Text::npos) {
      Delete(before.substr(0, place));
      Keep(after);
      Delete(before.substr(place + after.size()));
      return;
    }
    const auto meeting = FindMeeting(before, after);
    if (!meeting) {
      Delete(before);
      Insert(after);
      return;
    }
    Compare(before.substr(0, meeting->before), after.substr(0, meeting->after));
    Compare(before.substr(meeting->before), after.substr(meeting->after));
  }

  // Where the shortest paths from the front and from the back meet; none when the texts share nothing or time is up.
  std::optional<Meeting> FindMeeting(Text before, Text after) const {
    const auto beforeSize = static_cast<std::ptrdiff_t>(before.size());
    const auto afterSize = static_cast<std::ptrdiff_t>(after.size());
    const std::ptrdiff_t most = (beforeSize + afterSize + 1) / 2;
    const std::ptrdiff_t delta = beforeSize - afterSize;
    const bool frontMeets = delta % 2 != 0;
    // By diagonal: how far into the first text the path has come.
    std::vector<std::ptrdiff_t> front(static_cast<std::size_t>(2 * most + 3), -1);
    std::vector<std::ptrdiff_t> back = front;
    const auto at = [most](std::vector<std::ptrdiff_t>& ways, std::ptrdiff_t diagonal) -> std::ptrdiff_t& {
      return ways[static_cast<std::size_t>(diagonal + most + 1)];
    };
    at(front, 1) = at(back, 1) = 0;

    for (std::ptrdiff_t steps = 0; steps <= most; ++steps) {
      if (Clock::now() > deadline) return std::nullopt;
      for (const bool fromFront : {true, false}) {
        auto& own = fromFront ? front : back;
        auto& other = fromFront ? back : front;
        // No path leaves the texts.
        const std::ptrdiff_t lowest = -std::min(steps, afterSize - (afterSize + steps) % 2);
        const std::ptrdiff_t highest = std::min(steps, beforeSize - (beforeSize + steps) % 2);
        for (std::ptrdiff_t diagonal = lowest; diagonal <= highest; diagonal += 2) {
          const std::ptrdiff_t above = at(own, diagonal + 1);
          const std::ptrdiff_t left = at(own, diagonal - 1);
          std::ptrdiff_t x = above - diagonal <= afterSize ? above : -1;
          if (left >= 0 && left < beforeSize) x = std::max(x, left + 1);
          at(own, diagonal) = x;
          if (x < 0) continue;
          std::ptrdiff_t y = x - diagonal;
          while (x < beforeSize && y < afterSize && Equal(before, after, x, y, fromFront)) ++x, ++y;
          at(own, diagonal) = x;
          const std::ptrdiff_t opposite = delta - diagonal;
          if (fromFront != frontMeets || opposite < -most || opposite > most || at(other, opposite) < 0) continue;
          if (x + at(other, opposite) < beforeSize) continue;
          if (!fromFront) {
            x = beforeSize - x;
            y = afterSize - y;
          }
          return Meeting{static_cast<std::size_t>(x), static_cast<std::size_t>(y)};
        }
      }
    }
    return std::nullopt;
  }

  static bool Equal(Text before, Text after, std::ptrdiff_t x, std::ptrdiff_t y, bool fromFront) {
    return fromFront ? before[static_cast<std::size_t>(x)] == after[static_cast<std::size_t>(y)]
                     : before[before.size() - 1 - static_cast<std::size_t>(x)] ==
                           after[after.size() - 1 - static_cast<std::size_t>(y)];
  }

  Clock::time_point deadline;
};

// Gives every line a number, so that a text of lines is compared like a text of letters.
class LineBook {
 public:
  std::u32string Write(Text text) {
    std::u32string numbers;
    while (!text.empty()) {
      const std::size_t end = text.find(U'\n');
      const Text line = text.substr(0, end == Text::npos ? end : end + 1);
      const auto [known, isNew] = numberOf.try_emplace(line, static_cast<char32_t>(lines.size()));
      if (isNew) lines.push_back(line);
      numbers += known->second;
      text.remove_prefix(line.size());
    }
    return numbers;
  }
  std::u32string Read(const std::u32string& numbers) const {
    std::u32string text;
    for (const char32_t number : numbers) text += lines[number];
    return text;
  }

 private:
  std::map<Text, char32_t> numberOf;
  std::vector<Text> lines;
};

template <class Condition>
void JoinWhere(std::vector<TextChange>& changes, Condition isWorthless) {
  std::vector<TextChange> joined;
  for (TextChange& change : changes) {
    joined.push_back(std::move(change));
    while (joined.size() > 1 && isWorthless(joined[joined.size() - 2], joined.back())) {
      const TextChange last = std::move(joined.back());
      joined.pop_back();
      joined.back().deleted += last.kept + last.deleted;
      joined.back().inserted += last.kept + last.inserted;
    }
  }
  changes = std::move(joined);
}

}  // namespace

std::vector<TextChange> CompareTexts(std::u32string_view before, std::u32string_view after) {
  const Clock::time_point deadline = Clock::now() + TimeLimit;
  Comparison letters{deadline};
  if (before.size() <= LongText || after.size() <= LongText) {
    letters.Compare(before, after);
    return std::move(letters.changes);
  }
  LineBook book;
  Comparison lines{deadline};
  lines.Compare(book.Write(before), book.Write(after));
  for (const TextChange& change : lines.changes) {
    letters.Keep(book.Read(change.kept));
    letters.Compare(book.Read(change.deleted), book.Read(change.inserted));
  }
  return std::move(letters.changes);
}

void JoinSmallChanges(std::vector<TextChange>& changes) {
  const auto size = [](const TextChange& change) { return std::max(change.deleted.size(), change.inserted.size()); };
  JoinWhere(changes, [&](const TextChange& left, const TextChange& right) {
    return right.kept.size() <= std::min(size(left), size(right));
  });
  JoinWhere(changes, [](const TextChange& left, const TextChange& right) {
    const int edits = !left.deleted.empty() + !left.inserted.empty() + !right.deleted.empty() + !right.inserted.empty();
    const bool changesFollow = !right.deleted.empty() || !right.inserted.empty();
    return changesFollow &&
           (edits == 4 ? right.kept.size() < EditCost : edits == 3 && right.kept.size() < EditCost / 2);
  });
}

}  // namespace base
