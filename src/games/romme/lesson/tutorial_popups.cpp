#include "games/romme/lesson/tutorial_popups.h"

#include <array>

#include "games/romme/table/romme_local_player_hand_pile_view.h"
#include "match/piles/named_attribute.h"

namespace romme {
namespace {

struct Face {
  RommeRank rank;
  RommeSuit suit;
};

// So the run of spades stands together.
constexpr std::array ExpectedCards{Face{RommeRank::Two, RommeSuit::Clubs}, Face{RommeRank::Seven, RommeSuit::Spades},
                                   Face{RommeRank::Eight, RommeSuit::Spades},
                                   Face{RommeRank::Joker, RommeSuit::Undefined},
                                   Face{RommeRank::Ten, RommeSuit::Spades}};

// The finger leaves the signs of the card free.
constexpr engine::Vec2 AboveCard{0, 70};

}  // namespace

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
}

void TutorialStepPopupPresenter::OnUpdate() {
  if (!Pointer) return;
  Pointer->SetActive(ShowsPointer());
  const RommePileView* pile = pointerTargetCardId < 0 ? nullptr : pilesManager->GetPileForCard(pointerTargetCardId);
  if (pile) Pointer->SetPosition(pile->GetCardView(pointerTargetCardId)->GetNode().GetPosition() + AboveCard);
}

void TutorialStepPopupPresenter::OnBeforeOpen() {
  messageBus->Subscribe<Messages::InteractiveTutorialStepUpdated>(WhileAsking(), [this](const auto& message) {
    if (message.CurrentStep != step) Hide();
  });
}

void TutorialStepPopupPresenter::Hide() {
  // Its own step forward is none of its business any more.
  untilHidden.EndWork();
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

// Not at once: the match has to find the card in its pile first.
void DrawACardPopupPresenter::OnHideMessage(const Messages::UserInteractionDrawCardTriggered&) {
  base::CallAfter(*this, 0, [this] { messageBus->Publish(Messages::AbortCardInteraction{}); }).Forget();
  Hide();
}

void SortingPopupPresenter::OnHideMessage(const Messages::UserInteractionSortingTriggered&) {
  if (GetStep() == Step::SortingSet || GetStep() == Step::SortingSequence)
    messageBus->Publish(Messages::SetSortButtonInteractable{{}, false});
  Hide();
}

bool SortJokerPopupPresenter::IsHandArranged() const {
  const RommePileView* hand = pilesManager->GetPileView(RommePileType::PlayerHand);
  if (!hand || hand->GetCardViews().size() < ExpectedCards.size()) return false;
  const RommeCards cards = hand->GetCards();
  return std::equal(
      ExpectedCards.begin(), ExpectedCards.end(), cards.begin(),
      [](const Face& face, const RommeCardVo& card) { return face.rank == card.Rank && face.suit == card.Suit; });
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
