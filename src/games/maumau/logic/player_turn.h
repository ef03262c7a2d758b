#pragma once

#include "games/maumau/logic/card_moves.h"
#include "games/maumau/logic/result_popups.h"
#include "match/gameplay/player_turn.h"
#include "match/gameplay/table_leaving.h"

namespace interfaces {
struct UiCatalog;
}

namespace maumau {

// Asks the player what he has to decide now.
class MauMauPlayerTurn final : public match::PlayerTurn<MauMauCoreGameMessages> {
 public:
  // Adds the inner states of the player's turn.
  void HandleUserActivity(statechart::IFsmEditor& editor, statechart::IFsmDomain& domain);
  // Forgets the call that belonged to the previous card, and closes the rules if he still reads them.
  void OnMatchWentOn();

 private:
  using Messages = MauMauCoreGameMessages;

  const MauMauClientDataModel& Data() const { return *model->Data; }
  Offer GetOffer() const override {
    return {Data().LegalActionsClientPrediction, model->LastAppliedStep.Index, model->NextTimeStamp};
  }

  void GetReady();
  void OpenRules();
  void CloseRules();
  void OpenRoundOver();
  // Only in this phase: a late answer would count as a wrong move.
  void ContinueFrom(SimMauMauPhase phase);

  void SubscribePlayActions();
  void UnsubscribePlayActions();
  void PlayCard(const Messages::PlayerMovedCardToLocation& message);
  void DrawCard(const Messages::PlayerDrawCard& message);
  void AnnounceLastCard(const Messages::AnnounceLastCard& message);
  void AskForSuit();
  void NominateSuit(const Messages::LocalPlayerNominatedSuitAction& message);

  enum class FirstRules { Unread, Open, Read };

  FirstRules firstRules = FirstRules::Unread;
  bool lastCardAnnounced = false;

  base::Inject<MauMauCoreGameModel> model;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<MauMauUiCatalog> mauMauUiCatalog;
  base::Inject<MauMauCardMoves> cardMoves;
  base::Inject<MauMauResultPopups> resultPopups;
  base::Inject<match::TableLeaving> tableLeaving;
};

}  // namespace maumau
