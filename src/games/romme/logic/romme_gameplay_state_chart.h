#pragma once

#include "games/romme/logic/card_hints.h"
#include "games/romme/logic/client_messages.h"
#include "games/romme/romme_ids.h"
#include "games/romme/table/romme_card_view_factory.h"
#include "match/gameplay/gameplay_state_chart.h"
#include "match/screen/round_result_popup.h"
#include "shell/texts/localization.h"

namespace romme {

// Leads the player through a match of Romme. His moves show on the table at once; the answer of the service confirms
// them, or brings the table back to what it was.
class RommeGameplayStateChart final : public match::GameplayStateChart {
 private:
  using Messages = RommeCoreGameBusMessages;

  void SubscribeToGameplayMessages() override;
  void UnsubscribeFromGameplayMessages() override;

  // The player's moves.
  void OnDrawCard(const Messages::UserInteractionDrawCardTriggered& message);
  void OnDiscardCard(const Messages::UserInteractionDiscardTriggered& message);
  void OnCreateMeld(const Messages::CreateMeld& message);
  void OnExtendMeld(const Messages::ExtendMeld& message);
  void OnRevokeBoard(const Messages::RevokeBoard& message);

  bool IsAllowedToDiscard(const RommeCardView& cardView);
  bool IsAllowedToExtend();
  // Shows the reason, and returns the card to where it was.
  void Refuse(const char* reasonKey);
  void ShowReplacedJokers();

  // The end of a turn, a round and the match.
  void OnLocalPlayerTimedOut(const match::CoreGameMessages::LocalPlayerTimedOut& message);
  void OnResetRound(const Messages::ResetRound& message);
  void OnGoingOutBannerAnimationFinished(const Messages::GoingOutBannerAnimationFinished& message);
  void OnShowRoundResult(const Messages::ShowRoundResult& message);
  void OnConfirmRoundResult(const Messages::ConfirmRoundResultMessage& message);
  match::RoundResultPopupUiData GetScores() const;

  // Animates the player's own moves, even if he has just come back.
  void SanityCheckUserInteraction() { pileLayouterSettings->MoveInstant = false; }
  // The hash of the table as it was when he decided.
  std::string GetPilesHashCode() const;
  // Afterwards nothing can be touched until the answer comes.
  void SendClientMessageAndResetAllowedCardActions(const char* key, RommeClientMessageHelper::Value value);

  // The round is over, and the others wait until he has read the result.
  bool awaitsConfirmation = false;
  base::Inject<RommeClientModel> rommeClientModel;
  base::Inject<RommePilesManager> pilesManager;
  base::Inject<RommeCardViewFactory> cardViewFactory;
  base::Inject<CardHints> cardHints;
  base::Inject<RommeUiCatalog> rommeUiCatalog;
  base::Inject<RommeAudioCatalog> rommeAudioCatalog;
  base::Inject<shell::L10N> l10n;
};

}  // namespace romme
