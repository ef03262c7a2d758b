#include "games/skat/logic/server_message_command.h"

namespace skat {

SimSkatCardLocation SkatServerMessageCommand::HandOf(int playerIndex) const {
  return SimSkatHelper::PlayerIndexToLocation(playerIndex, Local().CurrentRoundIndex);
}

SimSkatCardLocation SkatServerMessageCommand::SkatOf(int playerIndex) const {
  return SimSkatHelper::PlayerIndexToSkatLocation(playerIndex, Local().LocalPlayerIndex, Local().NumberOfPlayers);
}

SimSkatCardLocation SkatServerMessageCommand::TricksOf(int playerIndex) const {
  return SimSkatHelper::PlayerIndexToTrickCollectionLocation(playerIndex, Local().LocalPlayerIndex,
                                                             Local().NumberOfPlayers);
}

void SkatServerMessageCommand::OpenCards(int playerIndex, const std::vector<SimSkatPlayAction>& cards, bool isInstant) {
  Messages::VisualizationOpenCards opened{.Target = HandOf(playerIndex), .Instant = isInstant};
  for (const SimSkatPlayAction card : cards) opened.CardIds.push_back(static_cast<int>(card));
  messageBus->Publish(opened);
}

// At once, as the bubbles open: while a player catches up, posted messages wait until all old steps are done.
void SkatServerMessageCommand::CloseLocalPlayerSpeechBubble() {
  messageBus->Publish(Messages::RequestedSpeechBubbleClosing{.OnlyLocalPlayer = true});
}

void SkatServerMessageCommand::CloseAllSpeechBubbles(base::Duration minOpenTime) {
  messageBus->Publish(Messages::RequestedSpeechBubbleClosing{.MinOpenTime = minOpenTime});
}

void SkatServerMessageCommand::TryPlayAutoMoveSound(bool moveInstant) {
  const rules::CoreGameStep& step = model->LastAppliedStep;
  if (moveInstant || !IsLocalPlayer(step.PlayerIndex) || step.WasRequestedByHuman) return;
  audioService->PlaySfx(audioCatalog->TimeOut);
}

}  // namespace skat
