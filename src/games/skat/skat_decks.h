#pragma once

#include "base/container.h"
#include "games/skat/skat_ids.h"
#include "interfaces/card_sprites.h"

namespace skat {

// Every table of Skat is played with the player's own deck.
class SkatCardAssetLoadingStrategy final : public interfaces::ICardAssetLoadingStrategy {
 public:
  base::Task<> LoadCardAssets(shared::Ticket) override {
    return cardSpritesService->LoadCardDeck(SkatDeckNames::MigrateCardName(cardSpritesService->CurrentFrontId()),
                                            cardSpritesService->CurrentBackId(),
                                            cardSpritesService->CurrentDeckColorType());
  }

 private:
  base::Inject<interfaces::ICardSpritesService> cardSpritesService;
};

}  // namespace skat
