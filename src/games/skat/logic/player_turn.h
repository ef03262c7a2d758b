#pragma once

#include <vector>

#include "base/clock.h"
#include "foundation/message_bus.h"
#include "foundation/ui_system.h"
#include "games/skat/logic/card_moves.h"
#include "games/skat/logic/result_popups.h"
#include "match/cards/turn_call.h"
#include "match/connection/match_model.h"
#include "match/gameplay/delayed_popup.h"
#include "shell/texts/localization.h"
#include "statechart/fsm.h"

namespace skat {

// What the player has to decide now: asks him, and sends his answer while there is time. The next step of the match
// ends it, whatever he has answered. An answer is a list of actions by their numbers.
class SkatPlayerTurn final : public base::Owner {
 public:
  // Draws the inside of the state in which it is his turn.
  void HandleUserActivity(statechart::IFsmEditor& editor, statechart::IFsmDomain& domain);

 private:
  using Messages = SkatCoreGameMessages;
  using Actions = std::vector<int>;
  struct Answer {
    const char* TextKey;
    int Action;
  };

  const SkatLocalModel& Local() const { return *model->Local; }
  SimSkatCardLocation LocalHand() const;
  bool HasTakenSkat() const;

  bool IsBeforeTimeout() const;
  void Decide(Actions actions);
  void ApplyActionsOnServer(const Actions& actions);
  bool IsPredicted(int action) const;

  // --- Questions
  void Continue();
  void AskForBid();
  void AskForGrandHand();
  void AskForHandGame();
  void AskForContra();
  void AskForRe();
  void AskForSoloGiftRest();
  void AskForTeamGiftRest();
  void AskForSoloRestIsMine();
  void AskForTeamPlayOpen();
  void OpenRamschStart();
  void OpenRoundOver();
  void Ask(const std::string& message, const Answer& confirm, const Answer& cancel);
  void AskAboutEnd(SimSkatPlayAction request, Listener listener, SimSkatPlayAction yes, SimSkatPlayAction no);

  // --- The game and the skat
  void OpenAnnounceHandGamePopup();
  void OpenAnnounceSkatGamePopup();
  void OpenAnnouncePopup(
      std::function<void(SimSkatAnnounceGameTypeAction, SimSkatAnnounceMultiplierAction)> announceAction);
  void CloseAnnounceSkatGamePopup();
  void OpenDiscardSkatPopup();
  void CloseDiscardSkatPopup();
  void ClearTableForChoice();
  void ShowWholeTable();
  void MoveSkatCard(const Messages::PlayerMovedCardToLocation& message);
  // Lays the two cards down and goes on with what follows.
  void DecideWithSkat(const Actions& further);

  // --- Cards
  void SubscribePlayActions();
  void UnsubscribePlayActions();
  void PlayCard(const Messages::PlayerMovedCardToLocation& message);
  void RequestGiftRest(const Messages::PlayerRequestedGiftRest& message);
  void RequestRestIsMine(const Messages::PlayerRequestedRestIsMine& message);

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<SkatUiCatalog> skatUiCatalog;
  base::Inject<shell::L10N> l10N;
  base::Inject<base::ServerClock> serverClock;
  match::TurnCall callPlayer;
  base::Inject<SkatCoreGameModel> model;
  base::Inject<match::MatchModel> matchModel;
  base::Inject<match::DelayedPopup> delayedPopup;
  base::Inject<SkatCardMoves> cardMoves;
  base::Inject<SkatResultPopups> resultPopups;
  statechart::IFsmEvent* userInputEvent = nullptr;
  bool wasSent = false;
};

}  // namespace skat
