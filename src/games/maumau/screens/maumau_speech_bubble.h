#pragma once

#include "games/maumau/maumau_ids.h"
#include "games/maumau/model/maumau_core_game_messages.h"
#include "match/screen/speech_bubble_presenter.h"

namespace maumau {

// Shows that a player calls his last card.
class MauMauCoreGameSpeechBubblePresenter final : public match::SpeechBubblePresenter {
 public:
  void Init(int seat, bool isLocalPlayer);

 private:
  base::Inject<MauMauAudioCatalog> mauMauAudioCatalog;
  BOOST_DESCRIBE_CLASS(MauMauCoreGameSpeechBubblePresenter, (match::SpeechBubblePresenter), (), (), ())
};

}  // namespace maumau
