#include "games/maumau/screens/maumau_speech_bubble.h"

namespace maumau {

void MauMauCoreGameSpeechBubblePresenter::Init(int seat, bool isLocalPlayer) {
  using Messages = MauMauCoreGameMessages;
  TakeSeat(seat);
  messageBus->Subscribe<Messages::LastCardAnnounced>(WhileSeated(), [this, seat](const auto& message) {
    // A player who comes back to the table was not there to hear it.
    if (message.AnnouncingPlayer != seat || message.MoveInstant) return;
    ShowMessageText(l10n->GetText("CoreGame.SpeechBubble.LastCardAnnounced"), &mauMauAudioCatalog->CallMau, false);
  });
  messageBus->Subscribe<Messages::RequestedSpeechBubbleClosing>(WhileSeated(),
                                                                [this, isLocalPlayer](const auto& message) {
                                                                  if (!message.OnlyLocalPlayer || isLocalPlayer)
                                                                    HideMessageText(message.MinOpenTime);
                                                                });
}

}  // namespace maumau
