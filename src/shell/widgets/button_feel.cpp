#include "shell/widgets/button_feel.h"

#include "engine/motion/node_tweens.h"

namespace shell {
namespace {

engine::Node& WrapperOf(engine::Node& node) {
  const auto& children = node.GetChildren();
  return !children.empty() && children.front()->GetName() == "Wrapper" ? *children.front() : node;
}

}  // namespace

void ButtonFeel::PlayClick() const {
  if (audioService && audioCatalog) audioService->PlaySfx(audioCatalog->ButtonClick);
}

void ButtonFeel::Bounce(engine::Node& node, float scale) {
  engine::Node& wrapper = WrapperOf(node);
  engine::KillTweens(wrapper);
  engine::ScaleTo(wrapper, scale, ScaleTime).SetEase(engine::Ease::OutElastic);
}

void ButtonFeel::Reset(engine::Node& node) {
  engine::Node& wrapper = WrapperOf(node);
  engine::KillTweens(wrapper);
  wrapper.SetScale(1);
}

void ButtonFeel::SetLabel(engine::Node& node, const std::string& key, std::vector<std::string> parameters,
                          int plural) const {
  for (engine::Text* text : node.GetAllInChildren<engine::Text>(true)) {
    if (l10n) {
      l10n->SetText(text, key, parameters, plural);
    } else {
      text->SetText(key);
    }
  }
}

void ButtonFeel::SetLabelPlain(engine::Node& node, const std::string& text) {
  for (engine::Text* label : node.GetAllInChildren<engine::Text>(true)) label->SetText(text);
}

}  // namespace shell
