#include "match/cards/card_location.h"

#include <algorithm>
#include <random>

#include "engine/motion/node_tweens.h"
#include "engine/views/attributes.h"

namespace match {

using engine::Node;

void CardLocation::Configure(engine::Attributes& attributes) {
  using Shadow = CardView::ShadowType;
  ForceUpsideDown = attributes.Flag("upside-down", ForceUpsideDown);
  givesAnyCard = attributes.Flag("gives-any", givesAnyCard);
  ShadowType = attributes.Choice<Shadow>("shadow",
                                         {{"PlayerHand", Shadow::PlayerHand},
                                          {"RemotePlayerHand", Shadow::RemotePlayerHand},
                                          {"OnTable", Shadow::OnTable},
                                          {"OnStack", Shadow::OnStack}},
                                         ShadowType);
}

bool CardLocation::ContainsCard(int id) const {
  return std::any_of(cardViews.begin(), cardViews.end(), [id](const CardView* card) { return card->Id == id; });
}

void CardLocation::SetVisible(bool value, bool instant) {
  engine::CanvasGroup& group = engine::GroupOf(GetNode());
  engine::KillTweens(group);
  const float alpha = value ? 1 : 0;
  if (instant) {
    group.Alpha = alpha;
  } else {
    engine::FadeTo(group, alpha, CardAnimationDuration);
  }
}

void CardLocation::SetCardDefaultValues(CardView& card) {
  card.Owner = Owner;
  card.SetInteractable(false);
  card.IsLegalMove = card.DarkenOnIllegalMove = card.IsGlowing = card.IsSelected = card.IsDragged = false;
  card.IsVisible = true;
}

void CardLocation::AddCard(CardView& card, bool instant, bool playSound) {
  card.PutInto(GetCardContainer(card));
  SetCardDefaultValues(card);
  cardViews.push_back(&card);
  card.RefreshView(ShadowType);
  PositionCard(card, instant ? 0 : CardAnimationDuration);
  if (!instant && playSound) audioService->PlaySfx(GetAddCardClip());
}

void CardLocation::PositionCard(CardView& card, float duration) {
  card.MoveTo({}, duration, [this, &card] { CardAtFinalPosition(card); });
}

CardView* CardLocation::FindCard(int id) const {
  std::vector<CardView*> hidden;
  for (CardView* card : cardViews) {
    if (card->Id == id && id >= 0) return card;
    if (card->Id < 0) hidden.push_back(card);
  }
  // Random: always the same one would seem to show where the player holds the card.
  static std::minstd_rand random{std::random_device{}()};
  if (!hidden.empty()) return hidden[random() % hidden.size()];
  return givesAnyCard && !cardViews.empty() ? cardViews.front() : nullptr;
}

CardView* CardLocation::RemoveCard(int id, bool instant) {
  CardView* card = FindCard(id);
  if (!card) return nullptr;
  std::erase(cardViews, card);
  UpdateCards(instant ? 0 : CardAnimationDuration);
  return card;
}

std::vector<CardView*> CardLocation::RemoveAllCards() {
  return std::exchange(cardViews, {});
}

void CardLocation::RefreshDeckAsset(const interfaces::DeckSprites& sprites) {
  for (CardView* card : cardViews) card->RefreshDeckAsset(sprites);
}

int DropZone::GetLocation() const {
  return GetNode().GetInParents<CardLocation>()->Location;
}

}  // namespace match
