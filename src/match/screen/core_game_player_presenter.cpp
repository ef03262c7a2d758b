#include "match/screen/core_game_player_presenter.h"

namespace match {

void BaseCoreGamePlayerPresenter::Init(const PlayerInfoData& playerInfoData) {
  playerIndex = playerInfoData.PlayerIndex;
  TakeSeat(playerInfoData.PlayerId, playerInfoData.PublicProfile);
  RefreshPlayerStatus(playerInfoData.PlayerStatus);
  messageBus->Subscribe<CoreGameMessages::GameOver>(WhileSeated(),
                                                    [this](const auto&) { GameplayTimerWidget->Stop(); });
  messageBus->Subscribe<CoreGameMessages::RefreshPlayerStatus>(WhileSeated(), [this](const auto& message) {
    if (message.PlayerIndex == playerIndex) RefreshPlayerStatus(message.PlayerStatus);
  });
  messageBus->Subscribe<CoreGameMessages::ActivePlayerChanged>(
      WhileSeated(), [this](const auto& message) { OnActivePlayerChanged(message); });
}

void BaseCoreGamePlayerPresenter::OnActivePlayerChanged(const CoreGameMessages::ActivePlayerChanged& message) {
  const bool isActive = message.ActivePlayerIndex == playerIndex;
  if (isActive) {
    GameplayTimerWidget->SetTimestamps(message.TimeStampNow, message.TimeStampTimeOut);
  } else {
    GameplayTimerWidget->Stop();
  }
  SetLocalPlayerActive(isActive && message.IsLocalPlayer);
  ShowActiveTurn(isActive);
}

void BaseCoreGamePlayerPresenter::SetLocalPlayerActive(bool isActive) {
  yourTurnHint.Stop();
  GameplayTimerWidget->EnableAlertSound(isActive);
  if (!isActive) return;
  yourTurnHint =
      base::CallAfter(WhileSeated(), YourTurnHintDelay, [this] { haptics->Play(platform::HapticPreset::SoftImpact); });
  audioService->PlaySfx(audioCatalog->TurnStarted);
}

}  // namespace match
