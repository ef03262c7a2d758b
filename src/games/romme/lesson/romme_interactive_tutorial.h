#pragma once

#include "backend/appengine/tracker.h"
#include "games/romme/model/romme_core_game_messages.h"

namespace romme {

// Leads a new player through his first match, one step after the other. One for all matches of an app.
class RommeInteractiveTutorial final {
 public:
  using Step = InteractiveTutorialStepEnum;

  // Whether the match that is on is the lesson.
  bool IsActive() const { return isActive; }
  void Activate() { isActive = true; }
  void Reset();
  // In the middle of the match, which goes on as any other.
  void GiveUp();

  Step GetCurrentInteractiveTutorialStep() const { return currentStep; }
  // The last step stays.
  Step GetNextStep() const;
  void SetNextStep();
  // What the player did for it was undone.
  void RepeatStep();

 private:
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<backend::ITracker> tracker;
  bool isActive = false;
  Step currentStep = Step::Welcome;
};

}  // namespace romme
