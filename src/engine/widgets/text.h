#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/drawing/fonts.h"
#include "engine/drawing/graphic.h"
#include "engine/drawing/sprites.h"

namespace engine {

class Attributes;

struct TextStyle {
  Face face = Face::Heavy;
  // The size of the letters in canvas units.
  float size = 32;
  Color color{0x4A, 0x2B, 0x1F, 255};
  float outline = 0;
  Color outlineColor{0x5E, 0x16, 0x10, 255};
};

// The named styles of views and of <Style=Name> tags.
using TextStyles = std::unordered_map<std::string, TextStyle>;

enum class Align { Left, Center, Right };
enum class VerticalAlign { Top, Middle, Bottom };

// What happens to a text that is too large for its box.
enum class Overflow {
  // One line that shrinks to 80 %, then breaks into as many lines as the box holds, then ends with "…".
  Fit,
  // Lines as wide as the box, which then shrink and end in the same way.
  Wrap,
  // As it is, over the edge.
  Spill
};

// Text with tags: <b>, <color=#RRGGBB>, <size=1.3em>, <Style=Name>, each up to its </tag>, and <sprite name=item_sc>.
// An unknown tag is shown as it is.
class Text final : public Graphic {
 public:
  const std::string& GetText() {
    FollowLanguage();
    return text;
  }
  void SetText(std::string_view newText);
  // A localized text that follows changes of the language.
  void SetKey(std::string key);
  // Text that is made anew with each change of the language.
  void SetTextMaker(std::function<std::string()> maker);
  const TextStyle& GetStyle() const { return style; }
  void SetStyle(const TextStyle& newStyle);
  void SetColor(Color newColor) override;
  void SetFontSize(float size);
  void SetOverflow(Overflow newOverflow);
  // Off for what players typed themselves.
  void SetRichText(bool rich);

  // The number of lines in its box.
  std::size_t CountLines();
  // The size that the text takes when each paragraph has one line.
  Vec2 GetPreferredSize();
  // The height when broken into lines of this width.
  float GetHeightFor(float width);
  // The number of lines of this width, however many of them the box shows.
  std::size_t CountLinesFor(float width);

  void Configure(Attributes& attributes);
  void Draw(Painter& painter) override;

 private:
  // A letter or an inline picture, with the style it is drawn in.
  struct Item {
    char32_t letter = 0;
    Sprite* sprite = nullptr;
    std::size_t look = 0;
  };
  // Where an item begins and ends when all stand in one line.
  struct Span {
    float start = 0;
    float end = 0;
  };
  // What is drawn: a letter, its outline or a picture.
  struct Quad {
    Region region;
    Rect rect;
    Color color;
  };
  struct Line {
    std::size_t first = 0;
    std::size_t last = 0;
    float width = 0;
  };

  void FollowLanguage();
  void Parse();
  void Layout(float pixelsPerUnit);
  void SetSpans(float factor);
  std::vector<Line> Break(float width, float factor, bool behindHyphens = false);
  float Measure(std::size_t first, std::size_t last) const;
  float Advance(const Item& item, float factor);
  float Kerning(const Item& before, const Item& item, float factor);
  Font& FontOf(std::size_t look, float factor, bool outlined = false);
  void Cut(std::vector<Line>& lines, std::size_t count, float width, float factor);
  void PlaceLines(const std::vector<Line>& lines, float factor);
  void AddPicture(const Item& item, Vec2 pen, float factor);
  void AddLetter(const Item& item, Vec2 pen, float factor, bool outlined);
  // The size when broken into lines of this width.
  Vec2 SizeIn(float width);
  // Lines move together when everything in them is smaller than the style.
  float LineHeight(float factor) const;
  void MarkOld() { pixelsUsed = 0; }

  std::string text;
  std::function<std::string()> textMaker;
  int revision = -1;
  TextStyle style;
  Align align = Align::Center;
  VerticalAlign verticalAlign = VerticalAlign::Middle;
  Overflow overflow = Overflow::Fit;
  bool richText = true;

  bool parsed = false;
  std::vector<TextStyle> looks;
  std::vector<Item> items;
  std::vector<Span> spans;

  // What the layout below was made for.
  float pixelsUsed = 0;
  Rect rectUsed;
  int atlasUsed = 0;
  bool isCut = false;
  std::size_t lineCount = 0;
  std::vector<Quad> quads;

  // The last size that was measured: some callers ask for it in every frame.
  struct Measured {
    float width = 0;
    float pixels = 0;
    Vec2 size;
  };
  Measured measured;
};

}  // namespace engine
