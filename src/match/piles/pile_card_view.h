#pragma once

#include <string>

#include "engine/nodes/canvas.h"
#include "match/table_card.h"

namespace match {

// The pose that a pile last gave a card, relative to the card's parent node.
class CardViewTransformValues {
 public:
  float GetX() const { return x; }
  float GetRotation() const { return rotation; }
  engine::Vec2 GetPosition() const { return {x, y}; }
  // Null before the first pose and after Reset().
  const engine::Node* GetParent() const { return parent; }

  void Set(engine::Vec2 position, float degrees, const engine::Node* container, float size = 1);
  // After this, any place counts as a new one.
  void Reset() { *this = {}; }
  bool NeedsRepositioning(engine::Vec2 position, float degrees, const engine::Node* container, float size = 1) const;

 private:
  float x = 0;
  float y = 0;
  float rotation = 0;
  float scale = 1;
  const engine::Node* parent = nullptr;
};

// A card on a table with piles. The pile that holds it says where it lies and whether its face may be seen; the card
// rises when it is chosen. Suits and ranks are the game's numbers.
class PileCardView : public TableCard {
 public:
  // The id of a free card, and the suit and rank of a card that is hidden from this player.
  static constexpr int Undefined = -1;

  int GetId() const { return id; }
  int GetSuit() const { return suit; }
  int GetRank() const { return rank; }
  bool IsObfuscated() const { return rank == Undefined; }

  // Becomes another card, of which nothing is known yet.
  void Initialize(int newId, engine::Sprite* backSideSprite);
  // Makes the card available for another id, and forgets its suit and rank. All other settings stay.
  virtual void Reset();

  // None of these draws anything; UpdateCardView() does.
  void SetFrontCardValues(int newSuit, int newRank, engine::Sprite* frontSideSprite);
  // For a card whose face has no picture, or is hidden.
  void SetBackCardValues(int newSuit, int newRank);
  void SetForceFaceDown(bool force) { forceFaceDown = force; }

  // Shows the side that may be seen. `forceUpdate` also draws a side that is shown already.
  void UpdateCardView(bool animate, bool forceUpdate = false);
  void UpdateSprites(engine::Sprite* backSideSprite, engine::Sprite* frontSideSprite);

  void Hide(bool hide);
  bool IsHidden() const { return isHidden; }
  // Whether hit tests find the card.
  void SetInteractable(bool interactable);
  // Darkens a card that the player doesn't need now.
  void SetShaded(bool shaded) { CardImage->SetColor(shaded ? ShadedColor : engine::Color{}); }

  bool IsSelected() const { return isSelected; }
  // A selected card stands out by the distance that its pile has set.
  void SetSelected(bool selected);
  // Lets it stand out like a selected one.
  void SetRaised(bool raised);
  void SetElevationDistance(float distance) { elevationDistance = distance; }

  // A dragged card stays under the finger, whatever its pile wants.
  bool IsDragging() const { return isDragging; }
  void SetDragging(bool dragging);

  // --- What layouters do with it
  CardViewTransformValues TargetTransformValues;
  using TableCard::FlyTo;
  using TableCard::IsMoving;
  using TableCard::PlaceAt;
  using TableCard::Straighten;
  void HideAfter(float seconds);

  // Moves the card immediately, while its picture glides after it.
  void JumpTo(engine::Vec2 worldPosition);

 protected:
  // How far the picture stands out now.
  float GetElevation() const { return isRaised ? elevationDistance : 0; }

  // For people who read logs.
  virtual std::string GetSuitString(int value) const { return std::to_string(value); }
  virtual std::string GetRankString(int value) const { return std::to_string(value); }

 private:
  void ResetRankAndSuit() { suit = rank = Undefined; }
  static constexpr engine::Color ShadedColor{0xB9, 0xAE, 0x9C, 255};

  void DrawSide() override { CardImage->SetSprite(IsFaceDown() ? backSide : frontSide); }
  void StopMoving() override;
  void ShowName();

  // Lags behind the card after a jump.
  engine::Child<engine::Node> Picture;
  BOOST_DESCRIBE_CLASS(PileCardView, (TableCard), (), (), (Picture))

  int id = Undefined;
  int suit = Undefined;
  int rank = Undefined;
  bool forceFaceDown = false;
  bool isHidden = false;
  bool isSelected = false;
  bool isRaised = false;
  bool isDragging = false;
  float elevationDistance = 100;
  engine::Sprite* frontSide = nullptr;
  engine::Sprite* backSide = nullptr;
  engine::Tween hiding;
  engine::Tween elevation;
  engine::Tween glide;
};

}  // namespace match
