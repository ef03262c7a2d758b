#pragma once

#include "foundation/ui_system.h"
#include "foundation/view_loader.h"
#include "match/gameplay/match_chat_cool_down.h"
#include "match/gameplay/match_chat_model.h"
#include "match/gameplay/match_messages.h"
#include "meta_ui/widgets/items.h"
#include "shell/widgets/buttons.h"

namespace interfaces {
struct UiCatalog;
}

namespace match {

// Opens the menu of chat lines.
class ChatButtonWidget final : public foundation::UiChildPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void Refresh();
  void OnButton();

  engine::Child<shell::ActivatableButton> ChatButton;
  BOOST_DESCRIBE_CLASS(ChatButtonWidget, (foundation::UiChildPresenter), (), (), (ChatButton))

  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<MatchChatModel> chatModel;
  base::Inject<shell::L10N> l10n;
};

// One line of the menu: a phrase or an emoji.
class ChatLineView final : public engine::Component {
 public:
  void InitPhrase(const std::string& key, std::function<void()> whenTapped);
  void InitEmoji(const std::string& key, std::function<void()> whenTapped);
  void SetActive(bool isActive) { Button->SetButtonActive(isActive); }

 private:
  void Init(std::function<void()> whenTapped);

  engine::Child<shell::ActivatableButton> Button;
  engine::OptionalChild<engine::Text> ActiveText, InActiveText;
  engine::OptionalChild<meta_ui::ItemIconImage> IconImageActive, IconImageInActive;
  BOOST_DESCRIBE_CLASS(ChatLineView, (), (), (), (Button, ActiveText, InActiveText, IconImageActive, IconImageInActive))
  base::Inject<shell::L10N> l10n;
};

// All lines that players can say to each other.
class ChatMenuPresenter final : public foundation::UiPresenter {
 public:
  bool BackButtonPressed() override;

 private:
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void RefreshCoolDownState();
  void OnEmoji(const std::string& key);
  void OnPhrase(const std::string& key);
  void TryPublish(const char* context, const std::string& key);
  void TellNotAllowed();

  engine::Child<engine::Button> CloseButton;
  engine::Child<engine::Node> EmojiContainer, TextContainer;
  BOOST_DESCRIBE_CLASS(ChatMenuPresenter, (foundation::UiPresenter), (), (),
                       (CloseButton, EmojiContainer, TextContainer))

  std::vector<ChatLineView*> lines;
  base::Inject<MatchChatModel> chatModel;
  MatchChatCoolDown coolDown{CoolDownType::Growing, 3};
  base::Inject<base::ServerClock> serverClock;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IViewLoader> viewLoader;
  base::Inject<shell::L10N> l10n;
};

}  // namespace match
