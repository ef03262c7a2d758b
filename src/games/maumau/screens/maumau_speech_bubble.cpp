#include "games/maumau/screens/maumau_speech_bubble.h"

namespace maumau {

void MauMauCoreGameSpeechBubblePresenter::Init(int seat, bool isLocalPlayer) {
  using Messages = MauMauCoreGameMessages;
  TakeSeat(seat);
  messageBus->Subscribe<Messages::LastCardAnnounced>(WhileSeated(), [this, seat](const auto& message) {
    if (message.AnnouncingPlayer != seat) return;
    ShowMessageText(l10n->GetText("CoreGame.SpeechBubble.LastCardAnnounced"), &mauMauAudioCatalog->CallMau,
                    message.MoveInstant);
  });
  messageBus->Subscribe<Messages::RequestedSpeechBubbleClosing>(WhileSeated(),
                                                                [this, isLocalPlayer](const auto& message) {
                                                                  if (!message.OnlyLocalPlayer || isLocalPlayer)
                                                                    HideMessageText(message.MinOpenTime);
                                                                });
}

}  // namespace maumau
