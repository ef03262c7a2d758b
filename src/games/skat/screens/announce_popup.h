#pragma once

#include "engine/motion/tween.h"
#include "foundation/ui_system.h"
#include "games/skat/model/skat_core_game_messages.h"
#include "games/skat/screens/announce_choice.h"
#include "interfaces/card_sprites.h"
#include "meta_ui/widgets/suit_icon_widget.h"
#include "shell/texts/localization.h"
#include "shell/widgets/buttons.h"

namespace skat {

// Asks the winner of the bidding what he plays. It is part of the table: he can still move his cards.
class AnnouncePopupPresenter final : public foundation::UiChildPresenter {
  using GameType = SimSkatAnnounceGameTypeAction;
  using Multiplier = SimSkatAnnounceMultiplierAction;

  void OnLoaded() override;
  void OnClosed() override { Hide(); }

  void Show(const AnnouncePopupUiData& data);
  void Hide();
  void OnGameTypeChanged(int tabId);
  void Refresh();
  void SetHeight(float height);
  void RefreshTitle();
  void RefreshTimeToClose();
  void AnnounceAtTimeout();
  void OnAnnounceButton();
  void ShowBlimp(const std::string& text) const;
  std::string GetOverbidText() const;

  engine::Child<engine::Text> HeaderText, OverbidContainerText;
  engine::Child<shell::TabBar> GameTypeTabBar, MultiplierTabBar;
  engine::Child<shell::ActivatableButton> GameTypeClubsTabButton, GameTypeSpadesTabButton, GameTypeHeartsTabButton,
      GameTypeDiamondsTabButton, GameTypeGrandTabButton, GameTypeNullTabButton, SchneiderButton, SchwarzButton,
      OpenButton;
  engine::Child<shell::GenericButton> AnnounceButton;
  engine::Child<engine::Node> OverbidContainer;
  BOOST_DESCRIBE_CLASS(AnnouncePopupPresenter, (foundation::UiChildPresenter), (), (),
                       (HeaderText, OverbidContainerText, GameTypeTabBar, MultiplierTabBar, GameTypeClubsTabButton,
                        GameTypeSpadesTabButton, GameTypeHeartsTabButton, GameTypeDiamondsTabButton,
                        GameTypeGrandTabButton, GameTypeNullTabButton, SchneiderButton, SchwarzButton, OpenButton,
                        AnnounceButton, OverbidContainer))

  foundation::OpenViewWork whileShown{*this};
  // The popup's position when no skat lies beside it.
  engine::Vec2 middle;
  engine::Tween resizing;
  AnnouncePopupUiData uiData;
  AnnounceChoice choice;
  base::TimePoint closingTime = base::NoTime;
  base::Inject<shell::L10N> l10n;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::ICardSpritesService> cardSpritesService;
  base::Inject<base::ServerClock> serverClock;
};

}  // namespace skat
