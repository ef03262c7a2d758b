#pragma once

#include <functional>
#include <string>

#include "base/event.h"
#include "engine/nodes/component.h"
#include "engine/pointer.h"
#include "engine/views/parts.h"
#include "engine/widgets/text.h"

namespace engine {

// Receives what the player types.
class TypingTarget {
 public:
  virtual ~TypingTarget() = default;
  virtual void OnTyped(std::string_view text) = 0;
  // "Backspace", "Return", "Ctrl+A" and the like.
  virtual void OnKey(std::string_view key) = 0;
};

// One line that the player types, shown in the text "Text". While it is empty and not in use, "Placeholder" is shown.
class InputField final : public Component, public PointerTarget, public TypingTarget {
 public:
  InputField() { UpdateEveryFrame(); }

  base::Event<const std::string&> ValueChanged;
  // Something was typed that the filter doesn't take.
  base::Event<> LetterRefused;

  const std::string& GetText() const { return value; }
  void SetText(std::string newText);
  // In letters, not in bytes; 0 for any number.
  void SetCharacterLimit(std::size_t count) { limit = count; }
  // Which letters are taken.
  void SetFilter(std::function<bool(char32_t)> letterFilter) { filter = std::move(letterFilter); }

  bool HasFocus() const;
  void SetFocus(bool focus);

  void OnClick(const PointerEvent&) override { SetFocus(true); }
  void OnTyped(std::string_view text) override;
  void OnKey(std::string_view key) override;
  void Configure(Attributes& attributes);

 private:
  void OnFirstFrame() override { ShowValue(); }
  void OnUpdate() override;
  void OnDisabled() override { SetFocus(false); }
  void ShowValue();
  // Replaces the letters in [begin, end).
  void Replace(std::size_t begin, std::size_t end, const std::u32string& letters);
  void MoveCursor(std::size_t place);
  // Selects the whole text, so that what is typed next replaces it.
  void ChooseAll(bool choose);

  Child<engine::Text> Text;
  OptionalChild<Node> Placeholder;
  std::string value;
  // The letter before which the next one is inserted.
  std::size_t cursor = 0;
  bool isAllChosen = false;
  Color usualColor;
  std::size_t limit = 0;
  std::function<bool(char32_t)> filter;
  bool cursorShown = false;
  bool focusShown = false;
  BOOST_DESCRIBE_CLASS(InputField, (), (), (), (Text, Placeholder))
};

}  // namespace engine
