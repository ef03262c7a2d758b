#include "shell/decks/card_assets_catalog.h"

#include "base/collections.h"
#include "shell/texts/localization.h"

namespace shell {
namespace {

using interfaces::DeckColorType;
using interfaces::SystemLanguage;

using Names = std::vector<std::string>;

const Names& FirstFilled(const Names& wanted, const Names& other) {
  return wanted.empty() ? other : wanted;
}

Names WithVariant(Names names, const std::string& variant) {
  for (std::string& name : names) name += variant;
  return names;
}

}  // namespace

const Names& CardDeckCatalog::GetSuits(DeckColorType colors) const {
  return colors == DeckColorType::TwoColors ? FirstFilled(SuitsTwoColors, SuitsFourColors)
                                            : FirstFilled(SuitsFourColors, SuitsTwoColors);
}

const Names& CardDeckCatalog::GetFronts(DeckColorType colors) const {
  return colors == DeckColorType::TwoColors ? FirstFilled(FrontsTwoColors, FrontsFourColors)
                                            : FirstFilled(FrontsFourColors, FrontsTwoColors);
}

CardDeckCatalog CardDeckCatalogCollection::GetCatalog(SystemLanguage language) const {
  const std::string letters = GetCardLetters(base::Contains(AvailableLanguages, language) ? language : DefaultLanguage);
  const std::string variant = Variant.empty() ? "" : "+" + Variant;

  CardDeckCatalog catalog;
  const auto addOthers = [&](const Names& cards) {
    const std::string& path = SpecialCardPath.empty() ? CardPath : SpecialCardPath;
    for (const std::string& card : cards) catalog.FrontsFourColors.push_back(path + card + variant + letters);
  };
  addOthers(FirstCards);
  for (const std::string& suit : Suits) {
    catalog.SuitsFourColors.push_back(SuitPath + suit + variant);
    for (const std::string& rank : Ranks) {
      const std::string& path = base::Contains(SpecialRanks, rank) ? SpecialCardPath : CardPath;
      catalog.FrontsFourColors.push_back(path + suit + "_" + rank + variant + letters);
    }
  }
  addOthers(OtherCards);
  if (IsSingleColor) return catalog;
  catalog.SuitsTwoColors = WithVariant(catalog.SuitsFourColors, "+two_colors");
  catalog.FrontsTwoColors = WithVariant(catalog.FrontsFourColors, "+two_colors");
  return catalog;
}

const CardDeckCatalogCollection* CardAssetsCatalog::GetCardDeckCatalogCollection(const std::string& deckName) const {
  return base::FindBy(AvailableDeckConfigurations, &CardDeckCatalogCollection::Name, deckName);
}

}  // namespace shell
