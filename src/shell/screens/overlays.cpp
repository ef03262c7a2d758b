#include "shell/screens/overlays.h"

#include <algorithm>

#include "engine/motion/animator.h"
#include "engine/nodes/node.h"

namespace shell {

using Position = interfaces::BlimpMessages::Show::Position;

void BlimpTextView::Init(const interfaces::BlimpMessages::Show& message, int newRow) {
  constexpr float Gap = 10;
  shown = message;
  row = newRow;
  BlimpText->SetText(message.Text);
  // Rows go down from the top edge, and up from the middle.
  const float way = (Plate->GetSize().y + Gap) * static_cast<float>(row);
  GetNode().SetAnchoredPosition({0, message.TextPosition == Position::Top ? -way : way});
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
  const auto others = Container->GetAllInChildren<BlimpTextView>(true);
  if (std::ranges::any_of(others, [&](const auto* other) { return other->GetText() == message.Text; })) return;
  int row = 0;
  const auto isTaken = [&](const auto* other) { return other->StandsAt(message.TextPosition, row); };
  while (std::ranges::any_of(others, isTaken)) ++row;
  const char* view = message.TextPosition == Position::Top ? "kit/BlimpTop" : "kit/BlimpCenter";
  viewLoader->Build(view, *Container).Get<BlimpTextView>()->Init(message, row);
}

}  // namespace shell
