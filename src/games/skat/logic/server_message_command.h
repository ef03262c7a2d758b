#pragma once

#include "base/container.h"
#include "foundation/message_bus.h"
#include "games/skat/logic/card_moves.h"
#include "games/skat/model/skat_core_game_messages.h"
#include "interfaces/audio.h"
#include "match/connection/match_model.h"
#include "rules/skat/helper.h"

namespace skat {

// Base class of the commands that handle the service's messages. Each message has an `Execute` of its own, which
// changes the model, then tells the table, the bubbles and the panels. What it starts ends with the match.
class SkatServerMessageCommand : public base::Owner {
 protected:
  using Messages = SkatCoreGameMessages;
  using Location = SimSkatCardLocation;

  SkatLocalModel& Local() const { return *model->Local; }
  bool IsLocalPlayer(int playerIndex) const { return playerIndex == Local().LocalPlayerIndex; }
  bool IsLocalPlayerSolo() const { return Local().IsLocalPlayerSolo(); }
  bool IsNullGame() const { return Local().AnnouncedGameType == SimSkatAnnounceGameTypeAction::NullGame; }

  Location HandOf(int playerIndex) const;
  Location SkatOf(int playerIndex) const;
  Location TricksOf(int playerIndex) const;

  void OpenCards(int playerIndex, const std::vector<SimSkatPlayAction>& cards, bool isInstant);
  void CloseLocalPlayerSpeechBubble();
  void CloseAllSpeechBubbles(base::Duration minOpenTime = {});
  // When the service has decided for this player.
  void TryPlayAutoMoveSound(bool moveInstant);

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<match::MatchModel> matchModel;
  base::Inject<SkatCoreGameModel> model;
  base::Inject<SkatCardMoves> cardMoves;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
};

}  // namespace skat
