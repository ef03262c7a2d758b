#pragma once

#include <boost/describe.hpp>
#include <string>
#include <vector>

#include "interfaces/card_sprites.h"
#include "interfaces/localization.h"

namespace shell {

// The pictures of a deck in one language, by their names in the art folder.
struct CardDeckCatalog {
  std::vector<std::string> SuitsTwoColors, SuitsFourColors;
  std::vector<std::string> FrontsTwoColors, FrontsFourColors;

  // What is missing in one colouring is taken from the other.
  const std::vector<std::string>& GetSuits(interfaces::DeckColorType colors) const;
  const std::vector<std::string>& GetFronts(interfaces::DeckColorType colors) const;
};

// A deck that players may choose. The picture of a card is named "{suit}_{rank}".
struct CardDeckCatalogCollection {
  std::string Name;
  // What stands before the names of the cards, of the signs of their suits, and of the backs that only this deck has.
  std::string CardPath, SuitPath, DeckAtlasPath;
  // In the order of the game's card numbers.
  std::vector<std::string> Suits, Ranks;
  // Where the cards of some ranks differ from the others.
  std::string SpecialCardPath;
  std::vector<std::string> SpecialRanks;
  // Cards without a suit, before and behind all others. They lie with the special ones, where there are such.
  std::vector<std::string> FirstCards, OtherCards;
  // The set of variants that all pictures of the deck take.
  std::string Variant;
  std::string Glow = "cards/back/glow";
  std::string Shadow = "cards/back/shadow";
  std::string LocaPrefix;
  bool IsSingleColor = false;
  // Those with letters of their own; all others see the default.
  std::vector<interfaces::SystemLanguage> AvailableLanguages;
  interfaces::SystemLanguage DefaultLanguage = interfaces::SystemLanguage::German;

  CardDeckCatalog GetCatalog(interfaces::SystemLanguage language) const;
};
BOOST_DESCRIBE_STRUCT(CardDeckCatalogCollection, (),
                      (Name, CardPath, SuitPath, DeckAtlasPath, Suits, Ranks, SpecialCardPath, SpecialRanks, FirstCards,
                       OtherCards, Variant, Glow, Shadow, LocaPrefix, IsSingleColor, AvailableLanguages,
                       DefaultLanguage))

// The decks and backs of a game, as the file Decks.json of its design lists them.
struct CardAssetsCatalog {
  // The first takes the place of a chosen deck that is gone.
  std::vector<CardDeckCatalogCollection> AvailableDeckConfigurations;
  // In the order in which the player leafs through them.
  std::vector<std::string> AvailableBacks;
  std::string BackPath = "cards/back/";
  // Of a card in the player's hand: its picture is made for that size.
  float HandScale = 1;

  // Null when there is none.
  const CardDeckCatalogCollection* GetCardDeckCatalogCollection(const std::string& deckName) const;
};
BOOST_DESCRIBE_STRUCT(CardAssetsCatalog, (), (AvailableDeckConfigurations, AvailableBacks, BackPath, HandScale))

}  // namespace shell
