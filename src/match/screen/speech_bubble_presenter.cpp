#include "match/screen/speech_bubble_presenter.h"

#include "engine/stage.h"
#include "match/gameplay/match_chat_model.h"

namespace match {

void SpeechBubblePresenter::OnClosed() {
  untilReset.EndWork();
  Reset();
}

void SpeechBubblePresenter::TakeSeat(int seat) {
  untilReset.EndWork();
  Reset();
  messageBus->Subscribe<MatchChatMessages::MatchChatMessageReceived>(WhileSeated(), [this, seat](const auto& message) {
    if (message.PlayerIndex == seat) OnChatMessageReceived(message);
  });
}

void SpeechBubblePresenter::OnChatMessageReceived(const MatchChatMessages::MatchChatMessageReceived& message) {
  if (message.Context == MatchChatContext::Text) {
    ShowMessageText(l10n->GetText(message.Key, message.Parameters), nullptr, false);
  } else if (message.Context == MatchChatContext::Emoji) {
    ShowIcon(message.Key, nullptr, false);
  }
  CloseAfter(ChatTime);
}

void SpeechBubblePresenter::ShowMessageText(const std::string& text, const AudioClip* sound, bool moveInstant,
                                            std::size_t slotIndex) {
  const bool wasClosing = ShowAt(slotIndex);
  Icon->GetNode().SetActive(false);
  if (MessageText->GetText() == text && !wasClosing) return;
  MessageText->SetText(text);
  Appear(sound, moveInstant);
}

void SpeechBubblePresenter::ShowIcon(const std::string& key, const AudioClip* sound, bool moveInstant,
                                     std::size_t slotIndex) {
  ShowAt(slotIndex);
  Icon->GetNode().SetActive(true);
  Icon->SetItem(key, false);
  MessageText->SetText("");
  Appear(sound, moveInstant);
}

bool SpeechBubblePresenter::ShowAt(std::size_t slotIndex) {
  messageShowTime = GetStage().GetClock().SinceStart();
  delayedHideCall.Stop();
  // Stops a bubble that is closing: the end of its animation would delete the new line.
  if (isClosing) Bubble->Stop();
  engine::Node& location = BubbleLocation[slotIndex];
  Bubble->GetNode().SetParent(location);
  // The first place is level with the speaker's head. From below it the tail points up to him.
  const bool isBelow = location.GetAnchoredPosition().y < BubbleLocation[0].GetAnchoredPosition().y;
  Tail->SetScale({1, isBelow ? -1.0f : 1.0f});
  Bubble->GetNode().SetActive(true);
  return std::exchange(isClosing, false);
}

void SpeechBubblePresenter::OnLateUpdate() {
  if (!Bubble->GetNode().IsActive()) return;
  constexpr float Margin = 28;
  const float widestText = Bubble->GetNode().GetParent()->GetSize().x - 2 * Margin;
  const float text = MessageText->GetText().empty() ? 64 : MessageText->GetPreferredSize().x;
  Plate->SetSize({std::min(text, widestText) + 2 * Margin, text > widestText ? 116.0f : 76.0f});
}

void SpeechBubblePresenter::Appear(const AudioClip* sound, bool moveInstant) {
  Bubble->Play("Show");
  if (sound && !moveInstant) audioService->PlaySfx(*sound);
}

void SpeechBubblePresenter::HideMessageText(base::Duration minShowTime) {
  delayedHideCall.Stop();
  if (!Bubble->GetNode().IsActive()) return;
  const base::Duration shown = GetStage().GetClock().SinceStart() - messageShowTime;
  if (shown > minShowTime) {
    CloseSpeechBubble();
  } else {
    CloseAfter(minShowTime - shown);
  }
}

void SpeechBubblePresenter::CloseAfter(base::Duration time) {
  delayedHideCall.Stop();
  delayedHideCall = base::CallAfter(WhileSeated(), base::ToSeconds(time), [this] { CloseSpeechBubble(); });
}

void SpeechBubblePresenter::CloseSpeechBubble() {
  isClosing = true;
  Bubble->Play("Hide", [this] { Empty(); });
}

void SpeechBubblePresenter::Reset() {
  delayedHideCall.Stop();
  Bubble->Stop();
  Empty();
}

void SpeechBubblePresenter::Empty() {
  isClosing = false;
  MessageText->SetText("");
  Icon->GetNode().SetActive(false);
  Bubble->GetNode().SetActive(false);
}

}  // namespace match
