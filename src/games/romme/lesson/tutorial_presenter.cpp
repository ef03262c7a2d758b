#include "games/romme/lesson/tutorial_presenter.h"

#include <algorithm>

#include "base/log.h"
#include "base/record.h"
#include "games/romme/lesson/tutorial_popups.h"
#include "games/romme/table/romme_local_player_hand_pile_view.h"
#include "interfaces/input_block.h"
#include "interfaces/ui_catalog.h"

namespace romme {

using interfaces::UiCanvasList;

namespace {

// The ids that these cards have in the lesson.
constexpr int Joker = 0;
constexpr int FirstDiscard = 12;
constexpr int CardForJoker = 29;
constexpr int LastDiscard = 43;

}  // namespace

void InteractiveTutorialPresenter::OnBeforeOpen() {
  messageBus->Subscribe<Messages::InteractiveTutorialStepUpdated>(
      WhileOpen(), [this](const auto& message) { OnStepUpdated(message.CurrentStep); });
  // The player was faster than the popup.
  messageBus->Subscribe<Messages::UserInteractionDiscardTriggered>(WhileOpen(),
                                                                   [this](const auto&) { delayedCall.Stop(); });
  messageBus->Subscribe<Messages::MeldExtended>(WhileOpen(), [this](const auto&) { delayedCall.Stop(); });
  messageBus->Subscribe<Messages::InteractiveTutorialGivenUp>(WhileOpen(), [this](const auto&) { GiveUpLesson(); });
  messageBus->Subscribe<match::MatchmakingMessages::MatchOver>(WhileOpen(), [this](const auto&) { OnBeforeClose(); });
}

void InteractiveTutorialPresenter::OnBeforeClose() {
  delayedCall.Stop();
  uiSystem->CloseAllByLayer(UiCanvasList::InteractiveTutorialPopups);
  engine::GroupOf(GetNode()).BlocksRaycasts = true;
  ShowRoundPanelAndMenu(true);
}

void InteractiveTutorialPresenter::ShowRoundPanelAndMenu(bool show) {
  RoundPanel->SetActive(show);
  MenuButton->SetActive(show);
}

void InteractiveTutorialPresenter::OnStepUpdated(Step step) {
  base::LogInfo("InteractiveTutorialPresenter -> StepUpdate: {}", base::NameOf(step));
  OpenPopupLater(step);
  // The player can't touch the table while he reads.
  engine::GroupOf(GetNode()).BlocksRaycasts = !IsOnlyRead(step);
  SetSortButtonInteractable(step == Step::SortingSet || step == Step::SortingSequence);
  LockHand(*pilesManager);
  PrepareTable(step);
}

void InteractiveTutorialPresenter::OpenPopupLater(Step step) {
  delayedCall.Stop();
  if (const foundation::UiViewDefinition* popup = rommeUiCatalog->FindTutorialPopup(step))
    delayedCall = OpenPopup(popup, step);
}

base::Routine InteractiveTutorialPresenter::OpenPopup(const foundation::UiViewDefinition* popup, Step step) {
  {
    const interfaces::InputBlock block{*uiSystem, uiCatalog->InteractionBlockScreen};
    co_await base::RealSeconds(PopupDelay);
  }
  // Asks for a move only in the player's turn: a fast reader gets here before all cards are dealt, and a player who
  // comes back may find the others at play.
  while (!IsOnlyRead(step) && !IsHisTurn()) co_await base::NextFrame();
  uiSystem->Open(*popup, UiCanvasList::InteractiveTutorialPopups);
}

bool InteractiveTutorialPresenter::IsHisTurn() const {
  const ClientState state = rommeClientModel->GetClientState();
  return state == ClientState::Draw || state == ClientState::Meld;
}

void InteractiveTutorialPresenter::PrepareTable(Step step) {
  switch (step) {
    case Step::Welcome:
      return BeginLesson();
    case Step::DrawCardFromDrawPile:
      return AllowPileHighlights(true, false);
    case Step::MeldingSequence1:
      return SortHand(&RommeCardComparer::CompareBySequencesAcesAtEnd);
    case Step::DiscardingSource1:
    case Step::DiscardingTarget1:
      return MakeCardInteractable(FirstDiscard);
    case Step::DrawCardFromDiscardPile:
      return AllowPileHighlights(false, true);
    case Step::JokerExchangeSource:
    case Step::JokerExchangeTarget:
      return MakeCardInteractable(CardForJoker);
    case Step::ManualSorting:
      SortHand(&RommeCardComparer::CompareBySequencesAcesAtEnd);
      return MakeCardInteractable(Joker);
    case Step::MeldingSequence2:
      return SortHand(&CompareForLastRun);
    case Step::DiscardingSource2:
    case Step::DiscardingTarget2:
      return MakeCardInteractable(LastDiscard);
    case Step::Final:
      return uiSystem->Close(rommeUiCatalog->SkipTutorialPopup, UiCanvasList::InteractiveTutorialPopups);
    default:
      return;
  }
}

void InteractiveTutorialPresenter::BeginLesson() {
  for (const auto& popup : rommeUiCatalog->TutorialSteps)
    uiSystem->Preload(popup, UiCanvasList::InteractiveTutorialPopups);
  ShowRoundPanelAndMenu(false);
  AllowPileHighlights(false, false);
  uiSystem->Open(rommeUiCatalog->SkipTutorialPopup, UiCanvasList::InteractiveTutorialPopups);
}

void InteractiveTutorialPresenter::GiveUpLesson() {
  OnBeforeClose();
  LockHand(*pilesManager);
  cardViewFactory->SetAllCardsInteractable(true);
  SetSortButtonInteractable(true);
  AllowPileHighlights(true, true);
}

void InteractiveTutorialPresenter::SetSortButtonInteractable(bool isInteractable) {
  messageBus->Publish(Messages::SetSortButtonInteractable{{}, isInteractable});
}

void InteractiveTutorialPresenter::SortHand(RommeCardComparer::Comparer order) {
  RommeLocalPlayerHandPileView* hand = pilesManager->GetLocalHand();
  if (!hand) return;
  RommeCards cards = hand->GetCards();
  std::stable_sort(cards.begin(), cards.end(), order);
  hand->ApplySort(cards);
}

void InteractiveTutorialPresenter::AllowPileHighlights(bool drawPile, bool discardPile) {
  messageBus->Publish(Messages::SetAllowPileHighlight{{}, drawPile, discardPile, rommeClientModel->GetClientState()});
}

void InteractiveTutorialPresenter::MakeCardInteractable(int cardId) {
  const RommePileView* hand = pilesManager->GetPileView(RommePileType::PlayerHand);
  match::PileCardView* card = hand ? hand->GetCardView(cardId) : nullptr;
  if (!card) return;
  card->SetInteractable(true);
  for (match::PileCardView* other : hand->GetCardViews()) other->SetShaded(other != card);
}

}  // namespace romme
