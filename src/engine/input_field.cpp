#include "engine/input_field.h"

#include "base/codec.h"
#include "engine/attributes.h"
#include "engine/stage.h"

namespace engine {
namespace {

std::u32string ToLetters(std::string_view text) {
  const std::u16string units = base::ToUtf16(text);
  std::u32string letters;
  for (std::size_t index = 0; index < units.size(); ++index) {
    char32_t letter = units[index];
    if (letter >= 0xD800 && letter < 0xDC00 && index + 1 < units.size()) {
      letter = 0x10000 + ((letter - 0xD800) << 10) + (units[++index] - 0xDC00u);
    }
    letters += letter;
  }
  return letters;
}

std::string ToText(const std::u32string& letters) {
  std::u16string units;
  for (const char32_t letter : letters) {
    if (letter >= 0x10000) {
      units += static_cast<char16_t>(0xD7C0 + (letter >> 10));
      units += static_cast<char16_t>(0xDC00 + (letter & 0x3FF));
    } else {
      units += static_cast<char16_t>(letter);
    }
  }
  return base::FromUtf16(units);
}

}  // namespace

bool InputField::HasFocus() const {
  return GetStage().GetTypingTarget() == this;
}

void InputField::SetFocus(bool focus) {
  if (focus == HasFocus()) return;
  GetStage().SetTypingTarget(focus ? this : nullptr);
  ShowValue();
}

void InputField::SetText(std::string newText) {
  std::u32string letters = ToLetters(newText);
  if (filter) std::erase_if(letters, [this](char32_t letter) { return !filter(letter); });
  if (limit > 0 && letters.size() > limit) letters.resize(limit);
  newText = ToText(letters);
  if (newText == value) return;
  value = std::move(newText);
  ShowValue();
  ValueChanged.Raise(value);
}

void InputField::OnTyped(std::string_view text) {
  SetText(value + std::string{text});
}

void InputField::OnKey(std::string_view key) {
  if (key == "Backspace" && !value.empty()) {
    std::u32string letters = ToLetters(value);
    letters.pop_back();
    SetText(ToText(letters));
  } else if (key == "Return") {
    SetFocus(false);
    Submitted.Raise(value);
  }
}

void InputField::OnUpdate() {
  const bool show = HasFocus() && std::fmod(GetStage().GetClock().UnscaledTime(), 1.0) < 0.5;
  if (show == cursorShown) return;
  cursorShown = show;
  ShowValue();
}

void InputField::ShowValue() {
  Text->SetRichText(false);
  Text->SetText(value + (cursorShown ? "|" : HasFocus() ? " " : ""));
  if (Placeholder) Placeholder->SetActive(value.empty() && !HasFocus());
}

void InputField::Configure(Attributes& attributes) {
  limit = static_cast<std::size_t>(attributes.Number("limit"));
}

}  // namespace engine
