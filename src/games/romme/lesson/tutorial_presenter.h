#pragma once

#include "engine/views/parts.h"
#include "foundation/ui_presenter.h"
#include "foundation/ui_system.h"
#include "games/romme/model/romme_client_model.h"
#include "games/romme/romme_ids.h"
#include "games/romme/table/romme_card_view_factory.h"
#include "games/romme/table/romme_piles_manager.h"
#include "rules/romme/sorting.h"

namespace interfaces {
struct UiCatalog;
}

namespace romme {

// Prepares the table for each step of the lesson, so that only what it teaches can be done, and lets the step's popup
// open when the cards lie still.
class InteractiveTutorialPresenter final : public foundation::UiChildPresenter {
  using Messages = RommeCoreGameBusMessages;
  using Step = InteractiveTutorialStepEnum;

  static constexpr double PopupDelay = 0.6;

  void OnBeforeOpen() override;
  void OnBeforeClose() override;
  void OnStepUpdated(Step step);
  void OpenPopupLater(Step step);
  base::Routine OpenPopup(const foundation::UiViewDefinition* popup, Step step);
  static bool IsOnlyRead(Step step) { return step == Step::Welcome || step == Step::SetAndSequences; }
  bool IsHisTurn() const;
  void PrepareTable(Step step);
  void BeginLesson();
  void GiveUpLesson();

  void SetSortButtonInteractable(bool isInteractable);
  void AllowPileHighlights(bool drawPile, bool discardPile);
  void MakeCardInteractable(int cardId);
  // Puts the cards that a step mentions side by side, whatever has happened to the hand.
  void SortHand(RommeCardComparer::Comparer order);
  // The usual way out and the scores have no place in the lesson.
  void ShowRoundPanelAndMenu(bool show);

  engine::Child<engine::Node> RoundPanel, MenuButton;
  BOOST_DESCRIBE_CLASS(InteractiveTutorialPresenter, (foundation::UiChildPresenter), (), (), (RoundPanel, MenuButton))

  base::Routine delayedCall;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<RommeUiCatalog> rommeUiCatalog;
  base::Inject<RommeClientModel> rommeClientModel;
  base::Inject<RommePilesManager> pilesManager;
  base::Inject<RommeCardViewFactory> cardViewFactory;
};

}  // namespace romme
