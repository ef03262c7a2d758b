#pragma once

#include "base/container.h"
#include "engine/widgets/image.h"
#include "interfaces/card_sprites.h"

namespace match {

// Shows one card of the player's deck on the image of its node. Until the first card there is nothing to see.
class CardWidget final : public engine::Component {
 public:
  // -1 for the back.
  void SetCard(int cardId);
  void Clear();
  // card="19"
  void Configure(engine::Attributes& attributes);

 private:
  void OnCreated() override;
  void Refresh();

  std::optional<int> card;
  base::Inject<interfaces::ICardSpritesService> cardSpritesService;
  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace match
