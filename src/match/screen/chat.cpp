#include "match/screen/chat.h"

#include "engine/motion/node_tweens.h"
#include "interfaces/blimp_messages.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "shell/widgets/button_feel.h"

namespace match {
namespace {

constexpr const char* NotAllowed = "CoreGame.Chat.NotAllowedInCurrentPhase";

}  // namespace

void ChatButtonWidget::OnLoaded() {
  ChatButton->Clicked.Subscribe(*this, [this] { OnButton(); });
}

void ChatButtonWidget::OnBeforeOpen() {
  messageBus->Subscribe<MatchmakingMessages::MatchChatDataUpdated>(WhileOpen(), [this](const auto&) { Refresh(); });
  Refresh();
}

void ChatButtonWidget::Refresh() {
  const bool wasActive = ChatButton->IsButtonActive();
  ChatButton->SetButtonActive(chatModel->ChatEnabled);
  if (wasActive || !chatModel->ChatEnabled) return;
  // Draws attention each time the chat becomes available.
  engine::Node& button = ChatButton->GetNode();
  shell::ButtonFeel::Reset(button);
  engine::PunchScale(button, {0.08f, 0.08f}, shell::ButtonFeel::ScaleTime, 4);
}

void ChatButtonWidget::OnButton() {
  if (ChatButton->IsButtonActive()) {
    uiSystem->Open(uiCatalog->ChatMenu, interfaces::UiCanvasList::Chat);
  } else {
    messageBus->Publish(interfaces::BlimpMessages::Show{.Text = l10n->GetText(NotAllowed)});
  }
}

void ChatLineView::InitPhrase(const std::string& key, std::function<void()> whenTapped) {
  l10n->SetText(ActiveText.Get(), key);
  l10n->SetText(InActiveText.Get(), key);
  Init(std::move(whenTapped));
}

void ChatLineView::InitEmoji(const std::string& key, std::function<void()> whenTapped) {
  IconImageActive->SetItem(key);
  IconImageInActive->SetItem(key);
  Init(std::move(whenTapped));
}

void ChatLineView::Init(std::function<void()> whenTapped) {
  Button->Clicked.Subscribe(*this, std::move(whenTapped));
}

void ChatMenuPresenter::OnLoaded() {
  CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  coolDown.Initialize(*serverClock, [this] { RefreshCoolDownState(); });
}

// Builds the lines only here, since a finger may be on one of them later. What the table allows is checked when the
// player chooses one.
void ChatMenuPresenter::OnBeforeOpen() {
  lines.clear();
  EmojiContainer->DestroyChildren();
  TextContainer->DestroyChildren();
  const auto addLine = [this](const char* view, engine::Node& container) -> ChatLineView& {
    return *lines.emplace_back(viewLoader->Build(view, container).Get<ChatLineView>());
  };
  for (const auto& [key, isAllowed] : chatModel->ChatEmojisEnabled) {
    addLine("match/ChatEmoji", *EmojiContainer).InitEmoji(key, [this, key] { OnEmoji(key); });
  }
  for (const auto& [key, isAllowed] : chatModel->ChatTextsEnabled) {
    addLine("match/ChatText", *TextContainer).InitPhrase(key, [this, key] { OnPhrase(key); });
  }
  RefreshCoolDownState();
}

void ChatMenuPresenter::RefreshCoolDownState() {
  for (ChatLineView* line : lines) line->SetActive(!coolDown.IsCoolingDown());
}

void ChatMenuPresenter::OnEmoji(const std::string& key) {
  if (chatModel->MaySay(key)) {
    TryPublish(MatchChatContext::Emoji, key);
  } else {
    TellNotAllowed();
  }
  Close();
}

void ChatMenuPresenter::OnPhrase(const std::string& key) {
  if (!chatModel->MaySay(key)) return TellNotAllowed();
  TryPublish(MatchChatContext::Text, key);
  Close();
}

void ChatMenuPresenter::TryPublish(const char* context, const std::string& key) {
  if (!coolDown.TryStartCoolDown()) return;
  messageBus->PublishOnMainThread(MatchChatMessages::MatchChatMessageTriggered{{}, context, key});
}

void ChatMenuPresenter::TellNotAllowed() {
  messageBus->Publish(interfaces::BlimpMessages::Show{.Text = l10n->GetText(NotAllowed)});
}

bool ChatMenuPresenter::BackButtonPressed() {
  Close();
  return true;
}

}  // namespace match
