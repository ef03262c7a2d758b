#pragma once

#include <string>
#include <vector>

#include "base/task.h"
#include "engine/drawing/sprites.h"
#include "foundation/message_bus.h"
#include "shared/domains/matchmaking.h"

namespace interfaces {

// Whether each suit has a colour of its own. The numbers are saved in the player's preferences.
enum class DeckColorType { TwoColors, FourColors };

// The pictures of the deck that the player has chosen. There is one such record; a change of deck refills it.
struct DeckSprites {
  // By the picture index of the game's cards.
  std::vector<engine::Sprite*> FrontCards;
  std::vector<engine::Sprite*> Suits;
  engine::Sprite* BackCard = nullptr;
  engine::Sprite* GlowBackground = nullptr;
  engine::Sprite* Shadow = nullptr;
};

struct DeckSpriteMessages {
  // Everything that shows cards or suits takes the new pictures now.
  struct Loaded : foundation::IBusMessage {};
};

// Remembers which deck the player has chosen, and has its pictures.
class ICardSpritesService {
 public:
  virtual ~ICardSpritesService() = default;
  // Reads the choices; loads nothing yet.
  virtual void InitWithUserPrefs() = 0;
  // Empty for a player who has never chosen.
  virtual std::string CurrentFrontId() const = 0;
  virtual std::string CurrentBackId() const = 0;
  virtual DeckColorType CurrentDeckColorType() const = 0;
  // The last part of the keys of texts that differ from deck to deck.
  virtual std::string CurrentLocaPrefix() const = 0;
  virtual bool CurrentDeckIsSingleColor() const = 0;
  virtual bool HasSavedFrontId() const = 0;
  virtual base::Task<> LoadNextCardBack() = 0;
  virtual const DeckSprites& GetDeckSprites() const = 0;
  // Remembers the choices and loads the deck. Until its pictures are there the old ones stay.
  virtual base::Task<> LoadCardDeck(std::string frontId, std::string backId, DeckColorType deckColorType) = 0;
  // Remembers the choices, for the next load. An empty id changes nothing.
  virtual void SetCurrentValues(const std::string& frontId, const std::string& backId, DeckColorType deckColorType) = 0;
};

// Chooses the deck for a match: the player's own, where the rules of the table allow it.
class ICardAssetLoadingStrategy {
 public:
  virtual ~ICardAssetLoadingStrategy() = default;
  virtual base::Task<> LoadCardAssets(shared::Ticket ticket) = 0;
};

}  // namespace interfaces
