#include "games/romme/lesson/tutorial_popups.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "games/romme/table/romme_local_player_hand_pile_view.h"
#include "match/piles/named_attribute.h"

namespace romme {
namespace {

struct Face {
  RommeRank rank;
  RommeSuit suit;
};

constexpr std::array LastHand{Face{RommeRank::Two, RommeSuit::Clubs}, Face{RommeRank::Seven, RommeSuit::Spades},
                              Face{RommeRank::Eight, RommeSuit::Spades}, Face{RommeRank::Joker, RommeSuit::Undefined},
                              Face{RommeRank::Ten, RommeSuit::Spades}};

auto PlaceInLastHand(const RommeCardVo& card) {
  return std::find_if(LastHand.begin(), LastHand.end(),
                      [&card](const Face& face) { return face.rank == card.Rank && face.suit == card.Suit; });
}

}  // namespace

bool CompareForLastRun(const RommeCardVo& left, const RommeCardVo& right) {
  return PlaceInLastHand(left) < PlaceInLastHand(right);
}

void LockHand(const RommePilesManager& pilesManager) {
  RommeLocalPlayerHandPileView* hand = pilesManager.GetLocalHand();
  if (!hand) return;
  hand->EnableCardInteraction(false);
  for (match::PileCardView* card : hand->GetCardViews()) card->SetShaded(false);
}

void TutorialStepPopupPresenter::Configure(engine::Attributes& attributes) {
  step = match::ReadNamed(attributes, "step", step);
  advances = attributes.Flag("advances", false);
  pointerTargetCardId = static_cast<int>(attributes.Number("card", -1));
  pointerSpot = attributes.GetVec2("spot", pointerSpot);
  chosenCardId = static_cast<int>(attributes.Number("chosen", -1));
}

void TutorialStepPopupPresenter::OnUpdate() {
  ShowPointer();
  KeepChosen();
}

void TutorialStepPopupPresenter::ShowPointer() {
  if (!Pointer) return;
  Pointer->SetActive(ShowsPointer());
  // While the player drags a card through his hand, the others make room for it and would move the pointer with them.
  const RommeLocalPlayerHandPileView* hand = pilesManager->GetLocalHand();
  if (hand && hand->IsDragInteraction()) return;
  const RommePileView* pile = pointerTargetCardId < 0 ? nullptr : pilesManager->GetPileForCard(pointerTargetCardId);
  if (pile) Pointer->SetPosition(pile->GetCardView(pointerTargetCardId)->GetNode().ToWorld(pointerSpot));
}

bool TutorialStepPopupPresenter::IsAtPointer(engine::Vec2 place) const {
  // Halfway to the next card, and about as high as a card.
  constexpr engine::Vec2 Reach{60, 200};
  if (!Pointer) return false;
  const engine::Vec2 way = place - Pointer->GetPosition();
  return std::abs(way.x) < Reach.x && std::abs(way.y) < Reach.y;
}

void TutorialStepPopupPresenter::KeepChosen() {
  RommeLocalPlayerHandPileView* hand = pilesManager->GetLocalHand();
  match::PileCardView* card = hand ? hand->GetCardView(chosenCardId) : nullptr;
  if (card && !card->IsDragging()) hand->SelectCardView(RommeCardView::Of(*card), true);
}

void TutorialStepPopupPresenter::OnBeforeOpen() {
  messageBus->Subscribe<Messages::InteractiveTutorialStepUpdated>(WhileOpen(), [this](const auto& message) {
    if (message.CurrentStep != step) Close();
  });
}

void TutorialStepPopupPresenter::Hide() {
  LockHand(*pilesManager);
  Close();
  if (advances) interactiveTutorial->SetNextStep();
}

void ClickableTutorialStepPopupPresenter::OnLoaded() {
  NextButton->Clicked.Subscribe(*this, [this] { messageBus->Publish(Messages::NextTutorialStep{}); });
}

void CardSourcePopupPresenter::OnHideMessage(const Messages::CardSelectionUpdated& message) {
  if (!message.SelectedCards.empty()) Hide();
}

// One frame later: the match has to find the card in its pile first.
void DrawACardPopupPresenter::OnHideMessage(const Messages::UserInteractionDrawCardTriggered&) {
  base::CallAfter(*this, 0, [this] { messageBus->Publish(Messages::AbortCardInteraction{}); }).Forget();
  Hide();
}

bool SortJokerPopupPresenter::IsHandArranged() const {
  const RommePileView* hand = pilesManager->GetPileView(RommePileType::PlayerHand);
  const RommeCards cards = hand ? hand->GetCards() : RommeCards{};
  return cards.size() == LastHand.size() && std::is_sorted(cards.begin(), cards.end(), &CompareForLastRun);
}

// Also accepts a joker that is let go at the pointer: the hand goes by the card's middle, which may be far from there.
void SortJokerPopupPresenter::OnBeforeOpen() {
  InteractiveTutorialPopupBasePresenter::OnBeforeOpen();
  messageBus->Subscribe<Messages::CardLetGo>(WhileOpen(), [this](const auto& message) {
    if (IsAtPointer(message.Position)) Hide();
  });
}

void SortJokerPopupPresenter::OnHideMessage(const Messages::AmountHandMeldsChanged& message) {
  if (message.AmountHandMelds != 1) return;
  if (IsHandArranged()) return Hide();
  messageBus->Publish(Messages::ForceDeactivateHandMeldButtons{});
}

void InteractiveTutorialSkipTutorialPopupPresenter::OnLoaded() {
  SkipTutorialButton->Clicked.Subscribe(*this, [this] { RequestSkip(); });
}

void InteractiveTutorialSkipTutorialPopupPresenter::RequestSkip() {
  messageBus->Publish(match::CoreGameMessages::LeaveTable{.IsLesson = true});
  tracker->Ftue("RequestSkipTutorial", {});
}

bool InteractiveTutorialSkipTutorialPopupPresenter::BackButtonPressed() {
  RequestSkip();
  return true;
}

}  // namespace romme
