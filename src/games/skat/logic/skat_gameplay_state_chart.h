#pragma once

#include "base/clock.h"
#include "foundation/message_bus.h"
#include "games/skat/logic/player_turn.h"
#include "games/skat/logic/result_popups.h"
#include "games/skat/logic/server_message_config.h"
#include "interfaces/audio.h"
#include "match/gameplay/gameplay.h"
#include "match/gameplay/table_leaving.h"

namespace skat {

// Leads the player through a match: applies the steps of the service, hands him his turns, and shows how it ended.
class SkatGameplayStateChart final : public match::IGameplayStateChart, public base::Owner {
 public:
  void SetupStateChart(const statechart::FsmCreateArgs& args) override;

 private:
  void HandleGamePlay(statechart::IFsmEditor& editor, statechart::IFsmDomain& domain);

  void LoadViews();
  void EnterGameplay();
  void ExitGameplay();
  void ApplyNewStep(const rules::CoreGameStep& step);
  // Until the player continues, or for a while.
  void ShowLastRound(const std::shared_ptr<statechart::IFsmDoActivity>& activity);
  void CloseAllGameplayPopups();
  void CloseAllSpeechBubbles();

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<SkatUiCatalog> skatUiCatalog;
  base::Inject<engine::ViewLoader> viewFiles;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<base::ServerClock> serverClock;
  base::Inject<SkatCoreGameModel> model;
  base::Inject<match::MatchModel> matchModel;
  base::Inject<SkatMessageHandler> messageHandler;
  base::Inject<SkatCardMoves> cardMoves;
  base::Inject<SkatPlayerTurn> playerTurn;
  base::Inject<SkatResultPopups> resultPopups;
  base::Inject<match::DelayedPopup> delayedPopup;
  base::Inject<match::StickerPackReveal> stickerPackReveal;
  base::Inject<match::TableLeaving> tableLeaving;
  statechart::IFsmEvent* gameStateChangedEvent = nullptr;
};

}  // namespace skat
