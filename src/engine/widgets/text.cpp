#include "engine/widgets/text.h"

#include <charconv>
#include <cmath>

#include "base/codec.h"
#include "base/error.h"
#include "engine/nodes/layout.h"
#include "engine/nodes/node.h"
#include "engine/stage.h"
#include "engine/views/attributes.h"

namespace engine {
namespace {

constexpr float Unlimited = 1e9f;
constexpr float SmallestFactor = 0.8f;
// Texts from outside may ask for any size.
constexpr float LargestSize = 400;
constexpr float CapitalsMiddle = 0.357f;

// The height of an inline picture and the space on each side of it, as parts of the letters' size.
struct PictureSize {
  float height;
  float space;
};
// A picture that stands for a letter is no higher than the letters.
constexpr PictureSize SizeOfPicture(bool isLetter) {
  return isLetter ? PictureSize{0.95f, 0.02f} : PictureSize{1.2f, 0.09f};
}

struct Tag {
  std::string_view name;
  std::string_view value;
  bool closing = false;
};

Tag ReadTag(std::string_view inner) {
  Tag tag;
  if (inner.starts_with('/')) {
    tag.closing = true;
    inner.remove_prefix(1);
  }
  const std::size_t end = inner.find_first_of(" =");
  tag.name = inner.substr(0, end);
  if (end == std::string_view::npos) return tag;
  tag.value = inner.substr(inner.find('=', end) + 1);
  if (tag.value.size() > 1 && tag.value.front() == '"') tag.value = tag.value.substr(1, tag.value.size() - 2);
  return tag;
}

float ReadSize(std::string_view value, float current) {
  float number = 0;
  const auto [end, problem] = std::from_chars(value.data(), value.data() + value.size(), number);
  if (problem != std::errc{} || !(number > 0)) return current;
  const std::string_view unit{end, static_cast<std::size_t>(value.data() + value.size() - end)};
  if (unit == "em") number *= current;
  if (unit == "%") number *= current / 100;
  return std::min(number, LargestSize);
}

// Changes the look as an opening tag says; false when it is not one of our tags.
bool Apply(const Tag& tag, const TextStyles& styles, TextStyle& look) {
  if (tag.name == "b") {
    look.face = Face::Black;
  } else if (tag.name == "color") {
    const auto color = Color::FromHex(tag.value);
    if (!color) return false;
    look.color = *color;
  } else if (tag.name == "size") {
    look.size = ReadSize(tag.value, look.size);
  } else if (tag.name == "Style") {
    const auto named = styles.find(std::string{tag.value});
    if (named != styles.end()) look = named->second;
  } else {
    return false;
  }
  return true;
}

bool IsSpace(char32_t letter) {
  return letter == U' ' || letter == U'\n';
}

}  // namespace

void Text::SetText(std::string_view newText) {
  textMaker = nullptr;
  if (newText == text) return;
  text = newText;
  parsed = false;
}

void Text::SetKey(std::string key) {
  SetTextMaker([this, key = std::move(key)] { return GetStage().GetText(key); });
}

void Text::SetTextMaker(std::function<std::string()> maker) {
  textMaker = std::move(maker);
  revision = -1;
  FollowLanguage();
}

void Text::FollowLanguage() {
  if (!textMaker || revision == GetStage().GetTextRevision()) return;
  revision = GetStage().GetTextRevision();
  std::string newText = textMaker();
  if (newText == text) return;
  text = std::move(newText);
  parsed = false;
}

void Text::Configure(Attributes& attributes) {
  if (attributes.Has("style")) {
    const std::string name = attributes.Text("style");
    const auto known = GetStage().GetTextStyles().find(name);
    if (known == GetStage().GetTextStyles().end()) throw base::Error("there is no text style \"" + name + "\"");
    SetStyle(known->second);
  }
  if (attributes.Has("size")) SetFontSize(attributes.Number("size"));
  if (attributes.Has("color")) SetColor(attributes.GetColor("color"));
  style.outlineColor = attributes.GetColor("outline-color", style.outlineColor);
  align = attributes.Choice<Align>("align", {{"left", Align::Left}, {"center", Align::Center}, {"right", Align::Right}},
                                   align);
  verticalAlign = attributes.Choice<VerticalAlign>(
      "valign", {{"top", VerticalAlign::Top}, {"middle", VerticalAlign::Middle}, {"bottom", VerticalAlign::Bottom}},
      verticalAlign);
  overflow = attributes.Choice<Overflow>(
      "overflow", {{"fit", Overflow::Fit}, {"wrap", Overflow::Wrap}, {"spill", Overflow::Spill}}, overflow);
  SetTakesPointer(attributes.Flag("pointer", false));
  SetRichText(attributes.Flag("rich", richText));
  if (attributes.Has("fit-width")) {
    // The fitter already exists when a view that uses this one changes the width.
    auto* fitter = GetNode().Get<TextFitter>();
    if (!fitter) fitter = &GetNode().Add<TextFitter>();
    fitter->MaxWidth = attributes.Number("fit-width");
  }
  if (attributes.Has("content")) SetText(attributes.Text("content"));
  if (const std::string key = attributes.Text("text"); !key.empty()) SetKey(key);
}

void Text::SetStyle(const TextStyle& newStyle) {
  style = newStyle;
  color = style.color;
  parsed = false;
}

void Text::SetColor(Color newColor) {
  if (newColor == color) return;
  Graphic::SetColor(newColor);
  style.color = newColor;
  parsed = false;
}

void Text::SetFontSize(float size) {
  style.size = size;
  parsed = false;
}

void Text::SetOverflow(Overflow newOverflow) {
  overflow = newOverflow;
  MarkOld();
}

void Text::SetRichText(bool rich) {
  richText = rich;
  parsed = false;
}

void Text::Parse() {
  if (!parsed) measured = {};
  parsed = true;
  isCut = false;
  MarkOld();
  items.clear();
  looks.assign(1, style);
  std::vector<std::size_t> open{0};
  std::string_view rest = text;
  const auto addLetters = [&](std::string_view part) {
    for (const char32_t letter : base::ToLetters(part)) {
      items.push_back({letter, GetStage().FindLetterSprite(letter), open.back()});
    }
  };
  while (!rest.empty()) {
    const std::size_t start = richText ? rest.find('<') : std::string_view::npos;
    addLetters(rest.substr(0, start));
    if (start == std::string_view::npos) return;
    const std::size_t end = rest.find('>', start);
    if (end == std::string_view::npos) {
      addLetters(rest.substr(start));
      return;
    }
    const Tag tag = ReadTag(rest.substr(start + 1, end - start - 1));
    TextStyle look = looks[open.back()];
    if (tag.closing && open.size() > 1) {
      open.pop_back();
    } else if (tag.name == "sprite") {
      if (Sprite* sprite = GetStage().FindInlineSprite(tag.value)) items.push_back({0, sprite, open.back()});
    } else if (!tag.closing && Apply(tag, GetStage().GetTextStyles(), look)) {
      open.push_back(looks.size());
      looks.push_back(look);
    } else {
      addLetters(rest.substr(start, end - start + 1));
    }
    rest.remove_prefix(end + 1);
  }
}

Font& Text::FontOf(std::size_t look, float factor, bool outlined) {
  const TextStyle& used = looks[look];
  const int pixels = std::max(1, static_cast<int>(std::lround(used.size * factor * pixelsUsed)));
  const int outline = outlined ? std::max(1, static_cast<int>(std::lround(used.outline * factor * pixelsUsed / 2))) : 0;
  return GetStage().GetFonts().Get(used.face, pixels, outline);
}

float Text::Advance(const Item& item, float factor) {
  if (item.sprite) {
    const Vec2 size = item.sprite->GetSize();
    const auto [height, space] = SizeOfPicture(item.letter != 0);
    return looks[item.look].size * factor * (height * size.x / size.y + 2 * space);
  }
  return FontOf(item.look, factor).Get(item.letter).advance / pixelsUsed;
}

// The kerning between two letters, in canvas units; negative when they move closer.
float Text::Kerning(const Item& before, const Item& item, float factor) {
  if (before.sprite || item.sprite || before.look != item.look) return 0;
  return FontOf(item.look, factor).GetKerning(before.letter, item.letter) / pixelsUsed;
}

void Text::SetSpans(float factor) {
  spans.resize(items.size());
  float pen = 0;
  for (std::size_t index = 0; index < items.size(); ++index) {
    if (index > 0) pen += Kerning(items[index - 1], items[index], factor);
    spans[index].start = pen;
    pen += Advance(items[index], factor);
    spans[index].end = pen;
  }
}

float Text::Measure(std::size_t first, std::size_t last) const {
  return last > first ? spans[last - 1].end - spans[first].start : 0;
}

// Breaks at spaces, and behind hyphens where the text has no other way to fit; a word that is wider than the line keeps
// a line of its own.
std::vector<Text::Line> Text::Break(float width, float factor, bool behindHyphens) {
  SetSpans(factor);
  std::vector<Line> lines;
  Line line;
  std::size_t wordEnd = 0;
  std::size_t nextWord = 0;
  const auto finish = [&](std::size_t last, std::size_t next) {
    line.last = last;
    line.width = Measure(line.first, last);
    lines.push_back(line);
    line.first = next;
  };
  for (std::size_t index = 0; index <= items.size(); ++index) {
    const bool atEnd = index == items.size();
    const bool atSpace = !atEnd && !items[index].sprite && IsSpace(items[index].letter);
    const bool isBehindHyphen = behindHyphens && index > 0 && items[index - 1].letter == U'-';
    if (!atEnd && !atSpace && !isBehindHyphen) continue;
    if (wordEnd > line.first && Measure(line.first, index) > width) finish(wordEnd, nextWord);
    wordEnd = index;
    nextWord = atSpace ? index + 1 : index;
    if (atEnd || items[index].letter == U'\n') finish(index, index + 1);
  }
  return lines;
}

// Keeps `count` lines and ends the last of them with "…", within the width.
void Text::Cut(std::vector<Line>& lines, std::size_t count, float width, float factor) {
  const bool more = lines.size() > count;
  lines.resize(std::min(lines.size(), count));
  Line& line = lines.back();
  if (!more && line.width <= width) return;
  const Item dots{U'…', nullptr, line.last > line.first ? items[line.last - 1].look : 0};
  const float dotsWidth = Advance(dots, factor);
  while (line.last > line.first && Measure(line.first, line.last) > width - dotsWidth) --line.last;
  while (line.last > line.first && IsSpace(items[line.last - 1].letter)) --line.last;
  const float pen = line.last > 0 ? spans[line.last - 1].end : 0;
  items.resize(line.last);
  spans.resize(line.last);
  items.push_back(dots);
  spans.push_back({pen, pen + dotsWidth});
  ++line.last;
  line.width = Measure(line.first, line.last);
  isCut = true;
}

float Text::LineHeight(float factor) const {
  float largest = 0;
  for (const Item& item : items) largest = std::max(largest, looks[item.look].size);
  return (items.empty() ? style.size : std::min(largest, style.size)) * factor * 1.3f;
}

void Text::Layout(float pixelsPerUnit) {
  const Rect rect = GetNode().GetRect();
  const Vec2 size = rect.Size();
  const int atlas = GetStage().GetSprites().GetAtlas().GetGeneration();
  if (!parsed) Parse();
  if (pixelsUsed == pixelsPerUnit && rectUsed == rect && atlasUsed == atlas) return;
  if (isCut) Parse();
  pixelsUsed = pixelsPerUnit;
  rectUsed = rect;
  atlasUsed = atlas;

  // A box may be a little too low for its lines: letters have air above and below.
  const auto linesThatFit = [&](float factor) {
    return std::max<std::size_t>(1, static_cast<std::size_t>((size.y + 0.35f * style.size) / LineHeight(factor)));
  };
  const auto fits = [&](const std::vector<Line>& lines, float factor) {
    const auto widest =
        std::max_element(lines.begin(), lines.end(), [](const Line& a, const Line& b) { return a.width < b.width; });
    return lines.size() <= linesThatFit(factor) && widest->width <= size.x + 0.5f;
  };

  float factor = 1;
  std::vector<Line> lines = Break(overflow == Overflow::Wrap ? size.x : Unlimited, factor);
  if (overflow != Overflow::Spill) {
    for (; !fits(lines, factor) && factor > SmallestFactor + 0.01f;
         lines = Break(overflow == Overflow::Wrap ? size.x : Unlimited, factor)) {
      factor -= 0.05f;
    }
    if (!fits(lines, factor)) {
      lines = Break(size.x, factor, linesThatFit(factor) > 1);
      if (!fits(lines, factor)) Cut(lines, linesThatFit(factor), size.x, factor);
    }
  }

  lineCount = text.empty() ? 0 : lines.size();
  PlaceLines(lines, factor);
}

void Text::PlaceLines(const std::vector<Line>& lines, float factor) {
  const float block = LineHeight(factor) * static_cast<float>(lines.size() - 1);
  const float capitals = CapitalsMiddle * style.size * factor;
  float top = rectUsed.Center().y + block / 2 - capitals;
  if (verticalAlign == VerticalAlign::Top) top = rectUsed.Top() - LineHeight(factor) / 2 - capitals;
  if (verticalAlign == VerticalAlign::Bottom) top = rectUsed.y + LineHeight(factor) / 2 + block - capitals;

  quads.clear();
  // All outlines lie behind all letters.
  for (const bool outlined : {true, false}) {
    float baseline = top;
    for (const Line& line : lines) {
      float left = rectUsed.x;
      if (align == Align::Center) left = rectUsed.Center().x - line.width / 2;
      if (align == Align::Right) left = rectUsed.Right() - line.width;
      for (std::size_t index = line.first; index < line.last; ++index) {
        const Vec2 pen{left + spans[index].start - spans[line.first].start, baseline};
        if (!items[index].sprite) {
          AddLetter(items[index], pen, factor, outlined);
        } else if (!outlined) {
          AddPicture(items[index], pen, factor);
        }
      }
      baseline -= LineHeight(factor);
    }
  }
}

void Text::AddPicture(const Item& item, Vec2 pen, float factor) {
  const float size = looks[item.look].size * factor;
  const Vec2 natural = item.sprite->GetSize();
  const auto [relativeHeight, space] = SizeOfPicture(item.letter != 0);
  const float height = size * relativeHeight;
  const Rect rect{pen.x + space * size, pen.y + CapitalsMiddle * size - height / 2, height * natural.x / natural.y,
                  height};
  const Region region =
      GetStage().GetSprites().GetRegion(*item.sprite, rect.width * pixelsUsed, rect.height * pixelsUsed);
  if (region.texture) quads.push_back({region, rect, Color{255, 255, 255, color.a}});
}

void Text::AddLetter(const Item& item, Vec2 pen, float factor, bool outlined) {
  const TextStyle& look = looks[item.look];
  if (outlined && look.outline <= 0) return;
  Font& font = FontOf(item.look, factor, outlined);
  const Font::Glyph& glyph = font.Get(item.letter);
  if (!glyph.region.texture) return;
  const float rim = font.GetOutline();
  const float left = pen.x + (glyph.left - rim) / pixelsUsed;
  const float top = pen.y + (font.GetAscent() - rim) / pixelsUsed;
  const float height = glyph.height / pixelsUsed;
  quads.push_back({glyph.region,
                   {left, top - height, glyph.width / pixelsUsed, height},
                   outlined ? look.outlineColor : look.color});
}

std::size_t Text::CountLines() {
  FollowLanguage();
  Layout(GetStage().GetRasterScale(GetStage().GetPixelsPerUnit()));
  return lineCount;
}

Vec2 Text::SizeIn(float width) {
  FollowLanguage();
  const float pixels = GetStage().GetRasterScale(GetStage().GetPixelsPerUnit());
  if (parsed && measured.width == width && measured.pixels == pixels) return measured.size;
  if (!parsed || isCut) Parse();
  pixelsUsed = pixels;
  Vec2 size;
  for (const Line& line : Break(width, 1)) {
    size.x = std::max(size.x, line.width);
    size.y += LineHeight(1);
  }
  MarkOld();
  measured = {width, pixels, size};
  return size;
}

Vec2 Text::GetPreferredSize() {
  const Vec2 size = SizeIn(Unlimited);
  return {std::ceil(size.x) + 1, size.y};
}

float Text::GetHeightFor(float width) {
  return SizeIn(width).y;
}

std::size_t Text::CountLinesFor(float width) {
  return static_cast<std::size_t>(std::lround(SizeIn(width).y / LineHeight(1)));
}

void Text::Draw(Painter& painter) {
  FollowLanguage();
  if (text.empty()) return;
  Layout(GetStage().GetRasterScale(painter.GetPixelsPerUnit()));
  for (const Quad& quad : quads) painter.Draw(quad.region, quad.rect, quad.color);
}

}  // namespace engine
