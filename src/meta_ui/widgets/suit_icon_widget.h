#pragma once

#include "base/container.h"
#include "engine/nodes/component.h"
#include "interfaces/card_sprites.h"

namespace engine {
class Attributes;
}

namespace meta_ui {

// Shows the sign of a suit as the player's deck draws it, on the image of its node.
class SuitIconWidget final : public engine::Component {
 public:
  // By the game's number for it; -1 for none.
  void SetSuit(int suit);
  // suit="3"
  void Configure(engine::Attributes& attributes);

 private:
  void OnCreated() override;
  void Refresh();

  int suitValue = -1;
  base::Inject<interfaces::ICardSpritesService> cardSpritesService;
  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace meta_ui
