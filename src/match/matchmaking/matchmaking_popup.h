#pragma once

#include "base/container.h"
#include "engine/motion/animator.h"
#include "engine/views/parts.h"
#include "engine/widgets/text.h"
#include "foundation/message_bus.h"
#include "foundation/ui_presenter.h"
#include "interfaces/audio.h"
#include "interfaces/player_profile.h"
#include "match/matchmaking/matchmaking_tips_service.h"
#include "match/table_names.h"
#include "meta_ui/widgets/items.h"
#include "meta_ui/widgets/player_widgets.h"
#include "shared/domains/matchmaking.h"
#include "shell/texts/localization.h"
#include "shell/widgets/buttons.h"

namespace match {

struct MatchmakingPopupUiData : foundation::IUiData {
  shared::TicketData TicketData;
  bool CancelPossible = false;
};

// One of the seats at the table, taken or still free.
class MatchmakingPopupPlayerSlotView final : public engine::Component {
 public:
  void ShowPlayer(const shared::PublicProfile& profile, bool instant);
  void ShowPlayerNotFound() { ShowFound(false); }

 private:
  void ShowFound(bool isFound);

  engine::Child<engine::Node> PlayerNotFoundContainer;
  engine::OptionalChild<engine::Node> PlayerFoundContainer;
  engine::OptionalChild<meta_ui::AvatarWidget> AvatarWidget;
  engine::OptionalChild<engine::Text> PlayerNameText;
  engine::OptionalChild<meta_ui::ItemIconImage> DivisionIconImage;
  engine::OptionalChild<engine::ClipPlayer> FoundClips;
  BOOST_DESCRIBE_CLASS(MatchmakingPopupPlayerSlotView, (), (), (),
                       (PlayerNotFoundContainer, PlayerFoundContainer, AvatarWidget, PlayerNameText, DivisionIconImage,
                        FoundClips))
};

// Shows another tip each time its view opens.
class MatchmakingTipsWidget final : public foundation::UiChildPresenter {
  void OnLoaded() override { GetNode().SetActive(false); }
  void OnOpened() override;
  void OnClosed() override { GetNode().SetActive(false); }

  engine::Child<engine::Text> TipsText;
  base::Inject<shell::L10N> l10n;
  base::OptionalInject<MatchmakingTipsService> matchmakingTipsService;
  BOOST_DESCRIBE_CLASS(MatchmakingTipsWidget, (), (), (), (TipsText))
};

// Shown from the tap on a table until the cards are dealt.
class MatchmakingPopupPresenter final : public foundation::UiPresenterWith<MatchmakingPopupUiData> {
  bool BackButtonPressed() override;
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void OnSetUiData() override;

  // One for each of the other players.
  void ShowFreeSlots(int players);
  void OnCancelButton();
  void ShowMatchFound();

  engine::Child<shell::GenericButton> CancelButton;
  engine::OptionalChild<MatchmakingPopupPlayerSlotView> OwnPlayerSlot, LeftPlayerSlot, RightPlayerSlot;
  // At tables for more than three.
  engine::Children<MatchmakingPopupPlayerSlotView> FurtherPlayerSlot;
  engine::Child<engine::Text> SearchStatusText, TableNameText, RulesetText;
  engine::Child<engine::Node> SearchIndicator;
  TableNames tableNames;
  base::Inject<interfaces::IPlayerProfileService> playerProfileService;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
  BOOST_DESCRIBE_CLASS(MatchmakingPopupPresenter, (), (), (),
                       (CancelButton, OwnPlayerSlot, LeftPlayerSlot, RightPlayerSlot, FurtherPlayerSlot,
                        SearchStatusText, TableNameText, RulesetText, SearchIndicator))
};

}  // namespace match
