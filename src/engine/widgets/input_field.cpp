#include "engine/widgets/input_field.h"

#include <algorithm>

#include "base/codec.h"
#include "engine/stage.h"
#include "engine/views/attributes.h"

namespace engine {

bool InputField::HasFocus() const {
  return GetStage().GetTypingTarget() == this;
}

void InputField::SetFocus(bool focus) {
  if (focus == HasFocus()) return;
  GetStage().SetTypingTarget(focus ? this : nullptr);
  ShowValue();
}

void InputField::SetText(std::string newText) {
  std::u32string letters = base::ToLetters(newText);
  if (filter) std::erase_if(letters, [this](char32_t letter) { return !filter(letter); });
  if (limit > 0 && letters.size() > limit) letters.resize(limit);
  newText = base::FromLetters(letters);
  if (newText == value) return;
  value = std::move(newText);
  ShowValue();
  ValueChanged.Raise(value);
}

void InputField::OnTyped(std::string_view text) {
  SetText(value + std::string{text});
  const std::u32string letters = base::ToLetters(text);
  if (filter && !std::all_of(letters.begin(), letters.end(), filter)) LetterRefused.Raise();
}

void InputField::OnKey(std::string_view key) {
  if (key == "Backspace" && !value.empty()) {
    std::u32string letters = base::ToLetters(value);
    letters.pop_back();
    SetText(base::FromLetters(letters));
  } else if (key == "Return") {
    SetFocus(false);
  }
}

void InputField::OnUpdate() {
  const bool focus = HasFocus();
  const bool cursor = focus && std::fmod(GetStage().GetClock().UnscaledTime(), 1.0) < 0.5;
  if (cursor == cursorShown && focus == focusShown) return;
  cursorShown = cursor;
  focusShown = focus;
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
