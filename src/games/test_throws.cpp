#include "games/test_throws.h"

#include <algorithm>

#include "engine/hits.h"
#include "engine/motion/tween.h"

namespace games {
namespace {

using engine::Vec2;
using match::CardView;

CardView* CardAt(const foundation::TestScene& scene, Vec2 place) {
  return engine::GetFirstComponentRaycast<CardView>(scene.stage, place);
}

// The places on both sides of each border between two cards, from the top of the cards to the bottom of the screen.
std::vector<Vec2> FindPlacesAtEdges(const foundation::TestScene& scene) {
  constexpr float Left = -700, Right = 700;
  std::vector<Vec2> places;
  for (const float y : {-250.0f, -400.0f, -535.0f}) {
    for (float x = Left; x < Right; ++x) {
      const Vec2 before{x, y}, behind{x + 1, y};
      const CardView* left = CardAt(scene, before);
      const CardView* right = CardAt(scene, behind);
      if (left && right && left != right) places.insert(places.end(), {before, behind});
    }
  }
  return places;
}

// Starts slowly, as a finger does. Returns the card that comes along.
const CardView* Pull(foundation::TestScene& scene, const match::LocalHandLocation& hand, Vec2 from, Vec2 to,
                     int frames) {
  scene.pointer.Press(from);
  for (int frame = 1; frame <= frames; ++frame) {
    const float share = static_cast<float>(frame) / static_cast<float>(frames);
    scene.pointer.Move(engine::Between(from, to, share * share));
    scene.stage.Step(1 / 60.0);
  }
  const auto pulled = std::ranges::find(hand.GetCardViews(), true, &CardView::IsDragged);
  const CardView* card = pulled == hand.GetCardViews().end() ? nullptr : *pulled;
  scene.pointer.Cancel();
  scene.Wait(0.5);
  return card;
}

}  // namespace

Throws ThrowFromEdges(foundation::TestScene& scene, match::LocalHandLocation& hand) {
  hand.ShowLegalCards([](const CardView&) { return true; }, false);
  Throws throws;
  for (const Vec2 place : FindPlacesAtEdges(scene)) {
    for (const Vec2 target : {Vec2{-450, 150}, {0, 250}, {450, 150}}) {
      for (const int frames : {4, 30, 90}) {
        const CardView* touched = CardAt(scene, place);
        throws.Wrong += Pull(scene, hand, place, target, frames) != touched;
        ++throws.Made;
      }
    }
  }
  return throws;
}

}  // namespace games
