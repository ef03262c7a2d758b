#include "match/screen/core_game_player_presenter.h"

namespace match {

void BaseCoreGamePlayerPresenter::Init(const PlayerInfoData& playerInfoData) {
  TakeSeat(playerInfoData);
  messageBus->Subscribe<CoreGameMessages::ActivePlayerChanged>(
      WhileSeated(), [this](const auto& message) { OnActivePlayerChanged(message); });
}

void BaseCoreGamePlayerPresenter::OnActivePlayerChanged(const CoreGameMessages::ActivePlayerChanged& message) {
  const bool isActive = message.ActivePlayerIndex == GetSeat();
  isActive ? StartTurn(message.TimeStampNow, message.TimeStampTimeOut) : EndTurn();
  SetLocalPlayerActive(isActive && message.IsLocalPlayer);
}

void BaseCoreGamePlayerPresenter::SetLocalPlayerActive(bool isActive) {
  yourTurnHint.Stop();
  EnableAlarm(isActive);
  if (!isActive) return;
  yourTurnHint =
      base::CallAfter(WhileSeated(), YourTurnHintDelay, [this] { haptics->Play(platform::HapticPreset::SoftImpact); });
  audioService->PlaySfx(audioCatalog->TurnStarted);
}

}  // namespace match
