#pragma once

#include "backend/appengine/tracker.h"
#include "backend/functions/inbox_functions.h"
#include "engine/widgets/scroll_view.h"
#include "interfaces/inbox.h"
#include "interfaces/player_profile.h"
#include "meta_ui/widgets/items.h"
#include "shell/widgets/buttons.h"
#include "shell/widgets/header_bars.h"

namespace meta_ui {

using Letter = interfaces::IInboxService::Letter;

// What a line in the list looks like in one of its states.
class InboxScreenListItemContentView final : public engine::Component {
 public:
  void Init(const shared::SystemInboxMessage& message);

 private:
  engine::Child<engine::Text> HeadlineText;
  base::Inject<shell::L10N> l10n;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  BOOST_DESCRIBE_CLASS(InboxScreenListItemContentView, (), (), (), (HeadlineText))
};

// A letter in the list: unread, read or open.
class InboxScreenListItemView final : public engine::Component {
 public:
  base::Event<const Letter&> OnMessageTapped;

  void Init(const Letter& message, bool isSelected);
  void SetSelected(bool value) { isSelected = value; }
  void RefreshState();
  const Letter& GetMessage() const { return Message; }

 private:
  Letter Message;
  bool isSelected = false;
  engine::Child<shell::GenericButton> MessageButton;
  engine::Child<InboxScreenListItemContentView> StateUnread, StateRead, StateSelected;
  // Shown while there is something to collect.
  engine::Child<engine::Node> PresentIndicator;
  BOOST_DESCRIBE_CLASS(InboxScreenListItemView, (), (), (),
                       (MessageButton, StateUnread, StateRead, StateSelected, PresentIndicator))
};

// The open letter, with its gifts and its link.
class InboxScreenMessageView final : public foundation::UiChildPresenter {
 public:
  base::Event<> Deleted;

  void Show(const Letter& newMessage);
  void Hide() { GetNode().SetActive(false); }

 private:
  void OnLoaded() override;
  void Refresh();
  void ShowGifts();
  base::Task<> Collect();
  base::Task<> Delete();
  void FollowLink();

  Letter message;
  double lastChange = 0;
  engine::Child<engine::Text> DateText, HeadlineText, MessageText, DeepLinkButtonText;
  engine::Child<engine::ScrollView> MessageScroll;
  engine::Child<engine::Node> RewardsContainer;
  engine::Child<ItemListWidget> MessageItems;
  engine::Child<shell::GenericButton> DeleteButton, CollectButton, DeepLinkButton;
  base::Inject<backend::InboxFunctions> inboxFunctions;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<interfaces::IInboxDeepLinkService> inboxDeepLinkService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<backend::ITracker> tracker;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(InboxScreenMessageView, (foundation::UiChildPresenter), (), (),
                       (DateText, HeadlineText, MessageText, DeepLinkButtonText, MessageScroll, RewardsContainer,
                        MessageItems, DeleteButton, CollectButton, DeepLinkButton))
};

// The player's letters, the newest first, and the one that he is reading.
class InboxScreenPresenter final : public foundation::UiPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override;
  bool BackButtonPressed() override;

  void FillList(bool selectsFirst);
  void Select(const Letter& message);
  // The letter after the one that was just deleted.
  void SelectNext();
  base::Task<> MarkRead(Letter message);

  Letter selectedMessage;
  // The place of the selected letter in the list, also after it was deleted.
  std::size_t selectedPlace = 0;
  std::vector<InboxScreenListItemView*> items;

  engine::Child<shell::InfoHeaderBarPresenter> InfoHeaderBarPresenter;
  engine::Child<engine::Node> NoMessagesContainer, MessagesContainer;
  engine::Child<engine::Text> MessageAmountText;
  engine::Child<engine::ScrollView> ListContainer;
  engine::Child<meta_ui::InboxScreenMessageView> InboxScreenMessageView;
  base::Inject<interfaces::IInboxService> inboxService;
  base::Inject<backend::InboxFunctions> inboxFunctions;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<backend::ITracker> tracker;
  BOOST_DESCRIBE_CLASS(InboxScreenPresenter, (foundation::UiPresenter), (), (),
                       (InfoHeaderBarPresenter, NoMessagesContainer, MessagesContainer, MessageAmountText,
                        ListContainer, InboxScreenMessageView))
};

}  // namespace meta_ui
