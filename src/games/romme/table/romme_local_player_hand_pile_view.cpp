#include "games/romme/table/romme_local_player_hand_pile_view.h"

#include <algorithm>

#include "base/collections.h"
#include "rules/romme/melds.h"
#include "rules/romme/sorting.h"

namespace romme {

using Messages = RommeCoreGameBusMessages;

void RommeLocalPlayerHandPileView::OnCreated() {
  UpdateEveryFrame();
  messageBus->Subscribe<Messages::DealCards>(
      *this, [this](const auto&) { handMeldController.ShowHandMeldsHighlight = false; });
  messageBus->Subscribe<Messages::DealingCardsFinished>(*this, [this](const auto&) {
    handMeldController.ShowHandMeldsHighlight = true;
    UpdateLayout(1);
  });
  messageBus->Subscribe<Messages::ReplacedJokerIdsChanged>(
      *this, [this](const auto& message) { ShowReplacedJokers(message.ReplacedJokerIds); });
}

void RommeLocalPlayerHandPileView::OnFirstFrame() {
  for (std::size_t index = 0; index < CreateMeldButtons.size(); ++index) {
    CreateMeldButtons[index].Pressed.Subscribe(
        *this, [this, index] { CreateMeldTriggered.Raise(RommeCards{handMeldController.GetHandMeld(index).Cards}); });
  }
}

// The hand is as wide as the screen allows.
void RommeLocalPlayerHandPileView::OnUpdate() {
  if (GetCardContainer().GetSize().x != laidOutWidth) UpdateLayout(0);
}

void RommeLocalPlayerHandPileView::ShowReplacedJokers(const std::vector<int>& ids) {
  for (RommeCardView* card : GetRommeCardViews()) {
    const bool isReplaced = base::Contains(ids, card->GetId());
    card->ShowErrorHighlight(isReplaced, isReplaced);
  }
}

void RommeLocalPlayerHandPileView::PublishCards() {
  messageBus->Publish(Messages::LocalPlayerHandPileViewUpdated{{}, GetRommeCardViews()});
}

void RommeLocalPlayerHandPileView::CardValueChanged() {
  handMeldController.UpdateHandMelds(GetRommeCardViews());
  UpdateCreateMeldButtons();
  PublishCards();
}

void RommeLocalPlayerHandPileView::EnableCardInteraction(bool enable) {
  for (match::PileCardView* card : cardViews) card->SetInteractable(enable);
}

// --- Selection

RommeCards RommeLocalPlayerHandPileView::GetSelectedCardValues() const {
  RommeCards cards;
  for (const RommeCardView* card : selectedCards) cards.push_back(card->GetCard());
  return cards;
}

void RommeLocalPlayerHandPileView::SelectCardView(RommeCardView& card, bool select) {
  if (select == card.IsSelected()) return;
  if (select) {
    if (rommeClientModel->GetClientState() != ClientState::Meld) return;
    audioService->PlaySfx(rommeAudioCatalog->SelectCard);
    card.SetSelected(true);
    selectedCards.push_back(&card);
    if (!ArrangeSelectedCards()) {
      DeselectCardViews();
      card.SetSelected(true);
      selectedCards.push_back(&card);
    }
  } else {
    card.SetSelected(false);
    std::erase(selectedCards, &card);
    // A joker may take its place now.
    ArrangeSelectedCards();
  }
  CardSelectionUpdated.Raise();
}

void RommeLocalPlayerHandPileView::DeselectCardViews() {
  while (!selectedCards.empty()) SelectCardView(*selectedCards.front(), false);
}

// Cards stay selected together for as long as they can become a meld.
bool RommeLocalPlayerHandPileView::ArrangeSelectedCards() {
  const RommeCards meld = RommeSharedCoreGameUtils::ArrangeMeld(GetSelectedCardValues(), GetCards());
  if (meld.empty()) return false;
  selectedCards.clear();
  for (const RommeCardVo& card : meld) selectedCards.push_back(&RommeCardView::Of(*GetCardView(card.Id)));
  return true;
}

// --- The finger

void RommeLocalPlayerHandPileView::HandlePointerDown(RommeCardView& card) {
  lastSelectedCardView = nullptr;
  if (!HasCardView(card)) return;
  isDragInteraction = wrongInteractionWarningTriggered = false;
  if (card.IsSelected()) return;
  SelectCardView(card, true);
  lastSelectedCardView = &card;
}

void RommeLocalPlayerHandPileView::HandleDrag(RommeCardView& card) {
  const bool isFirstStep = !std::exchange(isDragInteraction, true);
  card.SetRaised(true);
  card.GetNode().SetPosition({card.GetNode().GetPosition().x, GetCardContainer().GetPosition().y});
  MoveCardViewToIndex(card, {.Position = GetPositionIndex(card)});
  // Its right neighbour would hide it. Once it is let go, it lies among the others again.
  card.GetNode().SetAsLastSibling();
  if (isFirstStep) UpdateCreateMeldButtons();
}

void RommeLocalPlayerHandPileView::HandlePointerUp(RommeCardView& card) {
  constexpr float QuickMultiplier = 0.3f;
  if (!HasCardView(card)) return;
  if (isDragInteraction) {
    DeselectCardViews();
    card.SetRaised(false);
  } else if (rommeClientModel->GetClientState() != ClientState::Meld && !wrongInteractionWarningTriggered) {
    wrongInteractionWarningTriggered = true;
    messageBus->Publish(Messages::ShowWrongInteractionWarning{});
  }
  if (card.IsSelected() && lastSelectedCardView != &card) SelectCardView(card, false);
  isDragInteraction = false;
  lastSelectedCardView = nullptr;
  UpdateLayout(QuickMultiplier);
}

void RommeLocalPlayerHandPileView::SetDragInteraction(bool isDragging) {
  isDragInteraction = isDragging;
  UpdateCreateMeldButtons();
}

// Goes by where the neighbours are heading, not where they are: otherwise they would flutter.
int RommeLocalPlayerHandPileView::GetPositionIndex(const RommeCardView& card) const {
  const int index = GetCardViewIndexPosition(card);
  const float x = card.GetNode().GetLocalPosition().x;
  const auto right = std::find_if(cardViews.begin(), cardViews.end(), [x](const match::PileCardView* other) {
    return other->TargetTransformValues.GetX() >= x;
  });
  if (AmountCards() == 1) return index;
  if (right == cardViews.end()) return AmountCards() - 1;
  const int place = static_cast<int>(right - cardViews.begin());
  if (place == index || place == index + 1) return index;
  return place < index ? place : place - 1;
}

// --- Cards

void RommeLocalPlayerHandPileView::AddCardView(match::PileCardView& cardView, const match::CardMove& move) {
  RommeCardView& card = RommeCardView::Of(cardView);
  if (card.IsDragging()) isDragInteraction = true;
  SelectCardView(card, false);
  const std::vector<int>& jokers = rommeClientModel->ReplacedJokerIds();
  card.ShowErrorHighlight(base::Contains(jokers, card.GetId()));
  RommePileView::AddCardView(card, move);
  if (card.IsDragging()) HandleDrag(card);
  PublishCards();
}

void RommeLocalPlayerHandPileView::RemoveCardView(match::PileCardView& cardView, const match::CardMove& move) {
  RommeCardView& card = RommeCardView::Of(cardView);
  DeselectCardViews();
  card.SetRaised(false);
  RommePileView::RemoveCardView(card, move);
  card.SetMeldIndex(CardMeldHighlight::None);
  PublishCards();
}

void RommeLocalPlayerHandPileView::UpdateLayout(float animationTimeMultiplier) {
  laidOutWidth = GetCardContainer().GetSize().x;
  RommePileView::UpdateLayout(animationTimeMultiplier);
  handMeldController.UpdateHandMelds(GetRommeCardViews());
  UpdateCreateMeldButtons();
}

void RommeLocalPlayerHandPileView::UpdateCreateMeldButtons() {
  const bool isActive = !isDragInteraction && rommeClientModel->GetClientState() == ClientState::Meld &&
                        rommeClientModel->IsBoardInteractable();
  if (!handMeldController.ActivateMeldButtons(isActive)) return;
  messageBus->Publish(Messages::AmountHandMeldsChanged{.AmountHandMelds = handMeldController.GetAmount()});
}

// --- Order

void RommeLocalPlayerHandPileView::Sort(const CardOrder& order) {
  DeselectCardViews();
  std::stable_sort(cardViews.begin(), cardViews.end(), [&order](match::PileCardView* left, match::PileCardView* right) {
    if (order) return order(*left, *right);
    return RommeCardComparer::CompareBySequencesAcesAtEnd(RommeCardView::Of(*left).GetCard(),
                                                          RommeCardView::Of(*right).GetCard());
  });
  UpdateLayout(1);
}

void RommeLocalPlayerHandPileView::ApplySort(const RommeCards& cards) {
  DeselectCardViews();
  std::vector<int> ids;
  for (const RommeCardVo& card : cards) ids.push_back(card.Id);
  ApplySortedCardsSnapshot(ids);
}

void RommeLocalPlayerHandPileView::SaveSortedCardsSnapshot() {
  sortedCardsSnapshot.clear();
  for (const match::PileCardView* card : cardViews) sortedCardsSnapshot.push_back(card->GetId());
}

void RommeLocalPlayerHandPileView::ApplySortedCardsSnapshot(const std::vector<int>& ids) {
  // Some may have been laid down since.
  int place = 0;
  for (const int id : ids) {
    match::PileCardView* card = GetCardView(id);
    if (card) MoveCardViewToIndex(*card, {.Position = place++, .UpdateLayout = false});
  }
  UpdateLayout(1);
}

}  // namespace romme
