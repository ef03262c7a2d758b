#pragma once

#include "engine/motion/animator.h"
#include "interfaces/audio.h"
#include "match/gameplay/match_messages.h"
#include "meta_ui/widgets/items.h"
#include "shell/texts/localization.h"

namespace match {

// What a player says, beside his seat: his chat, and what each game lets him say.
class SpeechBubblePresenter : public foundation::UiChildPresenter {
 public:
  SpeechBubblePresenter() { UpdateEveryFrame(); }
  // Hides the bubble at once.
  void Reset();

 protected:
  using AudioClip = interfaces::AudioClipDefinition;

  void OnLoaded() override { Reset(); }
  void OnClosed() override;

  // Owns the bubble's subscriptions for one match. Ends with the next match, and when the screen closes.
  base::Owner& WhileSeated() { return untilReset; }
  // Begins to listen to the chat of this seat.
  void TakeSeat(int seat);

  // `moveInstant` suppresses the sound, for old steps. `slotIndex` is one of the places for the bubble.
  void ShowMessageText(const std::string& text, const AudioClip* sound, bool moveInstant, std::size_t slotIndex = 0);
  void ShowIcon(const std::string& key, const AudioClip* sound, bool moveInstant, std::size_t slotIndex = 0);
  // Closes the bubble when it has been open for at least this long.
  void HideMessageText(base::Duration minShowTime);
  void CloseSpeechBubble();

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;

 private:
  static constexpr base::Duration ChatTime = std::chrono::seconds{3};

  void OnChatMessageReceived(const MatchChatMessages::MatchChatMessageReceived& message);
  // Returns whether the bubble was closing.
  bool ShowAt(std::size_t slotIndex);
  // Fits the bubble to its text: one line or two, and never wider than its place. Done in every frame, since the
  // letters grow a little when the window gets smaller.
  void OnLateUpdate() override;
  void Appear(const AudioClip* sound, bool moveInstant);
  void CloseAfter(base::Duration time);
  void Empty();

  engine::Child<engine::ClipPlayer> Bubble;
  engine::Child<engine::Node> Plate, Tail;
  engine::Child<engine::Text> MessageText;
  engine::Child<meta_ui::ItemIconImage> Icon;
  engine::Children<engine::Node> BubbleLocation;
  BOOST_DESCRIBE_CLASS(SpeechBubblePresenter, (foundation::UiChildPresenter), (), (),
                       (Bubble, Plate, Tail, MessageText, Icon, BubbleLocation))

  foundation::OpenViewWork untilReset{*this};
  base::Duration messageShowTime{};
  base::Routine delayedHideCall;
  bool isClosing = false;
  base::Inject<interfaces::IAudioService> audioService;
};

}  // namespace match
