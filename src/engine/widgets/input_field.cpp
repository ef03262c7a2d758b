#include "engine/widgets/input_field.h"

#include <algorithm>

#include "base/codec.h"
#include "engine/stage.h"
#include "engine/views/attributes.h"

namespace engine {
namespace {

constexpr Color Chosen{0xC4, 0x5A, 0x14, 255};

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
  std::u32string letters = base::ToLetters(newText);
  if (filter) std::erase_if(letters, [this](char32_t letter) { return !filter(letter); });
  if (limit > 0 && letters.size() > limit) letters.resize(limit);
  newText = base::FromLetters(letters);
  const bool isNew = newText != value;
  value = std::move(newText);
  MoveCursor(letters.size());
  if (isNew) ValueChanged.Raise(value);
}

void InputField::Replace(std::size_t begin, std::size_t end, const std::u32string& letters) {
  std::u32string all = base::ToLetters(value);
  all.replace(begin, end - begin, letters);
  SetText(base::FromLetters(all));
  // A listener to the change may have set another text.
  MoveCursor(std::min(begin + letters.size(), base::ToLetters(value).size()));
}

void InputField::MoveCursor(std::size_t place) {
  cursor = place;
  ChooseAll(false);
  ShowValue();
}

void InputField::ChooseAll(bool choose) {
  if (choose == isAllChosen) return;
  isAllChosen = choose;
  if (choose) usualColor = Text->GetColor();
  Text->SetColor(choose ? Chosen : usualColor);
}

void InputField::OnTyped(std::string_view text) {
  const std::u32string typed = base::ToLetters(text);
  std::u32string taken = typed;
  if (filter) std::erase_if(taken, [this](char32_t letter) { return !filter(letter); });
  const bool isRefused = taken.size() < typed.size();
  const std::size_t count = base::ToLetters(value).size();
  const std::size_t kept = isAllChosen ? 0 : count;
  if (limit > 0) taken.resize(std::min(taken.size(), limit - std::min(kept, limit)));
  if (!taken.empty()) Replace(isAllChosen ? 0 : cursor, isAllChosen ? count : cursor, taken);
  if (isRefused) LetterRefused.Raise();
}

void InputField::OnKey(std::string_view key) {
  const std::size_t count = base::ToLetters(value).size();
  const bool isErased = key == "Backspace" || key == "Delete";
  if (key == "Return") {
    SetFocus(false);
  } else if (isErased && isAllChosen) {
    Replace(0, count, {});
  } else if (key == "Backspace" && cursor > 0) {
    Replace(cursor - 1, cursor, {});
  } else if (key == "Delete" && cursor < count) {
    Replace(cursor, cursor + 1, {});
  } else if (key == "Home" || key == "End") {
    MoveCursor(key == "Home" ? 0 : count);
  } else if (key == "Left" || key == "Right") {
    MoveCursor(key == "Left" ? std::max<std::size_t>(cursor, 1) - 1 : std::min(cursor + 1, count));
  } else if (key == "Ctrl+A") {
    ChooseAll(count > 0);
  }
}

void InputField::OnUpdate() {
  const bool focus = HasFocus();
  const bool isCursorOn = focus && std::fmod(GetStage().GetClock().UnscaledTime(), 1.0) < 0.5;
  if (isCursorOn == cursorShown && focus == focusShown) return;
  cursorShown = isCursorOn;
  focusShown = focus;
  if (!focus) ChooseAll(false);
  ShowValue();
}

void InputField::ShowValue() {
  const std::u32string letters = base::ToLetters(value);
  // Within the text the cursor doesn't blink: the letters behind it would jump.
  const char* mark = !HasFocus() ? "" : cursorShown || cursor < letters.size() ? "|" : " ";
  Text->SetRichText(false);
  Text->SetText(base::FromLetters(letters.substr(0, cursor)) + mark + base::FromLetters(letters.substr(cursor)));
  if (Placeholder) Placeholder->SetActive(value.empty() && !HasFocus());
}

void InputField::Configure(Attributes& attributes) {
  limit = static_cast<std::size_t>(attributes.Number("limit"));
}

}  // namespace engine
