#pragma once

#include "engine/motion/animator.h"
#include "interfaces/audio.h"
#include "match/gameplay/match_messages.h"
#include "meta_ui/widgets/items.h"
#include "shell/texts/localization.h"

namespace match {

// What a player says, beside his seat: chat of people, and what each game lets him say.
class SpeechBubblePresenter : public foundation::UiChildPresenter {
 public:
  SpeechBubblePresenter() { UpdateEveryFrame(); }
  // Hides the bubble at once.
  void Reset();

 protected:
  using AudioClip = interfaces::AudioClipDefinition;

  void OnLoaded() override { Reset(); }
  void OnClosed() override;

  // Owns what the bubble hears of one match; ends with the next one, and when the screen closes.
  base::Owner& WhileSeated() { return untilReset; }
  // Begins to listen to the chat of this seat.
  void TakeSeat(int seat);

  // Old steps are shown without sounds. `slotIndex`: which of the places for the bubble.
  void ShowMessageText(const std::string& text, const AudioClip* sound, bool moveInstant, std::size_t slotIndex = 0);
  void ShowIcon(const std::string& key, const AudioClip* sound, bool moveInstant, std::size_t slotIndex = 0);
  // Once the bubble has been open for that long.
  void HideMessageText(base::Duration minShowTime);
  void CloseSpeechBubble();

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;

 private:
  static constexpr base::Duration ChatTime = std::chrono::seconds{3};

  void OnChatMessageReceived(const MatchChatMessages::MatchChatMessageReceived& message);
  // Whether it was about to close.
  bool ShowAt(std::size_t slotIndex);
  // As wide as what it says, in one line or two, and never wider than its place. The letters grow a little when the
  // window gets smaller.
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
