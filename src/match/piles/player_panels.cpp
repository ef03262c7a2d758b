#include "match/piles/player_panels.h"

#include <algorithm>

#include "engine/views/attributes.h"

namespace match {

void CoreGameSpeechBubblePresenter::Init(const PlayerInfoData& playerInfoData) {
  TakeSeat(playerInfoData.PlayerIndex);
  messageBus->Subscribe<RommeCoreGameBusMessages::RequestedSpeechBubbleClosing>(
      WhileSeated(), [this, isLocalPlayer = playerInfoData.IsLocalPlayer](const auto& message) {
        if (!message.OnlyLocalPlayer || isLocalPlayer) HideMessageText(message.MinOpenTime);
      });
}

void PlayerPanel::Configure(engine::Attributes& attributes) {
  PanelIndex = static_cast<int>(attributes.Number("index"));
}

void PlayerPanelsContainer::InitNumberOfPlayers() {
  GetNode().SetActive(true);
  for (match::PlayerPanel* panel : PlayerPanel) {
    if (!panel->HandPileView) continue;
    panel->HandPileView->GetNode().SetActive(true);
    pilesManager->RegisterPileView(*panel->HandPileView);
  }
}

void PlayerPanelsContainer::StopView() {
  GetNode().SetActive(false);
  for (match::PlayerPanel* panel : PlayerPanel) {
    if (panel->HandPileView) pilesManager->UnregisterPileView(*panel->HandPileView);
  }
}

void PlayerPanelsContainer::InitPlayerData(const std::vector<PlayerInfoData>& players) {
  for (const PlayerInfoData& player : players) {
    const auto panel = std::find_if(PlayerPanel.begin(), PlayerPanel.end(), [&player](const match::PlayerPanel* other) {
      return other->PanelIndex == player.PanelIndex;
    });
    if (panel == PlayerPanel.end()) continue;
    (*panel)->PlayerPresenter->Init(player);
    if ((*panel)->SpeechBubblePresenter) (*panel)->SpeechBubblePresenter->Init(player);
  }
}

void PlayerPanelsContainer::ResetView() {
  for (match::PlayerPanel* panel : PlayerPanel) {
    panel->PlayerPresenter->Reset(panel->PanelIndex == 0 ? playerProfileService->MyPublicProfile() : nullptr);
    if (panel->SpeechBubblePresenter) panel->SpeechBubblePresenter->Reset();
  }
}

}  // namespace match
