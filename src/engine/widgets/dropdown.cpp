#include "engine/widgets/dropdown.h"

#include "engine/nodes/node.h"

namespace engine {

void Dropdown::OnFirstFrame() {
  for (std::size_t index = 0; index < Option.size(); ++index) {
    Option[index].Clicked.Subscribe(*this, [this, index] {
      List->SetActive(false);
      SetValue(static_cast<int>(index));
    });
  }
  List->SetActive(false);
}

// A view file has as many option buttons as its longest list; the others stay hidden.
void Dropdown::SetOptions(std::vector<std::string> texts) {
  options = std::move(texts);
  options.resize(std::min(options.size(), Option.size()));
  for (std::size_t index = 0; index < Option.size(); ++index) {
    Option[index].GetNode().SetActive(index < options.size());
    auto* text = Option[index].GetNode().GetInChildren<Text>(true);
    if (text && index < options.size()) text->SetText(options[index]);
  }
  Caption->SetText(
      options.empty() ? "" : options[static_cast<std::size_t>(std::min(value, static_cast<int>(options.size()) - 1))]);
}

void Dropdown::SetValue(int newValue) {
  if (newValue < 0 || newValue >= static_cast<int>(options.size())) return;
  Caption->SetText(options[static_cast<std::size_t>(newValue)]);
  if (std::exchange(value, newValue) != newValue) ValueChanged.Raise(value);
}

void Dropdown::Click() {
  if (!IsActiveAndInteractable()) return;
  List->SetActive(!List->IsActive());
  Button::Click();
}

}  // namespace engine
