#include "games/romme/lesson/tutorial_commands.h"

#include <algorithm>

#include "base/log.h"

namespace romme {
namespace {

void RemoveDraw(std::vector<DrawCardAction>& actions, DrawCardType type) {
  const auto found = std::find_if(actions.begin(), actions.end(),
                                  [type](const DrawCardAction& action) { return action.DrawCardType == type; });
  if (found != actions.end()) actions.erase(found);
}

}  // namespace

void TutorialCommands::Before(TurnStartedMessageValue& turn) {
  if (IsAt(Step::Welcome)) {
    RemoveDraw(turn.DrawCardActions, DrawCardType::DrawFromDiscardPile);
  } else if (IsAt(Step::DiscardingTarget1)) {
    // After the player's device was asleep, his turn begins again, although he has already drawn.
    if (turn.DrawCardActions.empty()) return;
    RemoveDraw(turn.DrawCardActions, DrawCardType::DrawFromDrawPile);
    AdvanceAfterMove(turn.ActivePlayerIndex);
  } else {
    base::LogWarning("tutorial step is not handled in TurnStartedInteractiveTutorialCommand");
  }
}

void TutorialCommands::KeepTaught(std::optional<std::vector<MoveCardAction>>& moves, Step step) {
  if (!moves) return;
  std::erase_if(*moves, [step](const MoveCardAction& move) {
    const bool isDiscard = move.Target && move.Target->Type == RommePileType::Discard;
    switch (step) {
      case Step::DiscardingSource1:
      case Step::DiscardingTarget1:
      case Step::DiscardingSource2:
      case Step::DiscardingTarget2:
        return !isDiscard;
      case Step::JokerExchangeSource:
      case Step::JokerExchangeTarget:
        return isDiscard;
      default:
        return true;
    }
  });
}

void TutorialCommands::After(const InvalidRequestMessageValue& refusal) {
  if (clientModel->IsLocalPlayer(refusal.ActivePlayerIndex)) tutorial->RepeatStep();
}

void TutorialCommands::AdvanceAfterMove(int playerIndex) {
  if (clientModel->IsLocalPlayer(playerIndex)) tutorial->SetNextStep();
}

}  // namespace romme
