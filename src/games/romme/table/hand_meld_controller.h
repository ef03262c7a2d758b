#pragma once

#include "games/romme/table/romme_card_view.h"
#include "shell/widgets/buttons.h"

namespace romme {

// The button above a meld in the hand, which lays the meld down.
class CreateMeldButton final : public shell::GenericButton {
 public:
  // Fades in, but disappears at once.
  void Show(bool show);
  // Narrow buttons have no room for the text.
  void SetPlace(float left, float width);
  // The second click of a double click would lay down the next meld, whose button has just come to lie there.
  void OnPointerDown(const engine::PointerEvent& event) override {
    if (!event.IsDoubleClick) GenericButton::OnPointerDown(event);
  }

 private:
  engine::Child<engine::CanvasGroup> Face;
  engine::Child<engine::Node> Wide, Narrow;
  engine::Tween showTween;
  BOOST_DESCRIBE_CLASS(CreateMeldButton, (shell::GenericButton), (), (), (Face, Wide, Narrow))
};

// Finds the melds that lie together in the hand, marks their cards and puts a button above each.
class HandMeldController {
 public:
  explicit HandMeldController(const engine::Children<CreateMeldButton>& meldButtons) : buttons(meldButtons) {}

  // Off while cards are dealt.
  bool ShowHandMeldsHighlight = false;

  // In the order of the hand.
  void UpdateHandMelds(const std::vector<RommeCardView*>& cards);
  // Returns whether they are active now.
  bool ActivateMeldButtons(bool activate);
  int GetAmount() const { return static_cast<int>(handMelds.size()); }
  const HandMeld& GetHandMeld(std::size_t index) const { return handMelds.at(index); }

 private:
  void PlaceButton(const HandMeld& meld, const std::vector<RommeCardView*>& cards);

  const engine::Children<CreateMeldButton>& buttons;
  bool isActive = false;
  std::vector<HandMeld> handMelds;
  std::vector<int> currentHandCardIds;
};

}  // namespace romme
