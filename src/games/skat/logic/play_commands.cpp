#include "games/skat/logic/play_commands.h"

namespace skat {

using rules::SimPlayer;
using Action = SimSkatPlayAction;

void SkatPlayCommands::Execute(const PlayStartedMessageValue& start, bool) {
  const std::size_t before = std::exchange(Local().CardsOnHand, start.CardsOnHand).size();
  const std::size_t now = start.CardsOnHand.size();
  // The player has just played his first card: nobody needs to read the announcements any more. Bubbles that open
  // before his second card stay.
  if (now == NumTricks - 1 && now != before) CloseAllSpeechBubbles();
}

void SkatPlayCommands::Execute(const PlayCardActionMessageValue& play, bool isInstant) {
  SkatLocalModel& local = Local();
  local.TrickInfo = play.TrickInfo;
  local.LastTrickInfo = play.LastTrickInfo;
  SkatCoreGameScoreInfo& scores = local.CurrentRound().ScoreInfo;
  scores.Points = play.Points;
  scores.PointsIncludesSkat = play.PointsIncludesSkat;
  scores.PointsInSkat = play.PointsInSkat;

  cardMoves->Play(HandOf(play.PlayerIndex), static_cast<int>(play.PlayAction), isInstant);
  if (play.TrickInfo.AllCardsPlayed()) {
    const int winner = play.TrickInfo.WinnerIndex;
    const int solo = local.CurrentRound().SoloPlayerIndex;
    messageBus->Publish(Messages::SetClearTrickLocation{
        .Target = TricksOf(winner),
        .LocalPlayerWonTrick = IsLocalPlayer(winner) || (!IsLocalPlayerSolo() && winner != solo),
        .MoveInstant = isInstant});
  }
  // The service plays everybody's last card.
  if (!play.TrickInfo.IsFinal) TryPlayAutoMoveSound(isInstant);
}

// --- Early ends

void SkatPlayCommands::TellGiftRest(int playerIndex, Action action, Listener to, bool isInstant) {
  messageBus->Publish(Messages::PlayerGiftRestAction{.Player = SimPlayer::FromInt(playerIndex),
                                                     .Action = action,
                                                     .To = to,
                                                     .MoveInstant = isInstant,
                                                     .IsNullGame = IsNullGame()});
}

void SkatPlayCommands::TellRestIsMine(int playerIndex, Action action, Listener to, bool isInstant) {
  messageBus->Publish(Messages::PlayerRestIsMineAction{.Player = SimPlayer::FromInt(playerIndex),
                                                       .SoloPlayerIndex = Local().CurrentRound().SoloPlayerIndex,
                                                       .Action = action,
                                                       .To = to,
                                                       .MoveInstant = isInstant,
                                                       .IsNullGame = IsNullGame()});
}

void SkatPlayCommands::TellPlayOpen(int playerIndex, Action action, Listener to, bool isInstant) {
  messageBus->Publish(Messages::PlayerPlayOpenAction{.Player = SimPlayer::FromInt(playerIndex),
                                                     .Action = action,
                                                     .To = to,
                                                     .MoveInstant = isInstant,
                                                     .IsNullGame = IsNullGame()});
}

Listener SkatPlayCommands::ListenerOf(int playerIndex) const {
  return playerIndex == Local().CurrentRound().SoloPlayerIndex ? Listener::Defenders : Listener::Partner;
}

void SkatPlayCommands::CloseBubblesAfterRefusal() {
  CloseAllSpeechBubbles(std::chrono::seconds{3});
}

void SkatPlayCommands::Execute(const PlayGiftRestActionMessageValue& gift, bool isInstant) {
  // The gift ends the round now, whatever was claimed before.
  Local().RefusedClaimerIndex = SimPlayer::Invalid.Value;
  TellGiftRest(gift.PlayerIndex, Action::GiftRest, Listener::Defenders, isInstant);
}

void SkatPlayCommands::Execute(const PlayRequestGiftRestActionMessageValue& request, bool isInstant) {
  const Listener to = ListenerOf(request.PlayerIndex);
  if (to == Listener::Defenders || !IsLocalPlayerSolo())
    TellGiftRest(request.PlayerIndex, Action::RequestGiftRest, to, isInstant);
  model->AMessageWasHidden |= request.IsHidden;
}

void SkatPlayCommands::Execute(const PlayTeamGiftRestActionMessageValue& answer, bool isInstant) {
  if (answer.PlayAction == Action::AcceptGiftRest) {
    if (!IsLocalPlayerSolo()) TellGiftRest(answer.PlayerIndex, Action::AcceptGiftRest, Listener::Partner, isInstant);
    // Now that the defenders agree, the one who asked his partner asks the solo player.
    const int asking = SimSkatHelper::OtherTeamPlayerIndex(answer.PlayerIndex, Local().CurrentRound().SoloPlayerIndex);
    TellGiftRest(asking, Action::GiftRest, Listener::Soloist, isInstant);
  } else if (answer.PlayAction == Action::DenyGiftRest && !IsLocalPlayerSolo()) {
    TellGiftRest(answer.PlayerIndex, Action::DenyGiftRest, Listener::Partner, isInstant);
    CloseBubblesAfterRefusal();
  }
}

void SkatPlayCommands::Execute(const PlaySoloGiftRestActionMessageValue& answer, bool isInstant) {
  const bool isRefused = answer.PlayAction == Action::DenyGiftRest;
  if (!isRefused && answer.PlayAction != Action::AcceptGiftRest) return;
  TellGiftRest(answer.PlayerIndex, answer.PlayAction, Listener::Soloist, isInstant);
  if (isRefused) CloseBubblesAfterRefusal();
}

void SkatPlayCommands::Execute(const PlayRequestRestIsMineActionMessageValue& request, bool isInstant) {
  OpenCards(request.OpenedPlayerIndex, request.OpenedPlayerCards, isInstant);
  TellRestIsMine(request.PlayerIndex, Action::RequestRestIsMine, Listener::Defenders, isInstant);
}

void SkatPlayCommands::Execute(const PlaySoloRestIsMineActionMessageValue& answer, bool isInstant) {
  const bool isRefused = answer.PlayAction == Action::DenyRestIsMine;
  if (!isRefused && answer.PlayAction != Action::AcceptRestIsMine) return;
  TellRestIsMine(answer.PlayerIndex, answer.PlayAction, Listener::Soloist, isInstant);
  if (isRefused) Local().RefusedClaimerIndex = answer.SoloPlayerIndex;
  // The other defender may agree after the refusal, and his bubble has to close, too.
  if (Local().RefusedClaimerIndex == answer.SoloPlayerIndex) CloseBubblesAfterRefusal();
}

void SkatPlayCommands::Execute(const PlayRequestPlayOpenActionMessageValue& request, bool isInstant) {
  if (!IsLocalPlayerSolo()) TellPlayOpen(request.PlayerIndex, Action::RequestPlayOpen, Listener::Partner, isInstant);
  model->AMessageWasHidden |= request.IsHidden;
}

void SkatPlayCommands::Execute(const PlayTeamPlayOpenActionMessageValue& answer, bool isInstant) {
  if (answer.PlayAction == Action::DenyPlayOpen && answer.PlayerIndex == Local().CurrentRound().SoloPlayerIndex)
    Local().RefusedClaimerIndex = answer.OpenedPlayerIndex;
  if (answer.PlayAction == Action::AcceptPlayOpen) {
    // The solo player hears of the request only now.
    if (IsLocalPlayerSolo()) {
      TellPlayOpen(answer.OpenedPlayerIndex, Action::RequestPlayOpen, Listener::Soloist, isInstant);
    } else {
      TellPlayOpen(answer.PlayerIndex, Action::AcceptPlayOpen, ListenerOf(answer.PlayerIndex), isInstant);
    }
    OpenCards(answer.OpenedPlayerIndex, answer.OpenedPlayerCards, isInstant);
  } else if (answer.PlayAction == Action::DenyPlayOpen && !IsLocalPlayerSolo()) {
    TellPlayOpen(answer.PlayerIndex, Action::DenyPlayOpen, ListenerOf(answer.PlayerIndex), isInstant);
    CloseBubblesAfterRefusal();
  }
}

void SkatPlayCommands::Execute(const PlayEarlyExitActionMessageValue&, bool isInstant) {
  messageBus->Publish(Messages::RoundEarlyExit{
      .SkatLocalModel = model->Local, .MatchModel = matchModel->shared_from_this(), .MoveInstant = isInstant});
  CloseAllSpeechBubbles();
}

}  // namespace skat
