#include "games/romme/table/hand_meld_controller.h"

#include <algorithm>

#include "engine/motion/node_tweens.h"
#include "rules/romme/melds.h"

namespace romme {

void CreateMeldButton::Show(bool show) {
  constexpr float FadeTime = 0.2f;
  if (show == GetNode().IsActive()) return;
  showTween.Kill();
  Face->Alpha = 0;
  GetNode().SetActive(show);
  if (show) showTween = engine::FadeTo(*Face, 1, FadeTime);
}

void CreateMeldButton::SetPlace(float left, float width) {
  constexpr float NarrowestWithText = 200;
  engine::Node& node = GetNode();
  node.SetLocalPosition({left, node.GetLocalPosition().y});
  node.SetSize({width, node.GetSize().y});
  Wide->SetActive(width >= NarrowestWithText);
  Narrow->SetActive(width < NarrowestWithText);
}

void HandMeldController::UpdateHandMelds(const std::vector<RommeCardView*>& cards) {
  if (!ShowHandMeldsHighlight) return;
  std::vector<int> ids;
  RommeCards hand;
  for (const RommeCardView* card : cards) {
    hand.push_back(card->GetCard());
    if (!card->IsObfuscated()) ids.push_back(card->GetId());
  }
  if (ids == currentHandCardIds) {
    // The hand may have got wider.
    for (const HandMeld& meld : handMelds) PlaceButton(meld, cards);
    return;
  }
  currentHandCardIds = std::move(ids);
  for (RommeCardView* card : cards) card->SetMeldIndex(CardMeldHighlight::None);
  handMelds = RommeSharedCoreGameUtils::GetHandMelds(hand);
  for (const HandMeld& meld : handMelds) PlaceButton(meld, cards);
  ActivateMeldButtons(false);
}

// Above the visible part of the meld's cards.
void HandMeldController::PlaceButton(const HandMeld& meld, const std::vector<RommeCardView*>& cards) {
  constexpr float CreateMeldButtonMargin = 4;
  const auto find = [&cards](const RommeCardVo& wanted) {
    return std::find_if(cards.begin(), cards.end(),
                        [&wanted](const RommeCardView* card) { return card->GetId() == wanted.Id; });
  };
  for (const RommeCardVo& card : meld.Cards) (*find(card))->SetMeldIndex(meld.Index);
  const auto buttonIndex = static_cast<std::size_t>(meld.Index);
  if (buttonIndex >= buttons.size()) return;

  const RommeCardView& first = **find(meld.Cards.front());
  const auto last = find(meld.Cards.back());
  const float left = first.TargetTransformValues.GetX();
  const float cardWidth = first.GetNode().GetSize().x;
  const float step = (*find(meld.Cards[1]))->TargetTransformValues.GetX() - left;
  const float seenOfLast = *last == cards.back() ? cardWidth : step;
  buttons[buttonIndex].SetPlace(left + CreateMeldButtonMargin - cardWidth / 2,
                                (*last)->TargetTransformValues.GetX() - left + seenOfLast);
}

bool HandMeldController::ActivateMeldButtons(bool activate) {
  if (!activate && !isActive) return false;
  isActive = activate;
  for (std::size_t index = 0; index < buttons.size(); ++index) {
    buttons[index].Show(isActive && index < handMelds.size());
  }
  return isActive;
}

}  // namespace romme
