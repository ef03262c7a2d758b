#pragma once

#include "engine/pointer.h"
#include "foundation/view_loader.h"
#include "match/cards/card_drag.h"
#include "match/cards/card_location.h"

// Use match/cards for games whose hidden cards are interchangeable: the service says how many there are, and the table
// moves any of them. If hidden cards have ids too, and places in a pile, use match/piles.
namespace match {

// All cards of a table and the locations that hold them. Makes the cards, moves them from one location to another, and
// tells the locations what the finger does. The locations are nodes below its own, whose names each game maps to its
// numbers.
class CardLocationContainer : public engine::Component, public engine::PointerTarget, public engine::DragTarget {
 public:
  // The location that stands in for one that the table doesn't have.
  static constexpr int Fallback = -1;

  void RemoveAllCards();
  // In front of all other cards.
  engine::Node& GetDragLayer() const { return *DragLayer; }

  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent& event) override;
  bool OnDragBegin(const engine::PointerEvent&) override;
  void OnDrag(const engine::PointerEvent& event) override;
  void OnDragEnd(const engine::PointerEvent& event) override;

 protected:
  const std::vector<CardLocation*>& GetLocations();
  CardLocation& GetCardLocation(int location);
  // Does nothing when the source has no such card.
  void MoveCard(int source, int target, int id, bool instant, bool playSound);
  void MoveAllCards(int source, int target, bool instant, bool playSound);
  void AddToTargetLocation(int id, CardView& card, CardLocation& target, bool instant, bool playSound);
  CardView& SpawnCard();
  void RefreshDeckAsset();

 private:
  // None for a location that gets its number later.
  virtual std::optional<int> NumberOf(const std::string& locationName) const = 0;
  virtual std::string NameOf(int location) const = 0;
  void TellTouched(void (TouchTarget::*hook)(const engine::PointerEvent&), const engine::PointerEvent& event);

  engine::Child<engine::Node> DragLayer;
  BOOST_DESCRIBE_CLASS(CardLocationContainer, (), (), (), (DragLayer))

  std::vector<CardLocation*> locations;
  // The pointer ends the press when a drag begins. For cards, the touch goes on.
  bool isDragging = false;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<interfaces::ICardSpritesService> cardSpritesService;
};

}  // namespace match
