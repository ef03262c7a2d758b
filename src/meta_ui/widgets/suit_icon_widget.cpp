#include "meta_ui/widgets/suit_icon_widget.h"

#include "engine/nodes/node.h"
#include "engine/views/attributes.h"
#include "engine/widgets/image.h"

namespace meta_ui {

void SuitIconWidget::OnCreated() {
  messageBus->Subscribe<interfaces::DeckSpriteMessages::Loaded>(*this, [this](const auto&) { Refresh(); });
}

void SuitIconWidget::Configure(engine::Attributes& attributes) {
  if (attributes.Has("suit")) SetSuit(static_cast<int>(attributes.Number("suit")));
}

void SuitIconWidget::SetSuit(int suit) {
  suitValue = suit;
  Refresh();
}

void SuitIconWidget::Refresh() {
  const auto& suits = cardSpritesService->GetDeckSprites().Suits;
  const auto index = static_cast<std::size_t>(suitValue);
  if (suitValue >= 0 && index < suits.size()) GetNode().Get<engine::Image>()->SetSprite(suits[index]);
}

}  // namespace meta_ui
