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
  // Prefixes for the pictures of the cards, of their suits, and of the backs that only this deck has.
  std::string CardPath, SuitPath, DeckAtlasPath;
  // In the order of the game's card numbers.
  std::vector<std::string> Suits, Ranks;
  // Another prefix, for the cards of `SpecialRanks`.
  std::string SpecialCardPath;
  std::vector<std::string> SpecialRanks;
  // Cards without a suit, before and after all others. They use `SpecialCardPath`, if there is one.
  std::vector<std::string> FirstCards, OtherCards;
  // The deck uses this variant of all its pictures.
  std::string Variant;
  std::string Glow = "cards/back/glow";
  std::string Shadow = "cards/back/shadow";
  std::string LocaPrefix;
  bool IsSingleColor = false;
  // Languages with letters of their own on the cards; all others use the default.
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
  // The first one replaces a chosen deck that no longer exists.
  std::vector<CardDeckCatalogCollection> AvailableDeckConfigurations;
  // In the order in which the player leafs through them.
  std::vector<std::string> AvailableBacks;
  std::string BackPath = "cards/back/";
  // The scale of a card in the player's hand, for which its picture is made.
  float HandScale = 1;

  // Null when there is none.
  const CardDeckCatalogCollection* GetCardDeckCatalogCollection(const std::string& deckName) const;
};
BOOST_DESCRIBE_STRUCT(CardAssetsCatalog, (), (AvailableDeckConfigurations, AvailableBacks, BackPath, HandScale))

}  // namespace shell
