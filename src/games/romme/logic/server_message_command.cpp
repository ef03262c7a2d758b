#include "games/romme/logic/server_message_command.h"

#include "base/log.h"

namespace romme {

bool RommeServerMessageCommand::IsSeat(int seat) const {
  const bool isSeat = seat >= 0 && seat < clientModel->NumberOfPlayers;
  if (!isSeat) base::LogError("The match speaks of seat {} at a table for {}", seat, clientModel->NumberOfPlayers);
  return isSeat;
}

void RommeServerMessageCommand::PreExecuteCleanup(int activePlayerIndex, const std::vector<int>& replacedJokerIds) {
  cardHints->ResetAllowedCardActions();
  clientModel->PileSnapshotHashCodeBeforeDrag.reset();
  clientModel->ActivePlayerIndex = activePlayerIndex;
  clientModel->SetReplacedJokerIds(replacedJokerIds);
}

void RommeServerMessageCommand::PlaySfx(const interfaces::AudioClipDefinition& sound) {
  if (!clientModel->IsRejoining()) audioService->PlaySfx(sound);
}

}  // namespace romme
