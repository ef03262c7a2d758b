#pragma once

#include "games/romme/lesson/romme_interactive_tutorial.h"
#include "games/romme/model/romme_client_model.h"

namespace romme {

// Lets the messages of a match drive the lesson. Moves that the step doesn't teach are removed from each message before
// the table sees it. Afterwards the lesson goes on if the player has done what the step asks for.
class TutorialCommands final {
 public:
  // The player has let his time run out, and the service moves for him.
  template <class Value>
  bool IsAutoMoveForPlayer(const Value& value) const {
    if constexpr (requires { value.IsAutoMove; })
      return value.IsAutoMove && clientModel->IsLocalPlayer(value.ActivePlayerIndex);
    return false;
  }

  void Before(RoundSetupMessageValue&) { tutorial->SetNextStep(); }
  void Before(RoundResultMessageValue&) { tutorial->SetNextStep(); }
  void Before(TurnStartedMessageValue& turn);
  void Before(CardDrawnMessageValue& draw) { KeepTaught(draw.AllowedMoveCardActions, tutorial->GetNextStep()); }
  void Before(MeldCreatedMessageValue& meld) { KeepTaught(meld.AllowedMoveCardActions, tutorial->GetNextStep()); }
  void Before(MeldExtendedMessageValue& extension) {
    KeepTaught(extension.AllowedMoveCardActions, tutorial->GetNextStep());
  }
  void Before(InvalidRequestMessageValue& refusal) {
    KeepTaught(refusal.AllowedMoveCardActions, tutorial->GetCurrentInteractiveTutorialStep());
  }
  void Before(const rules::IGameServerMessageValue&) {}

  void After(const CardDrawnMessageValue& draw) { AdvanceAfterMove(draw.ActivePlayerIndex); }
  void After(const MeldCreatedMessageValue& meld) { AdvanceAfterMove(meld.ActivePlayerIndex); }
  void After(const MeldExtendedMessageValue& extension) { AdvanceAfterMove(extension.ActivePlayerIndex); }
  void After(const InvalidRequestMessageValue& refusal);
  void After(const rules::IGameServerMessageValue&) {}

 private:
  using Step = InteractiveTutorialStepEnum;

  bool IsAt(Step step) const { return tutorial->GetCurrentInteractiveTutorialStep() == step; }
  static void KeepTaught(std::optional<std::vector<MoveCardAction>>& moves, Step step);
  void AdvanceAfterMove(int playerIndex);

  base::Inject<RommeInteractiveTutorial> tutorial;
  base::Inject<RommeClientModel> clientModel;
};

}  // namespace romme
