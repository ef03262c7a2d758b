#include "match/cards/card_view.h"

#include <fmt/format.h>

#include "engine/nodes/node.h"
#include "engine/views/attributes.h"

namespace match {
namespace {

// What is left of the glow of a card that can't be played.
constexpr float DarkGlow = 0.25f;

}  // namespace

void CardView::Configure(engine::Attributes& attributes) {
  darkColor = attributes.GetColor("dark", darkColor);
}

void CardView::RefreshView(ShadowType type) {
  GetNode().SetActive(IsVisible);
  SetShadowType(type);
  ShowSide(ShowsBack(), IsVisible);
}

void CardView::RefreshDeckAsset(const interfaces::DeckSprites& deckSprites) {
  sprites = &deckSprites;
  ShadowImage->SetSprite(sprites->Shadow);
  GlowImage->SetSprite(sprites->GlowBackground);
  ShowSide(ShowsBack(), IsVisible);
}

void CardView::DrawSide() {
  const bool backIsShown = ShowsBack();
  GlowImage->GetNode().SetActive(!backIsShown && IsGlowing);
  const bool isDark = !backIsShown && DarkenOnIllegalMove && !IsLegalMove;
  CardImage->SetColor(isDark ? darkColor : engine::Color{});
  GlowImage->SetColor(isDark ? darkColor.WithAlpha(DarkGlow) : engine::Color{});
  if (!sprites) return;
  engine::Sprite* picture = backIsShown ? sprites->BackCard : sprites->FrontCards.at(static_cast<std::size_t>(Id));
  CardImage->SetSprite(picture);
  const std::string name = picture ? picture->GetName() : "";
  GetNode().SetName(backIsShown ? name : fmt::format("{} ({})", name, Id));
}

void CardView::PutInto(engine::Node& container) {
  StopMoving();
  target.reset();
  GetNode().SetParent(container, engine::Keep::World);
  GetNode().SetAsLastSibling();
}

void CardView::MoveTo(const CardPose& pose, float seconds, std::function<void()> arrived) {
  using engine::Ease;
  if (seconds > 0 && target == pose) return;
  target = pose;
  if (seconds > 0) {
    return FlyTo(pose, {.Seconds = seconds, .Ease = Ease::InSine, .TurnEase = Ease::InSine, .IsHigh = FliesHigh},
                 std::move(arrived));
  }
  PlaceAt(pose);
  ShowSide(ShowsBack(), false);
  if (arrived) arrived();
}

}  // namespace match
