#pragma once

#include "games/maumau/logic/deal.h"
#include "games/maumau/logic/table_sign.h"
#include "match/gameplay/delayed_popup.h"
#include "match/gameplay/match_chat_model.h"
#include "shell/texts/localization.h"

namespace maumau {

// Shows on the table what an action has changed: first what follows from it, then the action itself. Old actions only
// bring the table up to date, without notices and sounds.
class MauMauActionMessages final : public base::Owner {
 public:
  // Call it after the action has been applied to the model.
  void Show(int seat, int action, bool isOld);

 private:
  using Messages = MauMauCoreGameMessages;

  const MauMauClientDataModel& Data() const { return *model->Data; }
  const MauMauCoreGameRoundInfo& Round() const { return Data().CurrentRound(); }
  bool IsLocal(int seat) const { return seat == Data().LocalPlayerIndex; }

  void ShowConsequence(int seat, int action);
  void ShowAction(int seat, int action);

  void ShowRoundStart();
  void ShowWish();
  void ShowSkippedPlayer();
  void ShowChangedDirection(int seat);
  void ShowPenalty();
  std::string GetPenaltyTitle(int cards) const;
  void ShowDrawnCards();
  void DrawCard(int seat, int card, bool forgotToCall, double delay);
  void ShowReshuffle(int action);
  void ShowRoundOver();
  void OpenPlayedOut();
  void ShowPlay(int seat, int action);

  void PublishHands();
  void PublishAnnouncements();
  void CloseSpeechBubbles(base::Duration minOpenTime = {});
  std::string GetTitle(MauMauGameAction action) const;
  // In the middle of the table, for this player.
  void OpenNotice(MauMauGameAction action) { OpenNotice(action, GetTitle(action)); }
  void OpenNotice(MauMauGameAction action, std::string title);
  void PlaySound(const interfaces::AudioClipDefinition& clip);

  bool moveInstant = false;
  int amountPlayerReadyForRoundStartMessages = 0;

  base::Inject<MauMauCoreGameModel> model;
  base::Inject<match::MatchModel> matchModel;
  base::Inject<match::MatchChatModel> chatModel;
  base::Inject<MauMauCardMoves> cardMoves;
  base::Inject<MauMauDeal> deal;
  base::Inject<MauMauTableSign> tableSign;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<match::DelayedPopup> delayedPopup;
  base::Inject<MauMauUiCatalog> mauMauUiCatalog;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
  base::Inject<MauMauAudioCatalog> mauMauAudioCatalog;
};

}  // namespace maumau
