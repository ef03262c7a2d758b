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
    RemoveDraw(turn.DrawCardActions, DrawCardType::DrawFromDrawPile);
    AdvanceAfterMove(turn.ActivePlayerIndex);
  } else {
    base::LogWarning("tutorial step is not handled in TurnStartedInteractiveTutorialCommand");
  }
}

void TutorialCommands::Before(CardDrawnMessageValue& draw) {
  if (!clientModel->IsLocalPlayer(draw.ActivePlayerIndex) || !IsAt(Step::DrawCardFromDiscardPile)) return;
  if (!draw.AllowedMoveCardActions) return;
  std::erase_if(*draw.AllowedMoveCardActions, [](const MoveCardAction& action) {
    return action.Target && action.Target->Type == RommePileType::Discard;
  });
}

void TutorialCommands::Before(MeldExtendedMessageValue& extension) {
  if (!clientModel->IsLocalPlayer(extension.ActivePlayerIndex) || !IsAt(Step::JokerExchangeTarget)) return;
  if (extension.AllowedMoveCardActions) extension.AllowedMoveCardActions->clear();
}

void TutorialCommands::AdvanceAfterMove(int playerIndex) {
  if (clientModel->IsLocalPlayer(playerIndex)) tutorial->SetNextStep();
}

}  // namespace romme
