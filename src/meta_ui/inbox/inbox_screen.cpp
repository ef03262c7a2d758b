#include "meta_ui/inbox/inbox_screen.h"

#include <algorithm>

#include "engine/nodes/layout.h"
#include "interfaces/flying_rewards.h"
#include "shell/texts/text_format.h"

namespace meta_ui {
namespace {

using interfaces::FlyingRewardsMessages;

constexpr float GapAboveRewards = 24;

bool HasRewards(const shared::SystemInboxMessage& message) {
  return !message.IsCollected && !message.Collectables.empty();
}

// The player's name is the only placeholder in letters. A text that the letter lacks stays empty.
std::string FillIn(const std::string& textKey, const shell::L10N& l10n,
                   const interfaces::IPlayerProfileService& playerProfileService) {
  constexpr std::string_view place = "{playerName}";
  if (textKey.empty()) return "";
  const auto* profile = playerProfileService.MyPublicProfile();
  const std::string name = profile ? profile->PlayerName : "";
  std::string text = l10n.GetText(textKey);
  for (std::size_t found = text.find(place); found != std::string::npos; found = text.find(place, found)) {
    text.replace(found, place.size(), name);
    found += name.size();
  }
  return text;
}

}  // namespace

void InboxScreenListItemContentView::Init(const shared::SystemInboxMessage& message) {
  HeadlineText->SetText(FillIn(message.TitleKey, *l10n, *playerProfileService));
}

void InboxScreenListItemView::Init(const Letter& message, bool selected) {
  Message = message;
  isSelected = selected;
  for (auto* state : {StateUnread.Get(), StateRead.Get(), StateSelected.Get()}) state->Init(*message);
  RefreshState();
  PresentIndicator->SetActive(HasRewards(*message));
  MessageButton->Clicked.Subscribe(*this, [this] { OnMessageTapped.Raise(Message); });
}

void InboxScreenListItemView::RefreshState() {
  StateSelected->GetNode().SetActive(isSelected);
  StateRead->GetNode().SetActive(!isSelected && Message->IsRead);
  StateUnread->GetNode().SetActive(!isSelected && !Message->IsRead);
}

void InboxScreenMessageView::OnLoaded() {
  CollectButton->Clicked.Subscribe(*this, [this] { Collect().Forget(); });
  DeleteButton->Clicked.Subscribe(*this, [this] { Delete().Forget(); });
  DeepLinkButton->Clicked.Subscribe(*this, [this] { FollowLink(); });
}

void InboxScreenMessageView::Show(const Letter& newMessage) {
  GetNode().SetActive(true);
  message = newMessage;
  Refresh();
  MessageScroll->SetNormalizedPosition({0, 1});
}

void InboxScreenMessageView::Refresh() {
  lastChange = GetStage().GetClock().UnscaledTime();
  const bool hasRewards = HasRewards(*message);
  HeadlineText->SetText(FillIn(message->TitleKey, *l10n, *playerProfileService));
  MessageText->SetText(FillIn(message->MessageKey, *l10n, *playerProfileService));
  DeepLinkButtonText->SetText(
      l10n->GetText(message->DeepLinkKey.empty() ? "InboxScreen.LinkButton" : message->DeepLinkKey));
  DateText->SetText(shell::GetFormattedDateTime(message->Time));
  DeleteButton->GetNode().SetActive(!hasRewards && message->IsDeletable);
  CollectButton->GetNode().SetActive(hasRewards);
  DeepLinkButton->GetNode().SetActive(!message->Deeplink.empty());
  RewardsContainer->SetActive(hasRewards);
  MessageScroll->GetNode().Stretch();
  if (hasRewards) ShowGifts();
}

// Gifts that need more than a row are smaller, so that the text above them keeps its room.
void InboxScreenMessageView::ShowGifts() {
  constexpr std::size_t RowLength = 4;
  constexpr float SmallScale = 0.78f;
  MessageItems->FillList(message->Collectables);
  const auto& boxes = MessageItems->ListItems();
  for (const ItemBoxWidget* box : boxes) box->GetNode().SetScale(boxes.size() > RowLength ? SmallScale : 1);
  const engine::Node& gifts = MessageItems->GetContainer();
  gifts.Get<engine::LayoutGroup>()->Arrange();
  MessageScroll->GetNode().Stretch({.bottom = gifts.GetSize().y + GapAboveRewards});
}

base::Task<> InboxScreenMessageView::Collect() {
  const Letter collected = message;
  if (!HasRewards(*collected)) co_return;
  messageBus->Publish(FlyingRewardsMessages::ClearTargets{});
  const auto reply = co_await inboxFunctions->CollectMessage({.MessageId = collected->DocumentId});
  if (!reply || reply->ErrorCode != shared::RequestErrorCode::Success) co_return;
  collected->IsCollected = true;
  // The player may be reading another letter by now.
  if (message != collected) co_return;
  for (const ItemBoxWidget* box : MessageItems->ListItems()) {
    messageBus->Publish(FlyingRewardsMessages::ShowDefaultOnTargets{
        {},
        box->GetItem(),
        engine::Handle{box->GetNode()},
        interfaces::FlyingRewardsStyleHelper::GetStyleForItem(box->GetItem())});
  }
  Refresh();
}

base::Task<> InboxScreenMessageView::Delete() {
  constexpr double TimeOfQuickTaps = 0.4;
  const Letter deleted = message;
  // Until just now another button was in its place: a quick second tap is still meant for that one.
  const bool isQuick = GetStage().GetClock().UnscaledTime() - lastChange < TimeOfQuickTaps;
  if (!deleted->IsDeletable || isQuick) co_return;
  co_await inboxFunctions->DeleteMessage({.MessageId = deleted->DocumentId});
  // The player may be reading another letter by now.
  if (message != deleted) co_return;
  Hide();
  Deleted.Raise();
}

void InboxScreenMessageView::FollowLink() {
  if (message->Deeplink.empty()) return;
  const std::string link = message->Deeplink;
  inboxDeepLinkService->TriggerInboxDeepLink(link);
  tracker->ScreenAction("InboxScreen", "Deeplink_" + link);
}

void InboxScreenPresenter::OnLoaded() {
  InfoHeaderBarPresenter->CloseButton->Clicked.Subscribe(*this, [this] { Close(); });
  InboxScreenMessageView->Deleted.Subscribe(*this, [this] { SelectNext(); });
}

void InboxScreenPresenter::OnBeforeOpen() {
  selectedMessage = nullptr;
  InboxScreenMessageView->Hide();
  FillList(true);
  messageBus->Subscribe<interfaces::InboxMessages::Updated>(WhileOpen(), [this](const auto&) { FillList(false); });
  tracker->EnterScreen(GetUiViewDefinition()->UiViewName, "");
}

void InboxScreenPresenter::FillList(bool selectsFirst) {
  const int count = inboxService->GetMessageCount();
  NoMessagesContainer->SetActive(count == 0);
  MessagesContainer->SetActive(count != 0);
  if (count == 0) return;

  items.clear();
  ListContainer->GetContent().DestroyChildren();
  auto messages = inboxService->GetMessages();
  std::stable_sort(messages.begin(), messages.end(),
                   [](const Letter& left, const Letter& right) { return left->Time > right->Time; });
  MessageAmountText->SetText("<b>" + shell::GetFormattedNumber(count) + "</b>/" +
                             shell::GetFormattedNumber(inboxService->GetMaxMessageCount()));
  if (selectsFirst) {
    selectedMessage = messages.front();
    MarkRead(selectedMessage).Forget();
    InboxScreenMessageView->Show(selectedMessage);
  }
  for (const Letter& message : messages) {
    auto* item = viewLoader->Build("inbox/Letter", ListContainer->GetContent()).Get<InboxScreenListItemView>();
    const bool isSelected = selectedMessage && selectedMessage->DocumentId == message->DocumentId;
    if (isSelected) selectedPlace = items.size();
    item->Init(message, isSelected);
    item->OnMessageTapped.Subscribe(*this, [this](const Letter& tapped) { Select(tapped); });
    items.push_back(item);
  }
}

void InboxScreenPresenter::Select(const Letter& message) {
  selectedMessage = message;
  MarkRead(message).Forget();
  for (std::size_t place = 0; place < items.size(); ++place) {
    const bool isSelected = items[place]->GetMessage()->DocumentId == message->DocumentId;
    if (isSelected) selectedPlace = place;
    items[place]->SetSelected(isSelected);
    items[place]->RefreshState();
  }
  InboxScreenMessageView->Show(message);
}

// The list may still hold the deleted letter, or have lost it already.
void InboxScreenPresenter::SelectNext() {
  // The inbox may have been reopened before the service answered, and be empty now.
  if (!selectedMessage) return;
  std::vector<Letter> left;
  for (const InboxScreenListItemView* item : items) {
    if (item->GetMessage()->DocumentId != selectedMessage->DocumentId) left.push_back(item->GetMessage());
  }
  if (!left.empty()) Select(left[std::min(selectedPlace, left.size() - 1)]);
}

base::Task<> InboxScreenPresenter::MarkRead(Letter message) {
  if (message->IsRead) co_return;
  message->IsRead = true;
  co_await inboxFunctions->MarkMessageRead({.MessageId = message->DocumentId});
}

bool InboxScreenPresenter::BackButtonPressed() {
  Close();
  return true;
}

}  // namespace meta_ui
