#include "games/maumau/logic/action_messages.h"

#include <algorithm>

#include "base/log.h"
#include "games/maumau/model/maumau_popup_data.h"
#include "interfaces/ui_canvas_list.h"
#include "match/gameplay/match_messages.h"
#include "rules/maumau/helper.h"

namespace maumau {

using interfaces::UiCanvasList;
using Location = SimMauMauCardLocation;
using Phase = SimMauMauPhase;

namespace {

constexpr base::Duration TimeToReadBubbles = std::chrono::seconds{3};
constexpr double NoticeDelay = 0.3;
// The others first see who wishes or has to draw, then what.
constexpr double WishDelay = 1.5;
constexpr double PenaltySignDelay = 0.3;
constexpr double OwnPenaltySignDelay = 2;
// A player who forgot to call reads about it before it costs him a card.
constexpr double ForgottenCallDelay = 1;
constexpr double PauseBetweenDrawnCards = 0.1;

MauMauGameAction DrawActionFor(int cards) {
  return MauMauGameActionHelper::GetGameActionByCardsToDrawAmount(cards);
}

}  // namespace

void MauMauActionMessages::Show(int seat, int action, bool isOld) {
  moveInstant = isOld;
  const Phase lastPhase = Data().LastPhase;
  if (lastPhase != Data().Phase) chatModel->SetChatEnabled(true);
  // The cards of a deal come one by one. Before the first turn all of them are there, however late the deal came.
  if (lastPhase != Phase::Deal) cardMoves->CatchUp();
  if (SimMauMauHelper::IsAnnounceLastCardAction(action)) {
    messageBus->Publish(Messages::LastCardAnnounced{{}, seat, moveInstant});
  }
  // The old round ends before a new one starts.
  if (lastPhase == Phase::RoundOver) ShowRoundOver();
  ShowConsequence(seat, action);
  ShowAction(seat, action);
}

void MauMauActionMessages::ShowConsequence(int seat, int action) {
  switch (Data().Phase) {
    case Phase::GameReady:
      CloseSpeechBubbles();
      return messageBus->Publish(Messages::GameReady{{}, model->Data, matchModel->shared_from_this()});
    case Phase::RoundStart:
      return ShowRoundStart();
    case Phase::Play:
      tableSign->Check(Round());
      CloseSpeechBubbles(TimeToReadBubbles);
      return PublishAnnouncements();
    case Phase::NominateSuit:
      return messageBus->Publish(Messages::PlayerNominateSuit{{}, Data().CurrentPlayerIndices.at(0)});
    case Phase::SuitNominated:
      return ShowWish();
    case Phase::SkipNextPlayer:
      return ShowSkippedPlayer();
    case Phase::ReverseDirection:
      return ShowChangedDirection(seat);
    case Phase::Draw2Cards:
      return ShowPenalty();
    case Phase::DrawCards:
      return ShowDrawnCards();
    case Phase::ReshuffleVisualization:
      return ShowReshuffle(action);
    case Phase::RoundOver:
    case Phase::GameOver:
      // Drawing ends a round only when no card is left.
      if (Data().LastPhase == Phase::DrawCards) OpenPlayedOut();
      return ShowRoundOver();
    default:
      return;
  }
}

void MauMauActionMessages::ShowAction(int seat, int action) {
  switch (Data().LastPhase) {
    case Phase::GameStart:
      return matchModel->SendGamePlayerMessage({.MessageType = rules::CoreGamePlayerMessageType::IndicateActivity});
    case Phase::RoundStart:
      deal->Reset();
      return messageBus->Publish(Messages::DealStarted{{}, model->Data, moveInstant});
    case Phase::Deal:
      return deal->DealCard(action, moveInstant);
    case Phase::DealOver:
      return messageBus->Publish(Messages::DealOver{});
    case Phase::Play:
      return ShowPlay(seat, action);
    default:
      return;
  }
}

void MauMauActionMessages::ShowRoundStart() {
  if (++amountPlayerReadyForRoundStartMessages < Data().NumberOfPlayers) return;
  amountPlayerReadyForRoundStartMessages = 0;
  CloseSpeechBubbles();
  messageBus->Publish(Messages::RoundStarted{{}, model->Data, matchModel->shared_from_this(), moveInstant});
}

void MauMauActionMessages::ShowWish() {
  const auto& [seat, suit] = Round().NominatedSuitInfo;
  const MauMauGameAction action = MauMauGameActionHelper::GetGameActionBySuitValue(suit);
  PlaySound(mauMauAudioCatalog->SelectColor);
  tableSign->Show(action, moveInstant || IsLocal(seat) ? 0 : WishDelay);
  if (!IsLocal(seat)) OpenNotice(action);
}

void MauMauActionMessages::ShowSkippedPlayer() {
  const int seat = Round().SkipPlayerInfo.SkippedPlayerIndex;
  PlaySound(mauMauAudioCatalog->ActionSkipTurn);
  if (IsLocal(seat)) return OpenNotice(MauMauGameAction::SkipTurn);
  if (!moveInstant) messageBus->Publish(Messages::PlayerSkipped{{}, seat});
}

void MauMauActionMessages::ShowChangedDirection(int seat) {
  PlaySound(mauMauAudioCatalog->ActionReverseDirection);
  messageBus->Publish(Messages::TurnDirectionChanged{{}, seat, Round().ReverseDirectionInfo.IsReverseTurnDirection});
}

void MauMauActionMessages::ShowPenalty() {
  const auto& [seat, stackedCards] = Round().Draw2CardsInfo;
  const int cards = MauMauGameplayProperties::Draw2CardsFactor * stackedCards;
  const MauMauGameAction action = DrawActionFor(cards);
  PlaySound(mauMauAudioCatalog->ActionDrawTwo);
  if (IsLocal(seat)) {
    tableSign->Check(Round());
    OpenNotice(action, GetPenaltyTitle(cards));
  }
  tableSign->Show(action, moveInstant ? 0 : IsLocal(seat) ? OwnPenaltySignDelay : PenaltySignDelay);
}

// A player who can answer with another such card is told so. Its rank is a number in all rules.
std::string MauMauActionMessages::GetPenaltyTitle(int cards) const {
  const std::string& ruleSet = Round().GameVariant;
  const bool mayAnswer = std::ranges::any_of(
      Round().CardsOnHand, [&](int card) { return SimMauMauHelper::IsDraw2CardsCard(card, ruleSet); });
  if (!mayAnswer) return GetTitle(DrawActionFor(cards));
  const int rank = static_cast<int>(SimMauMauHelper::GetDraw2CardsRankValue(ruleSet)) + 2;
  return l10n->GetText("CoreGame.GameActionPopup.DrawOrAnswer", {std::to_string(cards), std::to_string(rank)});
}

void MauMauActionMessages::ShowDrawnCards() {
  PublishHands();
  const MauMauCoreDrawCardsInfo& draw = Round().DrawCardsInfo;
  const int seat = draw.CardsToDrawPlayerIndex;
  const std::vector<int> cards = draw.DrawnCards.value_or(std::vector<int>{});
  const MauMauGameAction action = DrawActionFor(static_cast<int>(cards.size()));
  if (draw.DrawCardReason != DrawCardReason::HasNoPlayableCard) PlaySound(mauMauAudioCatalog->DrawCardsNotification);
  if (action != MauMauGameAction::NoAction && !moveInstant) {
    messageBus->Publish(Messages::PlayerDraw2Cards{{}, seat, action});
  }
  const bool forgotToCall = draw.DrawCardReason == DrawCardReason::ForgotAnnounceLastCard;
  if (forgotToCall && IsLocal(seat)) OpenNotice(MauMauGameAction::ForgotAnnounceLastCard);
  double delay = forgotToCall ? ForgottenCallDelay : 0;
  for (const int card : cards) {
    DrawCard(seat, card, forgotToCall, delay);
    delay += PauseBetweenDrawnCards;
  }
  messageBus->Publish(Messages::NumberOfCardsOnDrawPileChanged{{}, Round().NumberOfCardsOnDrawPile});
  PublishAnnouncements();
}

void MauMauActionMessages::DrawCard(int seat, int card, bool forgotToCall, double delay) {
  const auto draw = [this, seat, card, forgotToCall](bool isLate) {
    if (forgotToCall && !isLate) messageBus->Publish(Messages::ForgotAnnounceLastCard{{}, seat});
    cardMoves->Move(Location::Draw, SimMauMauHelper::PlayerIndexToLocation(seat), card, isLate);
  };
  if (moveInstant || delay <= 0) return draw(moveInstant);
  cardMoves->Later(delay, draw);
}

void MauMauActionMessages::ShowReshuffle(int action) {
  base::LogInfo("SimMauMauPhase.Reshuffle arrived: {}, Top Center Card is: {}", action, Round().TopDiscardCard);
  messageBus->Publish(Messages::Reshuffle{{}, Round().TopDiscardCard, moveInstant});
  cardMoves->Move(Location::Discard, Location::Draw, action, true);
  messageBus->Publish(Messages::NumberOfCardsOnDrawPileChanged{{}, Round().NumberOfCardsOnDrawPile});
}

void MauMauActionMessages::ShowRoundOver() {
  deal->Reset();
  messageBus->Publish(match::CoreGameMessages::RoundEnded{});
  messageBus->Publish(Messages::RoundOver{{}, model->Data, matchModel->shared_from_this()});
}

// Without a delay, since the result comes soon.
void MauMauActionMessages::OpenPlayedOut() {
  if (!moveInstant) uiSystem->Open(mauMauUiCatalog->RoundPlayedOutPopup, UiCanvasList::GameplayPopups);
}

void MauMauActionMessages::ShowPlay(int seat, int action) {
  tableSign->Check(Round());
  if (SimMauMauHelper::IsCardAction(action)) cardMoves->Play(seat, action, moveInstant);
  PublishHands();
  PublishAnnouncements();
  // The service has played for this player.
  const rules::CoreGameStep& step = model->LastAppliedStep;
  if (IsLocal(step.PlayerIndex) && !step.WasRequestedByHuman) PlaySound(audioCatalog->TimeOut);
}

void MauMauActionMessages::PublishHands() {
  messageBus->Publish(Messages::NumberOfCardsOnPlayerHandChanged{
      {}, Round().NumCardsOnPlayerHands, SimMauMauHelper::GetCardValueSum(Round().CardsOnHand, Round().GameVariant)});
}

void MauMauActionMessages::PublishAnnouncements() {
  messageBus->Publish(Messages::LastCardAnnouncementsUpdate{{}, Round().LastCardAnnouncedList});
}

void MauMauActionMessages::CloseSpeechBubbles(base::Duration minOpenTime) {
  messageBus->Publish(Messages::RequestedSpeechBubbleClosing{.MinOpenTime = minOpenTime});
}

std::string MauMauActionMessages::GetTitle(MauMauGameAction action) const {
  return l10n->GetText(MauMauLocaKeyHelper::GetLocalizedGameActionTitleKey(action));
}

void MauMauActionMessages::OpenNotice(MauMauGameAction action, std::string title) {
  if (moveInstant) return;
  delayedPopup->Open(mauMauUiCatalog->CoreGameActionPopup, UiCanvasList::GameplayPopups,
                     MauMauCoreGameActionPopupUiData{.GameAction = action, .TitleText = std::move(title)}, NoticeDelay,
                     false);
}

void MauMauActionMessages::PlaySound(const interfaces::AudioClipDefinition& clip) {
  if (!moveInstant) audioService->PlaySfx(clip);
}

}  // namespace maumau
