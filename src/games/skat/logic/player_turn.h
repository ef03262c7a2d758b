#pragma once

#include "foundation/ui_system.h"
#include "games/skat/logic/card_moves.h"
#include "games/skat/logic/result_popups.h"
#include "match/cards/turn_call.h"
#include "match/gameplay/delayed_popup.h"
#include "match/gameplay/player_turn.h"
#include "shell/texts/localization.h"

namespace skat {

// Asks the player what he has to decide now.
class SkatPlayerTurn final : public match::PlayerTurn<SkatCoreGameMessages> {
 public:
  // Adds the inner states of the player's turn.
  void HandleUserActivity(statechart::IFsmEditor& editor, statechart::IFsmDomain& domain);

 private:
  using Messages = SkatCoreGameMessages;
  struct Answer {
    const char* TextKey;
    int Action;
  };

  const SkatLocalModel& Local() const { return *model->Local; }
  SimSkatCardLocation LocalHand() const;
  bool HasTakenSkat() const;

  Offer GetOffer() const override {
    return {Local().LegalActionsClientPrediction, model->LastAppliedStep.Index, Local().NextTimeStamp};
  }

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
  void Ask(const SkatUiCatalog::View& view, const std::string& message, const Answer& confirm, const Answer& cancel);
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
  // Sends the two cards of the skat, followed by `further`.
  void DecideWithSkat(const Actions& further);

  // --- Cards
  void SubscribePlayActions();
  void UnsubscribePlayActions();
  void PlayCard(const Messages::PlayerMovedCardToLocation& message);
  void RequestGiftRest(const Messages::PlayerRequestedGiftRest& message);
  void RequestRestIsMine(const Messages::PlayerRequestedRestIsMine& message);
  // Sends the first of the two that is legal.
  void Request(SimSkatPlayAction atBest, SimSkatPlayAction otherwise);

  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<SkatUiCatalog> skatUiCatalog;
  base::Inject<shell::L10N> l10n;
  match::TurnCall callPlayer;
  base::Inject<SkatCoreGameModel> model;
  base::Inject<match::DelayedPopup> delayedPopup;
  base::Inject<SkatCardMoves> cardMoves;
  base::Inject<SkatResultPopups> resultPopups;
};

}  // namespace skat
