#pragma once

#include "games/skat/model/skat_core_game_messages.h"
#include "games/skat/skat_ids.h"
#include "interfaces/card_sprites.h"
#include "match/screen/speech_bubble_presenter.h"

namespace skat {

// Puts into words what a player at a table of Skat does.
class SkatCoreGameSpeechBubblePresenter final : public match::SpeechBubblePresenter {
 public:
  void Init(int seat, bool isLocal);

 private:
  using Messages = SkatCoreGameMessages;
  // Where the bubble appears: beside the seat, or lower, where open cards leave room.
  enum Place : std::size_t { Usual, BelowOpenCards };

  void ListenToBidding();
  void ListenToAnnouncements();
  void ListenToEarlyEnds();
  // Calls the handler only if the message's `Player` is this one.
  template <class Message, class Handler>
  void WhenMine(Handler handler);

  void Say(const std::string& key, const AudioClip* sound, bool moveInstant, Place place = Usual);
  void OnBiddingStarted(const Messages::BiddingStarted& message);
  void OnPlayerBiddingAction(const Messages::PlayerBiddingAction& message);
  void OnMultiplierAnnounced(const Messages::MultiplierAnnounced& message);

  int playerIndex = -1;
  bool isLocalPlayer = false;
  base::Inject<SkatAudioCatalog> skatAudioCatalog;
  base::Inject<interfaces::ICardSpritesService> cardSpritesService;
  BOOST_DESCRIBE_CLASS(SkatCoreGameSpeechBubblePresenter, (match::SpeechBubblePresenter), (), (), ())
};

}  // namespace skat
