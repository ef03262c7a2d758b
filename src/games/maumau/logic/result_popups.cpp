#include "games/maumau/logic/result_popups.h"

#include "interfaces/ui_canvas_list.h"

namespace maumau {

using interfaces::UiCanvasList;

namespace {

constexpr double RoundResultDelay = 2.5;

}  // namespace

void MauMauResultPopups::Initialize() {
  messageBus->Subscribe(*this, &MauMauResultPopups::OnShowIntermediateResult);
}

void MauMauResultPopups::OpenRoundResult(std::optional<base::TimePoint> timeToClose,
                                         std::function<void()> pressedContinueAction) {
  // The scores that the player was just reading would lie in front.
  uiSystem->Close(mauMauUiCatalog->RoundResultPopup, UiCanvasList::Popups);
  RoundResultPopupUiData data{.ClientDataModel = model->Data,
                              .MatchModel = matchModel->shared_from_this(),
                              .PressedContinueAction = std::move(pressedContinueAction)};
  if (timeToClose) data.TimeToClose = *timeToClose - serverClock->UtcServer();
  delayedPopup->Open(mauMauUiCatalog->RoundResultPopup, UiCanvasList::GameplayPopups, std::move(data), RoundResultDelay,
                     false);
}

void MauMauResultPopups::OnShowIntermediateResult(const MauMauCoreGameMessages::ShowIntermediateResult&) {
  uiSystem->Open(mauMauUiCatalog->RoundResultPopup, UiCanvasList::Popups,
                 RoundResultPopupUiData{.ClientDataModel = model->Data, .MatchModel = matchModel->shared_from_this()});
}

}  // namespace maumau
