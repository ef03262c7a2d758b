#pragma once

#include "engine/widgets/button.h"
#include "foundation/ui_presenter.h"
#include "games/romme/lesson/romme_interactive_tutorial.h"
#include "games/romme/table/romme_piles_manager.h"

// What the lesson says and asks for. Each step that has something to say is a view of its own:
//   <View presenter="MeldingSetPopupPresenter" step="MeldingSet1">
namespace romme {

// A sort order that puts the run of spades together, with its joker.
bool CompareForLastRun(const RommeCardVo& left, const RommeCardVo& right);

// Locks all of the player's cards until the lesson unlocks one again.
void LockHand(const RommePilesManager& pilesManager);

// Stays until the player has done what it asks, or until the lesson has gone on without it.
class TutorialStepPopupPresenter : public foundation::UiPresenter {
 public:
  TutorialStepPopupPresenter() { UpdateEveryFrame(); }
  // advances="true": the lesson goes on when the popup closes. Leave it out where a message of the match does that.
  // card="12": the finger points at the card with this id, wherever it is.
  // spot="-78 170": where it points on the card, since a neighbour may cover the rest. Counted from the middle to the
  // right and up, on a card that is 240 wide and 370 high, however large it lies on the table.
  // chosen="12": this card of the hand stays chosen, so that a tap where it belongs is enough.
  void Configure(engine::Attributes& attributes);

 protected:
  using Messages = RommeCoreGameBusMessages;
  using Step = InteractiveTutorialStepEnum;

  void OnBeforeOpen() override;
  void Hide();
  virtual bool ShowsPointer() const { return true; }
  // Whether `place` is near enough to where the finger points.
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
  engine::Vec2 pointerSpot{0, 78};  // keeps the card's rank and suit visible
  int chosenCardId = -1;
  base::Inject<RommeInteractiveTutorial> interactiveTutorial;
  BOOST_DESCRIBE_CLASS(TutorialStepPopupPresenter, (foundation::UiPresenter), (), (), (Pointer))
};

// Closes when a `Message` arrives.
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

// Asks the player to choose a card from his hand.
class CardSourcePopupPresenter final
    : public InteractiveTutorialPopupBasePresenter<RommeCoreGameBusMessages::CardSelectionUpdated> {
  void OnHideMessage(const Messages::CardSelectionUpdated& message) override;
  BOOST_DESCRIBE_CLASS(CardSourcePopupPresenter, (TutorialStepPopupPresenter), (), (), ())
};

// Asks the player to draw a card, which then goes to his hand by itself.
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

// Asks the player to take a joker from the table.
using ExchangeJokerTargetPopupPresenter = InteractiveTutorialPopupBasePresenter<RommeCoreGameBusMessages::MeldExtended>;

// Asks the player to put the joker where it belongs in his hand.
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
