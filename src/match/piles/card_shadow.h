#pragma once

#include <vector>

#include "engine/views/attributes.h"
#include "engine/views/parts.h"

namespace match {

// One of the shadows that a card may have: <ShadowItem id="Shadow1" types="1 4">. What lies in it is the picture.
class ShadowItem final : public engine::Component {
 public:
  // The game's numbers for the kinds of shadow that show it.
  std::vector<int> ShadowTypes;

  void Configure(engine::Attributes& attributes);
};

// Shows the shadow that fits to what a card does.
class CardShadow final : public engine::Component {
 public:
  void SetShadowType(int shadowType);

 private:
  engine::Children<ShadowItem> Shadow;
  BOOST_DESCRIBE_CLASS(CardShadow, (), (), (), (Shadow))
};

}  // namespace match
