#pragma once

#include "backend/appengine/tracker.h"
#include "games/romme/model/romme_core_game_messages.h"

namespace romme {

// Leads a new player through his first match, one step after the other. One for all matches of an app.
class RommeInteractiveTutorial final {
 public:
  using Step = InteractiveTutorialStepEnum;

  // Whether the current match is the lesson.
  bool IsActive() const { return isActive; }
  void Activate() { isActive = true; }
  void Reset();
  // Ends the lesson in the middle of the match, which goes on as a normal one.
  void GiveUp();

  Step GetCurrentInteractiveTutorialStep() const { return currentStep; }
  // At the last step, returns that one again.
  Step GetNextStep() const;
  void SetNextStep();
  // Starts the step again after the player's move for it was refused.
  void RepeatStep();

 private:
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<backend::ITracker> tracker;
  bool isActive = false;
  Step currentStep = Step::Welcome;
};

}  // namespace romme
