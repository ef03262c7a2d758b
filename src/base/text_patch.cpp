#include "base/text_patch.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <fmt/format.h>
#include <optional>
#include <unordered_map>

#include "base/codec.h"
#include "base/collections.h"
#include "base/text_diff.h"

namespace base {
namespace {

// How far a match may be off, from 0 (exact) to 1 (anything). A match that is MatchDistance away counts as 1.
constexpr double MatchThreshold = 0.5;
constexpr std::int64_t MatchDistance = 1000;
constexpr double DeleteThreshold = 0.5;
// Letters of context around a change.
constexpr std::size_t Margin = 4;
// Longer patterns are matched by their ends.
constexpr std::size_t LongestPattern = 32;
constexpr std::int64_t LargestPosition = 1 << 30;

struct Edit {
  char sign;  // ' ' keeps, '-' deletes, '+' inserts
  std::u16string text;
};

struct Patch {
  // In the text as the earlier patches have left it.
  std::int64_t start = 0;
  std::vector<Edit> edits;

  std::u16string Before() const { return Without('+'); }
  std::u16string After() const { return Without('-'); }

 private:
  std::u16string Without(char sign) const {
    std::u16string text;
    for (const Edit& edit : edits) {
      if (edit.sign != sign) text += edit.text;
    }
    return text;
  }
};

// ---- Making ----

void AppendEscaped(std::string& out, std::u16string_view units) {
  constexpr std::string_view Plain = " !~*'();/?:@&=+$,#-_.";
  for (const char letter : FromUtf16(units)) {
    const bool plain = (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') ||
                       (letter >= '0' && letter <= '9') || Plain.find(letter) != std::string_view::npos;
    if (plain) {
      out += letter;
    } else {
      fmt::format_to(std::back_inserter(out), "%{:02X}", static_cast<unsigned char>(letter));
    }
  }
}

std::string FormatRange(std::int64_t start, std::size_t length) {
  if (length == 0) return fmt::format("{},0", start);
  if (length == 1) return fmt::format("{}", start + 1);
  return fmt::format("{},{}", start + 1, length);
}

void AppendPatch(std::string& out, const Patch& patch) {
  fmt::format_to(std::back_inserter(out), "@@ -{} +{} @@\n", FormatRange(patch.start, patch.Before().size()),
                 FormatRange(patch.start, patch.After().size()));
  for (const Edit& edit : patch.edits) {
    out += edit.sign;
    AppendEscaped(out, edit.text);
    out += '\n';
  }
}

// Writes neighbouring changes as one patch, with enough context to make its place unique.
class PatchWriter {
 public:
  PatchWriter(std::u32string_view beforeText, std::u32string_view afterText) : before(beforeText), after(afterText) {}

  void Write(const std::vector<TextChange>& changes) {
    for (const TextChange& change : changes) {
      if (change.deleted.empty() && change.inserted.empty()) break;
      if (!patch.edits.empty() && change.kept.size() < 2 * Margin) {
        Add(' ', change.kept);
      } else {
        Finish();
        beforeEnd += change.kept.size();
        afterEnd += change.kept.size();
        beforeStart = beforeEnd;
        afterStart = afterEnd;
      }
      Add('-', change.deleted);
      Add('+', change.inserted);
    }
    Finish();
  }

  std::string out;

 private:
  void Add(char sign, std::u32string_view letters) {
    if (letters.empty()) return;
    if (sign != '+') beforeEnd += letters.size();
    if (sign != '-') afterEnd += letters.size();
    patch.edits.push_back({sign, ToUtf16(letters)});
  }

  void Finish() {
    if (patch.edits.empty()) return;
    // The text that the patch will find: earlier changes are applied, later ones are not.
    const std::u32string found = std::u32string{after.substr(0, afterStart)}.append(before.substr(beforeStart));
    const std::size_t length = beforeEnd - beforeStart;
    std::size_t context = 0;
    const auto from = [&] { return afterStart - std::min(afterStart, context); };
    const auto pattern = [&] {
      return std::u32string_view{found}.substr(from(), afterStart - from() + length + context);
    };
    while (pattern().size() < LongestPattern - 2 * Margin && found.find(pattern()) != found.rfind(pattern())) {
      context += Margin;
    }
    context += Margin;

    const std::u32string_view all = found;
    const std::u32string_view front = all.substr(from(), afterStart - from());
    const std::u32string_view back = all.substr(std::min(all.size(), afterStart + length), context);
    if (!front.empty()) patch.edits.insert(patch.edits.begin(), {' ', ToUtf16(front)});
    if (!back.empty()) patch.edits.push_back({' ', ToUtf16(back)});
    patch.start = static_cast<std::int64_t>(ToUtf16(all.substr(0, from())).size());
    AppendPatch(out, patch);
    patch = {};
  }

  std::u32string_view before;
  std::u32string_view after;
  Patch patch;
  // The part of both texts that the open patch covers.
  std::size_t beforeStart = 0;
  std::size_t beforeEnd = 0;
  std::size_t afterStart = 0;
  std::size_t afterEnd = 0;
};

// ---- Reading ----

std::u16string Unescape(std::string_view text) {
  std::string bytes;
  bytes.reserve(text.size());
  for (std::size_t index = 0; index < text.size(); ++index) {
    if (text[index] != '%') {
      bytes += text[index];
      continue;
    }
    unsigned value = 0;
    const char* digits = text.data() + index + 1;
    if (index + 2 >= text.size() || std::from_chars(digits, digits + 2, value, 16).ptr != digits + 2)
      throw TextPatchError("A patch with a broken escape");
    bytes += static_cast<char>(value);
    index += 2;
  }
  return ToUtf16(bytes);
}

// The index at which a range such as "17,3" or "17" begins. Ranges count from 1, only empty ones ("17,0") from 0.
std::int64_t ReadStart(std::string_view range) {
  std::int64_t start = 0;
  std::int64_t length = 1;
  const char* end = range.data() + range.size();
  auto read = std::from_chars(range.data(), end, start);
  if (read.ec == std::errc{} && read.ptr != end && *read.ptr == ',') read = std::from_chars(read.ptr + 1, end, length);
  if (read.ec != std::errc{} || read.ptr != end || start < 0 || start > LargestPosition || length < 0)
    throw TextPatchError("A patch with a broken position");
  return length == 0 ? start : std::max<std::int64_t>(start - 1, 0);
}

Patch ReadHeader(std::string_view line) {
  const std::size_t second = line.find(" +");
  if (!line.starts_with("@@ -") || !line.ends_with(" @@") || second == std::string_view::npos ||
      second + 2 > line.size() - 3) {
    throw TextPatchError(fmt::format("No patch: {}", line.substr(0, 40)));
  }
  ReadStart(line.substr(4, second - 4));
  return {ReadStart(line.substr(second + 2, line.size() - 3 - second - 2)), {}};
}

std::vector<Patch> ReadPatches(std::string_view text) {
  std::vector<Patch> patches;
  while (!text.empty()) {
    const std::string_view line = text.substr(0, text.find('\n'));
    text.remove_prefix(std::min(text.size(), line.size() + 1));
    if (line.empty()) continue;
    if (line.front() == '@') {
      patches.push_back(ReadHeader(line));
    } else if (!patches.empty() && (line.front() == ' ' || line.front() == '-' || line.front() == '+')) {
      patches.back().edits.push_back({line.front(), Unescape(line.substr(1))});
    } else {
      throw TextPatchError(fmt::format("No patch: {}", line.substr(0, 40)));
    }
  }
  std::erase_if(patches, [](const Patch& patch) { return patch.edits.empty(); });
  return patches;
}

// ---- Applying ----

// Extends the context of the first and last patch beyond the ends of the text. Returns the padding for both ends.
std::u16string PadEnds(std::vector<Patch>& patches) {
  std::u16string padding;
  for (char16_t unit = 1; unit <= Margin; ++unit) padding += unit;
  for (Patch& patch : patches) patch.start += Margin;

  Patch& first = patches.front();
  if (first.edits.front().sign != ' ') first.edits.insert(first.edits.begin(), {' ', u""});
  if (auto& text = first.edits.front().text; text.size() < Margin) {
    first.start -= static_cast<std::int64_t>(Margin - text.size());
    text.insert(0, padding.substr(text.size()));
  }
  auto& lastEdits = patches.back().edits;
  if (lastEdits.back().sign != ' ') lastEdits.push_back({' ', u""});
  if (auto& text = lastEdits.back().text; text.size() < Margin) text += padding.substr(0, Margin - text.size());
  return padding;
}

// Cuts one patch that is too long to be matched as a whole.
class PatchCutter {
 public:
  static std::vector<Patch> Cut(const Patch& patch) {
    if (patch.Before().size() <= LongestPattern) return {patch};
    PatchCutter cutter{patch};
    while (!cutter.rest.edits.empty()) cutter.CutOne();
    return std::move(cutter.pieces);
  }

 private:
  explicit PatchCutter(const Patch& patch) : rest(patch) { std::reverse(rest.edits.begin(), rest.edits.end()); }

  void CutOne() {
    Patch piece{rest.start - static_cast<std::int64_t>(context.size()), {}};
    std::size_t length = context.size();
    if (!context.empty()) piece.edits.push_back({' ', context});
    bool changes = false;
    while (!rest.edits.empty() && length < LongestPattern - Margin) {
      Edit& edit = rest.edits.back();
      const bool longDeletion = edit.sign == '-' && piece.edits.size() == 1 && piece.edits[0].sign == ' ' &&
                                edit.text.size() > 2 * LongestPattern;
      const std::size_t taken = edit.sign == '+' || longDeletion
                                    ? edit.text.size()
                                    : std::min(edit.text.size(), LongestPattern - length - Margin);
      changes = changes || edit.sign != ' ';
      if (edit.sign != '+') length += taken;
      if (edit.sign != '-') rest.start += static_cast<std::int64_t>(taken);
      piece.edits.push_back({edit.sign, edit.text.substr(0, taken)});
      edit.text.erase(0, taken);
      if (edit.text.empty()) rest.edits.pop_back();
    }
    const std::u16string after = piece.After();
    context = after.substr(after.size() - std::min(after.size(), Margin));
    if (std::u16string next = UpcomingText(); !next.empty()) piece.edits.push_back({' ', std::move(next)});
    if (changes) pieces.push_back(std::move(piece));
  }

  std::u16string UpcomingText() const {
    std::u16string text;
    for (auto edit = rest.edits.rbegin(); edit != rest.edits.rend() && text.size() < Margin; ++edit) {
      if (edit->sign != '+') text += edit->text.substr(0, Margin - text.size());
    }
    return text;
  }

  // Its edits are in reverse order, so that the next one is at the back.
  Patch rest;
  std::u16string context;
  std::vector<Patch> pieces;
};

// Finds the best match for a short pattern, with few errors and close to the expected place (bitap).
class PatternSearch {
 public:
  PatternSearch(std::u16string_view searchedText, std::u16string_view searchedPattern, std::int64_t expectedPlace)
      : text(searchedText), pattern(searchedPattern) {
    place = std::clamp<std::int64_t>(expectedPlace, 0, static_cast<std::int64_t>(text.size()));
  }

  std::optional<std::size_t> Find() {
    if (text.substr(static_cast<std::size_t>(place), pattern.size()) == pattern) return static_cast<std::size_t>(place);
    if (text.empty()) return std::nullopt;
    // Matches farther away would be rejected, and this way long texts cost no more than short ones.
    const std::int64_t front = std::max<std::int64_t>(0, place - MatchDistance);
    text = text.substr(static_cast<std::size_t>(front), 2 * MatchDistance + LongestPattern);
    place -= front;
    const auto found = FindNearby();
    return found ? std::optional{*found + static_cast<std::size_t>(front)} : std::nullopt;
  }

 private:
  std::optional<std::size_t> FindNearby() {
    const auto size = static_cast<std::int64_t>(text.size());
    const auto length = static_cast<std::int64_t>(pattern.size());

    std::unordered_map<char16_t, std::uint32_t> places;
    for (std::int64_t index = 0; index < length; ++index) {
      places[pattern[static_cast<std::size_t>(index)]] |= 1u << (length - index - 1);
    }
    const std::uint32_t whole = 1u << (length - 1);

    std::optional<std::size_t> best;
    std::vector<std::uint32_t> previous;
    for (std::int64_t errors = 0; errors < length; ++errors) {
      const double left = threshold - static_cast<double>(errors) / static_cast<double>(length);
      if (left < 0) break;
      const auto reach = static_cast<std::int64_t>(left * static_cast<double>(MatchDistance));
      std::int64_t start = std::max<std::int64_t>(1, place - reach + 1);
      const std::int64_t finish = std::min(place + reach, size) + length;
      std::vector<std::uint32_t> row(static_cast<std::size_t>(size + length + 2));
      row[static_cast<std::size_t>(finish + 1)] = (1u << errors) - 1;
      for (std::int64_t index = finish; index >= start; --index) {
        const auto at = static_cast<std::size_t>(index);
        const auto known = index <= size ? places.find(text[at - 1]) : places.end();
        row[at] = ((row[at + 1] << 1) | 1) & (known == places.end() ? 0 : known->second);
        if (errors > 0) row[at] |= ((previous[at + 1] | previous[at]) << 1) | 1 | previous[at + 1];
        if (!(row[at] & whole)) continue;
        const double score = Score(errors, index - 1);
        if (score > threshold) continue;
        threshold = score;
        best = at - 1;
        if (index - 1 <= place) break;
        start = std::max<std::int64_t>(1, 2 * place - (index - 1));
      }
      if (Score(errors + 1, place) > threshold) break;
      previous = std::move(row);
    }
    return best;
  }

  double Score(std::int64_t errors, std::int64_t found) const {
    return static_cast<double>(errors) / static_cast<double>(pattern.size()) +
           static_cast<double>(std::abs(place - found)) / static_cast<double>(MatchDistance);
  }

  std::u16string_view text;
  std::u16string_view pattern;
  std::int64_t place;
  double threshold = MatchThreshold;
};

std::u32string Widen(const std::u16string& units) {
  return {units.begin(), units.end()};
}

// Converts a position in the first text to one in the second.
std::size_t MapPosition(const std::vector<TextChange>& changes, std::size_t position) {
  std::size_t before = 0;
  std::size_t after = 0;
  for (const TextChange& change : changes) {
    if (position < before + change.kept.size()) break;
    before += change.kept.size();
    after += change.kept.size();
    if (position < before + change.deleted.size()) return after;
    before += change.deleted.size();
    after += change.inserted.size();
  }
  return after + position - before;
}

// Applies patches one after the other and remembers by how much the places found differ from those expected.
class PatchApplier {
 public:
  explicit PatchApplier(std::u16string originalText) : text(std::move(originalText)) {}

  bool Apply(const Patch& patch) {
    const std::u16string before = patch.Before();
    const std::u16string after = patch.After();
    const std::int64_t expected = patch.start + shift;
    const auto found = Find(before, expected);
    if (!found) {
      shift -= static_cast<std::int64_t>(after.size()) - static_cast<std::int64_t>(before.size());
      return false;
    }
    shift = static_cast<std::int64_t>(found->start) - expected;
    const std::u16string there = text.substr(found->start, found->length);
    if (there == before) {
      text.replace(found->start, before.size(), after);
      return true;
    }
    return ApplyRoughly(patch, before, there, found->start);
  }

  std::u16string text;

 private:
  struct Found {
    std::size_t start;
    std::size_t length;
  };

  std::optional<Found> Find(const std::u16string& before, std::int64_t expected) const {
    const std::u16string_view pattern = before;
    if (pattern.size() <= LongestPattern) {
      const auto start = PatternSearch{text, pattern, expected}.Find();
      return start ? std::optional{Found{*start, pattern.size()}} : std::nullopt;
    }
    // Only a long deletion gets here: both of its ends must be found.
    const std::size_t endOffset = pattern.size() - LongestPattern;
    const auto start = PatternSearch{text, pattern.substr(0, LongestPattern), expected}.Find();
    if (!start) return std::nullopt;
    const auto end =
        PatternSearch{text, pattern.substr(endOffset), expected + static_cast<std::int64_t>(endOffset)}.Find();
    if (!end || *start >= *end) return std::nullopt;
    return Found{*start, *end + LongestPattern - *start};
  }

  bool ApplyRoughly(const Patch& patch, const std::u16string& before, const std::u16string& there, std::size_t start) {
    const auto changes = CompareTexts(Widen(before), Widen(there));
    if (before.size() > LongestPattern && Distance(changes) > DeleteThreshold * static_cast<double>(before.size()))
      return false;
    std::size_t position = 0;
    for (const Edit& edit : patch.edits) {
      const std::size_t from = std::min(text.size(), start + MapPosition(changes, position));
      if (edit.sign == '+') text.insert(from, edit.text);
      if (edit.sign == '-') {
        const std::size_t to = start + MapPosition(changes, position + edit.text.size());
        text.erase(from, std::max(from, to) - from);
      }
      if (edit.sign != '-') position += edit.text.size();
    }
    return true;
  }

  static double Distance(const std::vector<TextChange>& changes) {
    std::size_t distance = 0;
    for (const TextChange& change : changes) distance += std::max(change.deleted.size(), change.inserted.size());
    return static_cast<double>(distance);
  }

  std::int64_t shift = 0;
};

}  // namespace

std::string MakeTextPatches(std::string_view before, std::string_view after) {
  const std::u32string beforeLetters = ToLetters(before);
  const std::u32string afterLetters = ToLetters(after);
  std::vector<TextChange> changes = CompareTexts(beforeLetters, afterLetters);
  JoinSmallChanges(changes);
  PatchWriter writer{beforeLetters, afterLetters};
  writer.Write(changes);
  return std::move(writer.out);
}

bool PatchedText::AllFitted() const {
  return !Contains(fitted, false);
}

PatchedText ApplyTextPatches(std::string_view before, std::string_view patchText) {
  std::vector<Patch> patches = ReadPatches(patchText);
  if (patches.empty()) return {std::string{before}, {}};
  const std::u16string padding = PadEnds(patches);
  PatchApplier applier{padding + ToUtf16(before) + padding};
  PatchedText result;
  for (const Patch& patch : patches) {
    bool fitted = true;
    for (const Patch& piece : PatchCutter::Cut(patch)) fitted = applier.Apply(piece) && fitted;
    result.fitted.push_back(fitted);
  }
  if (applier.text.size() < 2 * Margin) return {std::string{before}, std::vector<bool>(patches.size(), false)};
  result.text = FromUtf16(std::u16string_view{applier.text}.substr(Margin, applier.text.size() - 2 * Margin));
  return result;
}

}  // namespace base
