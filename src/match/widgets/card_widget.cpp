#include "match/widgets/card_widget.h"

#include "engine/nodes/node.h"
#include "engine/views/attributes.h"

namespace match {

void CardWidget::OnCreated() {
  GetNode().Get<engine::Image>()->SetKeepAspect(true);
  Clear();
  messageBus->Subscribe<interfaces::DeckSpriteMessages::Loaded>(*this, [this](const auto&) { Refresh(); });
}

void CardWidget::Configure(engine::Attributes& attributes) {
  if (attributes.Has("card")) SetCard(static_cast<int>(attributes.Number("card")));
}

void CardWidget::SetCard(int cardId) {
  card = cardId;
  Refresh();
}

void CardWidget::Clear() {
  card.reset();
  GetNode().Get<engine::Image>()->SetSprite("");
}

void CardWidget::Refresh() {
  if (!card) return;
  const interfaces::DeckSprites& deck = cardSpritesService->GetDeckSprites();
  const auto index = static_cast<std::size_t>(*card);
  engine::Sprite* picture = *card < 0                        ? deck.BackCard
                            : index < deck.FrontCards.size() ? deck.FrontCards[index]
                                                             : nullptr;
  if (picture) GetNode().Get<engine::Image>()->SetSprite(picture);
}

}  // namespace match
