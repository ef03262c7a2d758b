#pragma once

#include "engine/widgets/button.h"
#include "foundation/ui_presenter.h"
#include "games/romme/lesson/romme_interactive_tutorial.h"
#include "games/romme/table/romme_piles_manager.h"

// What the lesson says and asks for. Each step that has something to say is a view of its own:
//   <View presenter="MeldingSetPopupPresenter" step="MeldingSet1">
namespace romme {

// So the run of spades stands together, with its joker.
bool CompareForLastRun(const RommeCardVo& left, const RommeCardVo& right);

// The player may touch none of his cards, until the lesson opens one again.
void LockHand(const RommePilesManager& pilesManager);

// Stays until the player has done what it asks, or until the lesson has gone on without it.
class TutorialStepPopupPresenter : public foundation::UiPresenter {
 public:
  TutorialStepPopupPresenter() { UpdateEveryFrame(); }
  // advances="true": the lesson goes on when it closes. Where a message of the match leads on, it must not.
  // card="12": the finger points at the card with this id, wherever it is.
  // spot="-78 170": and there at this spot, for its neighbour may cover the rest. Counted from its middle to the right
  // and up, on a card that is 240 wide and 370 high, however large it lies on the table.
  // chosen="12": this card of the hand stays chosen, so that a tap where it belongs is enough.
  void Configure(engine::Attributes& attributes);

 protected:
  using Messages = RommeCoreGameBusMessages;
  using Step = InteractiveTutorialStepEnum;

  void OnBeforeOpen() override;
  void Hide();
  virtual bool ShowsPointer() const { return true; }
  // Whether somebody who follows the finger lets go here.
  bool IsAtPointer(engine::Vec2 place) const;

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<RommePilesManager> pilesManager;

 private:
  void OnUpdate() override;
  void ShowPointer();
  void KeepChosen();

  engine::OptionalChild<engine::Node> Pointer;
  Step step = Step::None;
  bool advances = false;
  int pointerTargetCardId = -1;
  engine::Vec2 pointerSpot{0, 78};  // leaves the signs of the card free
  int chosenCardId = -1;
  base::Inject<RommeInteractiveTutorial> interactiveTutorial;
  BOOST_DESCRIBE_CLASS(TutorialStepPopupPresenter, (foundation::UiPresenter), (), (), (Pointer))
};

// Waits for one message of the table.
template <foundation::BusMessage Message>
class InteractiveTutorialPopupBasePresenter : public TutorialStepPopupPresenter {
 protected:
  void OnBeforeOpen() override {
    TutorialStepPopupPresenter::OnBeforeOpen();
    messageBus->Subscribe<Message>(WhileOpen(), [this](const Message& message) { OnHideMessage(message); });
  }
  virtual void OnHideMessage(const Message&) { Hide(); }

 private:
  BOOST_DESCRIBE_CLASS(InteractiveTutorialPopupBasePresenter, (TutorialStepPopupPresenter), (), (), ())
};

// Only something to read.
class ClickableTutorialStepPopupPresenter final
    : public InteractiveTutorialPopupBasePresenter<RommeCoreGameBusMessages::NextTutorialStep> {
  void OnLoaded() override;

  engine::Child<engine::Button> NextButton;
  BOOST_DESCRIBE_CLASS(ClickableTutorialStepPopupPresenter, (TutorialStepPopupPresenter), (), (), (NextButton))
};

// A card is to be taken from the hand.
class CardSourcePopupPresenter final
    : public InteractiveTutorialPopupBasePresenter<RommeCoreGameBusMessages::CardSelectionUpdated> {
  void OnHideMessage(const Messages::CardSelectionUpdated& message) override;
  BOOST_DESCRIBE_CLASS(CardSourcePopupPresenter, (TutorialStepPopupPresenter), (), (), ())
};

// The card that is drawn goes to the hand by itself.
class DrawACardPopupPresenter final
    : public InteractiveTutorialPopupBasePresenter<RommeCoreGameBusMessages::UserInteractionDrawCardTriggered> {
  void OnHideMessage(const Messages::UserInteractionDrawCardTriggered& message) override;
  BOOST_DESCRIBE_CLASS(DrawACardPopupPresenter, (TutorialStepPopupPresenter), (), (), ())
};

using SortingPopupPresenter =
    InteractiveTutorialPopupBasePresenter<RommeCoreGameBusMessages::UserInteractionSortingTriggered>;
using MeldingSetPopupPresenter = InteractiveTutorialPopupBasePresenter<RommeCoreGameBusMessages::CreateMeld>;
using DiscardCardTargetPopupPresenter =
    InteractiveTutorialPopupBasePresenter<RommeCoreGameBusMessages::UserInteractionDiscardTriggered>;

// A joker on the table is to be had.
using ExchangeJokerTargetPopupPresenter = InteractiveTutorialPopupBasePresenter<RommeCoreGameBusMessages::MeldExtended>;

// The joker is to be put where it belongs in the hand.
class SortJokerPopupPresenter final
    : public InteractiveTutorialPopupBasePresenter<RommeCoreGameBusMessages::AmountHandMeldsChanged> {
  void OnBeforeOpen() override;
  void OnHideMessage(const Messages::AmountHandMeldsChanged& message) override;
  bool ShowsPointer() const override { return !IsHandArranged(); }
  bool IsHandArranged() const;

  BOOST_DESCRIBE_CLASS(SortJokerPopupPresenter, (TutorialStepPopupPresenter), (), (), ())
};

// The way out of the lesson, as long as it lasts.
class InteractiveTutorialSkipTutorialPopupPresenter final : public foundation::UiPresenter {
 public:
  bool BackButtonPressed() override;

 private:
  void OnLoaded() override;
  void RequestSkip();

  engine::Child<engine::Button> SkipTutorialButton;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(InteractiveTutorialSkipTutorialPopupPresenter, (), (), (), (SkipTutorialButton))
};

}  // namespace romme
