#pragma once

#include "interfaces/fake_card_set_keys.h"
#include "rules/maumau/fake_card_set.h"

namespace maumau {

class MauMauFakeCardSetKeys final : public interfaces::IFakeCardSetKeys {
 public:
  std::vector<std::string> GetKeys() const override {
    return {MauMauFakeCardSetKey::DrawSixCardsReshuffleNoCardsLeftOver,
            MauMauFakeCardSetKey::DrawSixCardsReshuffleTwoCardsLeftOver,
            MauMauFakeCardSetKey::DrawSixCardsReshuffleTwoCardsLeftOverEmptyDrawPile};
  }
};

}  // namespace maumau
