#include "games/skat/logic/result_popups.h"

#include "interfaces/ui_canvas_list.h"

namespace skat {

using interfaces::UiCanvasList;

void SkatResultPopups::OpenRoundResult(base::TimePoint timeToClose, std::function<void()> pressedContinueAction) {
  uiSystem->CloseAllByLayer(UiCanvasList::Popups);
  const double delay = stickerPackReveal->TryShow() ? 2.5 : 1.5;
  delayedPopup->Open(skatUiCatalog->RoundResultPopup, UiCanvasList::GameplayPopups,
                     RoundResultPopupUiData{.Model = model->shared_from_this(),
                                            .MatchModel = matchModel->shared_from_this(),
                                            .TimeToClose = timeToClose,
                                            .PressedContinueAction = std::move(pressedContinueAction)},
                     delay, false);
}

void SkatResultPopups::OpenFinalScore(std::function<void()> pressedContinueAction) {
  uiSystem->Open(skatUiCatalog->FinalScorePopup, UiCanvasList::Popups,
                 FinalScorePopupUiData{.SkatLocalModel = model->Local,
                                       .Ticket = matchModel->Ticket,
                                       .PublicProfiles = profiles.GetAll(*matchModel),
                                       .PressedContinueAction = std::move(pressedContinueAction)});
}

}  // namespace skat
