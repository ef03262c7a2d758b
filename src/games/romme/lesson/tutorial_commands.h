#pragma once

#include "games/romme/lesson/romme_interactive_tutorial.h"
#include "games/romme/model/romme_client_model.h"

namespace romme {

// Lets the messages of a match drive the lesson. Before the table hears of one, all is taken out of it that this step
// doesn't teach; afterwards the player may have done what the step asks for.
class TutorialCommands final {
 public:
  // The player has let his time run out, and the service moves for him.
  template <class Value>
  bool IsMoveForPlayer(const Value& value) const {
    if constexpr (requires { value.IsAutoMove; })
      return value.IsAutoMove && clientModel->IsLocalPlayer(value.ActivePlayerIndex);
    return false;
  }

  void Before(RoundSetupMessageValue&) { tutorial->SetNextStep(); }
  void Before(RoundResultMessageValue&) { tutorial->SetNextStep(); }
  void Before(TurnStartedMessageValue& turn);
  void Before(CardDrawnMessageValue& draw) { BeforeMove(draw); }
  void Before(MeldCreatedMessageValue& meld) { BeforeMove(meld); }
  void Before(MeldExtendedMessageValue& extension) { BeforeMove(extension); }
  void Before(CardDiscardedMessageValue& discard) { CatchUp(discard.ActivePlayerIndex); }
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
  template <class Move>
  void BeforeMove(Move& move) {
    CatchUp(move.ActivePlayerIndex);
    KeepTaught(move.AllowedMoveCardActions, tutorial->GetNextStep());
  }
  // Who has started the app anew sees all his moves again, but nothing of what he has read, sorted or chosen between.
  void CatchUp(int playerIndex);
  static void KeepTaught(std::optional<std::vector<MoveCardAction>>& moves, Step step);
  void AdvanceAfterMove(int playerIndex);

  base::Inject<RommeInteractiveTutorial> tutorial;
  base::Inject<RommeClientModel> clientModel;
};

}  // namespace romme
