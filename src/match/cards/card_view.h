#pragma once

#include <optional>

#include "interfaces/card_sprites.h"
#include "match/table_card.h"

namespace match {

// One playing card on the table. Its location says where it lies and what it looks like.
class CardView final : public TableCard {
 public:
  // The game's number for it; -1 while this player may not know it.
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

  // Takes on all of the above. A card that shows its other side turns over.
  void RefreshView(ShadowType type);
  void RefreshDeckAsset(const interfaces::DeckSprites& deckSprites);
  bool ShowsBack() const { return ForceUpsideDown || Id < 0; }

  // Whether the pointer finds it.
  void SetInteractable(bool interactable) { CardImage->SetTakesPointer(interactable); }

  // In front of all that is there. It stays where it is on the screen.
  void PutInto(engine::Node& container);
  // Lies there at once when it takes no time. Who asks for the same pose again changes nothing. A move to another one
  // takes the place of this; `arrived` then never runs.
  void MoveTo(const CardPose& pose, float seconds, std::function<void()> arrived = {});

  // dark="#B9AE9C"
  void Configure(engine::Attributes& attributes);

 private:
  void DrawSide() override;

  engine::Child<engine::Image> GlowImage;
  BOOST_DESCRIBE_CLASS(CardView, (TableCard), (), (), (GlowImage))

  const interfaces::DeckSprites* sprites = nullptr;
  // Tints a card that may not be played.
  engine::Color darkColor{180, 180, 180, 255};
  std::optional<CardPose> target;
};

}  // namespace match
