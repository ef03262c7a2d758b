#include "shell/screens/overlays.h"

#include "engine/motion/animator.h"
#include "engine/nodes/node.h"

namespace shell {

using Position = interfaces::BlimpMessages::Show::Position;

void BlimpTextView::Init(const std::string& text) {
  shownText = text;
  BlimpText->SetText(text);
  const auto leave = [this] { GetNode().Destroy(); };
  if (auto* player = GetNode().GetInChildren<engine::ClipPlayer>(true)) {
    player->Play("Show", leave);
  } else {
    leave();
  }
}

void BlimpScreenPresenter::OnBeforeOpen() {
  messageBus->Subscribe<interfaces::BlimpMessages::Show>(WhileOpen(), [this](const auto& message) { Show(message); });
}

void BlimpScreenPresenter::Show(const interfaces::BlimpMessages::Show& message) {
  for (const BlimpTextView* blimp : Container->GetAllInChildren<BlimpTextView>(true)) {
    if (blimp->GetText() == message.Text) return;
  }
  const char* view = message.TextPosition == Position::Top ? "kit/BlimpTop" : "kit/BlimpCenter";
  viewLoader->Build(view, *Container).Get<BlimpTextView>()->Init(message.Text);
}

}  // namespace shell
