#pragma once

#include <vector>

#include "base/container.h"
#include "interfaces/audio.h"
#include "match/cards/card_view.h"
#include "rules/simulation.h"

namespace match {

// The sounds of cards in all games.
struct CardAudioCatalog {
  using Clip = interfaces::AudioClipDefinition;
  Clip CardSelected{"CardSelected", {"CardSelected1", "CardSelected2", "CardSelected3"}},
      CardPickUp{"CardPickUp", {"CardPickUp1", "CardPickUp2", "CardPickUp3"}},
      CardThrowOut{"CardThrowOut", {"CardThrowOut1", "CardThrowOut2", "CardThrowOut3"}};
};

// A place on the table for cards: a pile, a hand, a trick. Each card is in exactly one, which lays it out. This base
// class puts all cards on top of each other.
class CardLocation : public engine::Component {
 public:
  static constexpr float CardAnimationDuration = 0.4f;
  static constexpr float CardSelectAnimationDuration = 0.1f;

  // The game's number for this location, and the seat that it belongs to.
  int Location = -1;
  int Owner = rules::SimPlayer::Invalid.Value;
  // Cards that enter show their backs.
  bool ForceUpsideDown = false;
  CardView::ShadowType ShadowType = CardView::ShadowType::Default;

  // In the order in which they lie.
  const std::vector<CardView*>& GetCardViews() const { return cardViews; }
  bool ContainsCard(int id) const;

  void SetVisible(bool value, bool instant);
  // The card flies here from wherever it was.
  virtual void AddCard(CardView& card, bool instant, bool playSound);
  // Returns null when there is no such card. In place of a card that this player can't see, takes any hidden one.
  virtual CardView* RemoveCard(int id, bool instant);
  virtual std::vector<CardView*> RemoveAllCards();
  virtual void UpdateCards(float) {}
  virtual void RefreshDeckAsset(const interfaces::DeckSprites& sprites);

  // upside-down="true" shadow="OnTable" gives-any="true"
  void Configure(engine::Attributes& attributes);

 protected:
  // The new parent of a card that is added.
  virtual engine::Node& GetCardContainer(const CardView&) { return GetNode(); }
  virtual void SetCardDefaultValues(CardView& card);
  // Lays out a card that was just added.
  virtual void PositionCard(CardView& card, float duration);
  virtual void CardAtFinalPosition(CardView&) {}
  virtual const interfaces::AudioClipDefinition& GetAddCardClip() const { return audioCatalog->CardPickUp; }

  std::vector<CardView*> cardViews;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<CardAudioCatalog> audioCatalog;

 private:
  CardView* FindCard(int id) const;

  // Whether RemoveCard() takes a card with another id when the wanted one isn't here.
  bool givesAnyCard = false;
};

// Marks an area where a dragged card can be dropped on the location around it.
class DropZone final : public engine::Component {
 public:
  int GetLocation() const;
};

}  // namespace match
