#include "games/romme/lesson/tutorial_presenter.h"

#include "base/log.h"
#include "base/record.h"
#include "games/romme/lesson/tutorial_popups.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"

namespace romme {

using interfaces::UiCanvasList;

namespace {

// The lesson deals these cards under these numbers.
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
  ShowRoundPanelAndMenu(true);
}

void InteractiveTutorialPresenter::ShowRoundPanelAndMenu(bool show) {
  RoundPanel->SetActive(show);
  MenuButton->SetActive(show);
}

void InteractiveTutorialPresenter::OnStepUpdated(Step step) {
  base::LogInfo("InteractiveTutorialPresenter -> StepUpdate: {}", base::NameOf(step));
  OpenPopupLater(step);
  LockHand(*pilesManager);
  PrepareTable(step);
}

void InteractiveTutorialPresenter::OpenPopupLater(Step step) {
  const foundation::UiViewDefinition* popup = rommeUiCatalog->FindTutorialPopup(step);
  if (!popup) return;
  uiSystem->Open(uiCatalog->InteractionBlockScreen, UiCanvasList::InteractionBlock);
  delayedCall = OpenPopup(popup, step);
}

base::Routine InteractiveTutorialPresenter::OpenPopup(const foundation::UiViewDefinition* popup, Step step) {
  co_await base::RealSeconds(PopupDelay);
  uiSystem->Close(uiCatalog->InteractionBlockScreen, UiCanvasList::InteractionBlock);
  // Who reads fast is here before all cards are dealt: nobody calls him to the pile until he may draw.
  while (step == Step::DrawCardFromDrawPile && rommeClientModel->GetClientState() != ClientState::Draw)
    co_await base::NextFrame();
  uiSystem->Open(*popup, UiCanvasList::InteractiveTutorialPopups);
}

void InteractiveTutorialPresenter::PrepareTable(Step step) {
  const RommePileView* hand = pilesManager->GetPileView(RommePileType::PlayerHand);
  switch (step) {
    case Step::Welcome:
      return BeginLesson();
    case Step::DrawCardFromDrawPile:
      return AllowPileHighlights(true, false);
    case Step::SortingSet:
    case Step::SortingSequence:
      return SetSortButtonInteractable(true, hand ? hand->GetCardAnimationTime() : 0);
    case Step::DiscardingSource1:
    case Step::DiscardingTarget1:
      return MakeCardInteractable(FirstDiscard);
    case Step::DrawCardFromDiscardPile:
      return AllowPileHighlights(false, true);
    case Step::JokerExchangeSource:
    case Step::JokerExchangeTarget:
      return MakeCardInteractable(CardForJoker);
    case Step::ManualSorting:
      return MakeCardInteractable(Joker);
    case Step::DiscardingSource2:
    case Step::DiscardingTarget2:
      return MakeCardInteractable(LastDiscard);
    case Step::Final:
      uiSystem->Close(rommeUiCatalog->SkipTutorialPopup, UiCanvasList::InteractiveTutorialPopups);
      return uiSystem->Close(uiCatalog->InteractionBlockScreen, UiCanvasList::InteractionBlock);
    default:
      return;
  }
}

void InteractiveTutorialPresenter::BeginLesson() {
  for (const auto& popup : rommeUiCatalog->TutorialSteps)
    uiSystem->Preload(popup, UiCanvasList::InteractiveTutorialPopups);
  ShowRoundPanelAndMenu(false);
  SetSortButtonInteractable(false, 0);
  AllowPileHighlights(false, false);
  uiSystem->Open(rommeUiCatalog->SkipTutorialPopup, UiCanvasList::InteractiveTutorialPopups);
}

void InteractiveTutorialPresenter::GiveUpLesson() {
  OnBeforeClose();
  uiSystem->Close(uiCatalog->InteractionBlockScreen, UiCanvasList::InteractionBlock);
  LockHand(*pilesManager);
  cardViewFactory->SetAllCardsInteractable(true);
  SetSortButtonInteractable(true, 0);
  AllowPileHighlights(true, true);
}

void InteractiveTutorialPresenter::SetSortButtonInteractable(bool isInteractable, double delay) {
  base::CallAfter(WhileOpen(), delay, [this, isInteractable] {
    messageBus->Publish(Messages::SetSortButtonInteractable{{}, isInteractable});
  }).Forget();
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
