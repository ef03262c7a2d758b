#pragma once

#include <optional>

#include "interfaces/card_sprites.h"
#include "match/table_card.h"

namespace match {

// One playing card on the table. Its location says where it lies and what it looks like.
class CardView final : public TableCard {
 public:
  // The game's number for the card; -1 while it is hidden from this player.
  int Id = -1;
  // The seat of the location that holds it.
  int Owner = -1;
  bool IsLegalMove = false;
  bool DarkenOnIllegalMove = false;
  bool IsGlowing = false;
  bool IsSelected = false;
  bool IsDragged = false;
  bool IsVisible = true;
  bool ForceUpsideDown = false;
  // Rises far above the others on its flights, and comes down fast.
  bool FliesHigh = false;

  // Applies all of the above. The card turns over if its other side is to be seen.
  void RefreshView(ShadowType type);
  void RefreshDeckAsset(const interfaces::DeckSprites& deckSprites);
  bool ShowsBack() const { return ForceUpsideDown || Id < 0; }

  // Whether hit tests find the card.
  void SetInteractable(bool interactable) { CardImage->SetTakesPointer(interactable); }

  // Puts the card in front of all others there. Its place on the screen stays the same.
  void PutInto(engine::Node& container);
  // With 0 seconds, the card is there immediately. Asking for the same pose again changes nothing. A move to another
  // pose replaces this one; `arrived` then never runs.
  void MoveTo(const CardPose& pose, float seconds, std::function<void()> arrived = {});

  // dark="#B9AE9C"
  void Configure(engine::Attributes& attributes);

 private:
  void DrawSide() override;

  engine::Child<engine::Image> GlowImage;
  BOOST_DESCRIBE_CLASS(CardView, (TableCard), (), (), (GlowImage))

  const interfaces::DeckSprites* sprites = nullptr;
  // Tints a card that can't be played.
  engine::Color darkColor{180, 180, 180, 255};
  std::optional<CardPose> target;
};

}  // namespace match
