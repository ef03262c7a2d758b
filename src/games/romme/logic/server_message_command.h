#pragma once

#include "games/romme/logic/card_hints.h"
#include "games/romme/romme_ids.h"
#include "games/romme/table/pile_snapshot_service.h"
#include "interfaces/audio.h"

namespace romme {

// Base class of the commands that handle the service's messages. Each message has an `Execute` of its own, which
// changes the model, then tells the table and the screen. What it starts ends with the match.
class RommeServerMessageCommand : public base::Owner {
 protected:
  using Messages = RommeCoreGameBusMessages;

  bool IsLocalPlayer(int seat) const { return clientModel->IsLocalPlayer(seat); }
  // Logs an error and returns false for a seat that this table doesn't have.
  bool IsSeat(int seat) const;

  // Clears what was allowed before: each message of a turn says again whose turn it is and what he may do.
  void PreExecuteCleanup(int activePlayerIndex, const std::vector<int>& replacedJokerIds);

  // Silent while the player catches up with the match.
  void PlaySfx(const interfaces::AudioClipDefinition& sound);

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<RommeClientModel> clientModel;
  base::Inject<RommePilesManager> pilesManager;
  base::Inject<CardHints> cardHints;
  base::Inject<PileSnapshotService> pileSnapshots;
  base::Inject<RommeAudioCatalog> audioCatalog;

 private:
  base::Inject<interfaces::IAudioService> audioService;
};

}  // namespace romme
