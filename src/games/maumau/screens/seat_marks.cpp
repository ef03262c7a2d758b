#include "games/maumau/screens/seat_marks.h"

#include <cmath>

#include "match/gameplay/match_messages.h"

namespace maumau {

using Helper = MauMauGameActionHelper;
using Messages = MauMauCoreGameMessages;

void GameActionSign::SetAction(MauMauGameAction action) {
  const bool isSuit = Helper::IsNominatedSuitAction(action);
  SuitIconWidget->GetNode().SetActive(isSuit);
  GameActionImage->GetNode().SetActive(!isSuit);
  if (isSuit) {
    SuitIconWidget->SetSuit(static_cast<int>(Helper::GetSuitValueByGameAction(action)));
  } else {
    GameActionImage->SetSprite(Helper::GetIconByGameAction(action));
  }
}

template <class Message>
void GamePhaseIndicatorWidget::ListenTo(base::Owner& whileSeated, int playerIndex) {
  messageBus->Subscribe<Message>(whileSeated, [this, playerIndex](const Message& message) {
    if (message.PlayerIndex != playerIndex) return;
    Sign->SetAction(message.GameAction);
    ShowFor(MinOpenTime);
  });
}

void GamePhaseIndicatorWidget::Init(base::Owner& whileSeated, int playerIndex) {
  Hide();
  ListenTo<Messages::PlayerSkipped>(whileSeated, playerIndex);
  ListenTo<Messages::PlayerDraw2Cards>(whileSeated, playerIndex);
  ListenTo<Messages::ForgotAnnounceLastCard>(whileSeated, playerIndex);
}

void NominateSuitIndicatorWidget::Init(base::Owner& whileSeated, int playerIndex) {
  Hide();
  messageBus->Subscribe<Messages::PlayerNominateSuit>(whileSeated, [this, playerIndex](const auto& message) {
    if (message.PlayerIndex == playerIndex) Show();
  });
  messageBus->Subscribe<Messages::RequestedSpeechBubbleClosing>(whileSeated, [this](const auto&) { Hide(); });
}

void LastCardIndicatorWidget::Init(base::Owner& whileSeated, int playerIndex) {
  Hide();
  const auto seat = static_cast<std::size_t>(playerIndex);
  messageBus->Subscribe<Messages::LastCardAnnouncementsUpdate>(whileSeated, [this, seat](const auto& message) {
    if (message.LastCardAnnouncedList.at(seat)) {
      Show();
    } else {
      Hide();
    }
  });
  messageBus->Subscribe<Messages::RoundOver>(whileSeated, [this](const auto&) { Hide(); });
}

void PenaltyPointsIndicatorWidget::Reset() {
  counting.Kill();
  targetPenalty = 0;
  ShowPenalty(0);
}

void PenaltyPointsIndicatorWidget::Init(base::Owner& whileSeated) {
  Reset();
  messageBus->Subscribe<Messages::NumberOfCardsOnPlayerHandChanged>(
      whileSeated, [this](const auto& message) { CountTo(message.LocalPlayerPenaltyPoints); });
}

void PenaltyPointsIndicatorWidget::CountTo(int penalty) {
  if (penalty == targetPenalty) return;
  targetPenalty = penalty;
  counting.Kill();
  counting = engine::TweenValue(
      *this, [this] { return currentPenalty; }, [this](float shown) { ShowPenalty(shown); },
      static_cast<float>(targetPenalty), CountTime);
  counting.SetEase(engine::Ease::Linear);
}

void PenaltyPointsIndicatorWidget::ShowPenalty(float penalty) {
  currentPenalty = penalty;
  const long points = std::lround(penalty);
  PenaltyPointsText->SetText(points == 0 ? "0" : "–" + std::to_string(points));
}

}  // namespace maumau
