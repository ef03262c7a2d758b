#pragma once

#include <functional>
#include <optional>

#include "engine/motion/tween.h"
#include "engine/views/parts.h"
#include "engine/widgets/image.h"
#include "interfaces/card_sprites.h"

namespace match {

// Where a card lies in the place that holds it.
struct CardPose {
  engine::Vec2 Position;
  float Rotation = 0;
  float Scale = 1;
  bool operator==(const CardPose&) const = default;
};

// One playing card on the table. Its location says where it lies and what it looks like; the card knows how to fly
// there and to turn over.
class CardView final : public engine::Component {
 public:
  enum class ShadowType { Default, PlayerHand, RemotePlayerHand, Dragged, OnTable, OnStack };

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
  // Flies there in a low arc, from wherever it is; lies there at once when it takes no time. Who asks for the same pose
  // again changes nothing. A move to another one takes the place of this; `arrived` then never runs.
  void MoveTo(const CardPose& pose, float seconds, std::function<void()> arrived = {});

  // dark="#B9AE9C"
  void Configure(engine::Attributes& attributes);

 private:
  void ShowSide();
  void TurnOver();
  // How far it is on its way up: 0 on the table, 1 as high as cards fly.
  void SetHeight(float newHeight);

  // What turns over, with all that is in it.
  engine::Child<engine::Node> Faces;
  engine::Child<engine::Image> ShadowImage, GlowImage, CardImage;
  BOOST_DESCRIBE_CLASS(CardView, (), (), (), (Faces, ShadowImage, GlowImage, CardImage))

  const interfaces::DeckSprites* sprites = nullptr;
  ShadowType shadowType = ShadowType::Default;
  // Tints a card that may not be played.
  engine::Color darkColor{180, 180, 180, 255};
  bool backIsShown = true;
  float height = 0;
  std::optional<CardPose> target;
  engine::Tween movement;
  engine::Tween turn;
};

}  // namespace match
