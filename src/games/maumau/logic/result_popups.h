#pragma once

#include "games/maumau/maumau_ids.h"
#include "games/maumau/model/maumau_popup_data.h"
#include "match/gameplay/delayed_popup.h"
#include "match/screen/round_result_popup.h"

namespace maumau {

// Shows the scores: during the match when the player asks for them, and how each round has ended.
class MauMauResultPopups final : public base::Owner {
 public:
  void Initialize();

  // Waits until the table has shown the last card. Without `timeToClose`, nobody else waits for the player.
  void OpenRoundResult(std::optional<base::TimePoint> timeToClose, std::function<void()> pressedContinueAction);

 private:
  match::RoundResultPopupUiData GetScores() const;
  void OnShowIntermediateResult(const MauMauCoreGameMessages::ShowIntermediateResult& message);

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<MauMauUiCatalog> mauMauUiCatalog;
  base::Inject<MauMauCoreGameModel> model;
  base::Inject<match::MatchModel> matchModel;
  base::Inject<match::DelayedPopup> delayedPopup;
};

}  // namespace maumau
