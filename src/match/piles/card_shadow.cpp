#include "match/piles/card_shadow.h"

#include <algorithm>
#include <sstream>

namespace match {

void ShadowItem::Configure(engine::Attributes& attributes) {
  std::istringstream types{attributes.Text("types")};
  for (int type = 0; types >> type;) ShadowTypes.push_back(type);
}

void CardShadow::SetShadowType(int shadowType) {
  for (ShadowItem* item : Shadow) {
    const auto& types = item->ShadowTypes;
    item->GetNode().SetActive(std::find(types.begin(), types.end(), shadowType) != types.end());
  }
}

}  // namespace match
