#pragma once

#include "base/container.h"
#include "foundation/message_bus.h"
#include "foundation/ui_system.h"
#include "interfaces/audio.h"
#include "match/gameplay/client_model.h"
#include "match/gameplay/gameplay.h"
#include "match/gameplay/match_chat_model.h"
#include "match/gameplay/message_handler.h"
#include "match/gameplay/sticker_pack_reveal.h"
#include "match/gameplay/table_leaving.h"
#include "match/matchmaking/table_exit.h"
#include "match/piles/pile_layouter_settings.h"

namespace interfaces {
struct UiCatalog;
}

namespace match {

// How games that are bound by match/keyed_game.h play a match: wait for a step, apply it, until the model says that the
// game is over.
class GameplayStateChart : public IGameplayStateChart, public base::Owner {
 public:
  void SetupStateChart(const statechart::FsmCreateArgs& args) override;
  void Dispose() { messageBus->UnsubscribeAll(*this); }

  // Triggered when the player has read the last result, so that the match can end.
  statechart::IFsmEvent& GameOverEvent() const { return *gameOverEvent; }

 protected:
  // Draws the states inside "gameplay".
  virtual void HandleGamePlay(statechart::IFsmEditor& editor);
  // At the beginning and the end of "gameplay".
  virtual void SubscribeToGameplayMessages() {}
  virtual void UnsubscribeFromGameplayMessages() {}

  void SendMessageIndicateActivityToServer();
  void SendMessageIndicateLeftToServer();

  base::Inject<IClientModel> clientModel;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<match::MessageHandler> messageHandler;
  base::Inject<match::MatchModel> matchModel;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
  base::Inject<match::PileLayouterSettings> pileLayouterSettings;
  base::Inject<match::TableExit> tableExit;
  base::Inject<match::TableLeaving> tableLeaving;

  // For nested states of games, none of which uses them yet. Other charts have their own events of the same names.
  statechart::IFsmEvent* userInputEvent = nullptr;
  statechart::IFsmEvent* userMessageEvent = nullptr;
  statechart::IFsmEvent* abortGameplayTimeoutEvent = nullptr;

 private:
  void GameplayEntry();
  void GameplayExit();
  void CloseAllSpeechBubbles();
  void ApplyNewStep(const rules::CoreGameStep& step);

  base::Inject<MatchChatModel> chatModel;
  base::Inject<StickerPackReveal> stickerPackReveal;
  statechart::IFsmEvent* gameOverEvent = nullptr;
  statechart::IFsmEvent* gameStateChangedEvent = nullptr;
};

}  // namespace match
