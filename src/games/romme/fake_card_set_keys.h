#pragma once

#include "interfaces/fake_card_set_keys.h"

namespace romme {

// Keys that deal the cards of the lesson in a normal match: who gets the pupil's hand, and whether all hands are open.
class RommeFakeCardSetKeys final : public interfaces::IFakeCardSetKeys {
 public:
  std::vector<std::string> GetKeys() const override {
    return {"Set_1_P0_Revealed", "Set_1_P0_Obfuscated", "Set_1_P1_Revealed"};
  }
};

}  // namespace romme
