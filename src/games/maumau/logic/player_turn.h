#pragma once

#include <vector>

#include "games/maumau/logic/card_moves.h"
#include "games/maumau/logic/result_popups.h"
#include "match/gameplay/table_leaving.h"
#include "statechart/fsm.h"

namespace interfaces {
struct UiCatalog;
}

namespace maumau {

// What the player has to decide now: asks him, and sends his answer while there is time. The next step of the match
// ends it, whatever he has answered. An answer is a list of actions by their numbers.
class MauMauPlayerTurn final : public base::Owner {
 public:
  // Draws the inside of the state in which it is his turn.
  void HandleUserActivity(statechart::IFsmEditor& editor, statechart::IFsmDomain& domain);
  // The match has gone on: what he called belonged to his last card.
  void ForgetAnnouncement() { lastCardAnnounced = false; }

 private:
  using Messages = MauMauCoreGameMessages;
  using Actions = std::vector<int>;

  const MauMauClientDataModel& Data() const { return *model->Data; }
  bool IsBeforeTimeout() const;
  void Decide(Actions actions);
  void ApplyActionsOnServer(const Actions& actions);

  void GetReady();
  void OpenRules();
  void OpenRoundOver();
  // Late answers would count as wrong moves.
  void ContinueFrom(SimMauMauPhase phase);

  void SubscribePlayActions();
  void UnsubscribePlayActions();
  void PlayCard(const Messages::PlayerMovedCardToLocation& message);
  void DrawCard(const Messages::PlayerDrawCard& message);
  void AnnounceLastCard(const Messages::AnnounceLastCard& message);
  void AskForSuit();
  void NominateSuit(const Messages::LocalPlayerNominatedSuitAction& message);

  statechart::IFsmEvent* userInputEvent = nullptr;
  bool lastCardAnnounced = false;
  bool wasSent = false;

  base::Inject<MauMauCoreGameModel> model;
  base::Inject<match::MatchModel> matchModel;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<MauMauUiCatalog> mauMauUiCatalog;
  base::Inject<MauMauCardMoves> cardMoves;
  base::Inject<MauMauResultPopups> resultPopups;
  base::Inject<match::TableLeaving> tableLeaving;
  base::Inject<base::ServerClock> serverClock;
};

}  // namespace maumau
