#include "games/test_card_indices.h"

#include <algorithm>
#include <map>
#include <span>

#include "engine/hits.h"
#include "engine/stage.h"
#include "engine/widgets/image.h"

namespace games {
namespace {

using engine::Vec2;

constexpr Vec2 CardSize{240, 370};
// From the upper left corner of a card. The index ends below the sign of its suit.
constexpr Vec2 IndexBegin{8, 20};
const std::map<std::string, Vec2> IndexEnds{{"cards/french/", {65, 133}}, {"cards/german/", {65, 133}},
                                            {"cards/tarot/", {65, 133}},  {"cards/modern/", {81, 184}},
                                            {"cards/simple/", {83, 185}}, {"cards/crazy8/", {83, 185}}};

Vec2 FindLargestIndexEnd(const shell::CardAssetsCatalog& decks) {
  Vec2 largest;
  for (const shell::CardDeckCatalogCollection& deck : decks.AvailableDeckConfigurations) {
    for (const std::string& folder : {deck.CardPath, deck.SpecialCardPath}) {
      if (folder.empty()) continue;
      const Vec2 end = IndexEnds.at(folder);
      largest = {std::max(largest.x, end.x), std::max(largest.y, end.y)};
    }
  }
  return largest;
}

bool IsCard(const engine::Image& image) {
  const engine::Sprite* picture = image.GetSprite();
  return picture && picture->GetName().starts_with("cards/") && picture->GetSize() == CardSize;
}

bool CanBeRead(const engine::Node& card, Vec2 indexEnd, std::span<engine::Image* const> cardsAbove) {
  constexpr int Steps = 4;
  const engine::Rect rect = card.GetRect();
  for (int column = 0; column <= Steps; ++column) {
    for (int row = 0; row <= Steps; ++row) {
      const Vec2 share = Vec2{static_cast<float>(column), static_cast<float>(row)} * (1.0f / Steps);
      const Vec2 place = IndexBegin + (indexEnd - IndexBegin) * share;
      const Vec2 point =
          card.ToWorld({rect.x + rect.width * place.x / CardSize.x, rect.Top() - rect.height * place.y / CardSize.y});
      if (!engine::IsPointerOver(point, card.GetStage().GetRoot())) return false;
      for (const engine::Image* other : cardsAbove)
        if (engine::IsPointerOver(point, other->GetNode())) return false;
    }
  }
  return true;
}

}  // namespace

std::vector<std::string> FindHiddenIndices(const engine::Node& place, const shell::CardAssetsCatalog& decks) {
  const Vec2 indexEnd = FindLargestIndexEnd(decks);
  // From the lowest to the uppermost.
  auto cards = place.GetStage().GetRoot().GetAllInChildren<engine::Image>();
  std::erase_if(cards, [](const engine::Image* image) { return !IsCard(*image); });

  std::vector<std::string> hidden;
  for (std::size_t index = 0; index < cards.size(); ++index) {
    const engine::Node& card = cards[index]->GetNode();
    const std::string& picture = cards[index]->GetSprite()->GetName();
    if (picture.starts_with("cards/back/") || !card.IsBelow(place)) continue;
    if (!CanBeRead(card, indexEnd, std::span{cards}.subspan(index + 1))) hidden.push_back(picture);
  }
  return hidden;
}

}  // namespace games
