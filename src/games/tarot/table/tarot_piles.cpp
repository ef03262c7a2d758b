#include "games/tarot/table/tarot_piles.h"

#include "match/piles/named_attribute.h"

namespace tarot {

void TarotPileView::Configure(engine::Attributes& attributes) {
  PileView::Configure(attributes);
  TypeId = static_cast<int>(match::ReadNamed(attributes, "type", TarotPileType::Deal));
}

}  // namespace tarot
