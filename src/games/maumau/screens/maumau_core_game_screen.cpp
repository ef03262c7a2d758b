#include "games/maumau/screens/maumau_core_game_screen.h"

#include "interfaces/info_pages.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "rules/maumau/helper.h"

namespace maumau {

using Messages = MauMauCoreGameMessages;

void MauMauCoreGameScreenPresenter::OnLoaded() {
  CoreGameScreenPresenter::OnLoaded();
  const auto draw = [this] { messageBus->Publish(Messages::PlayerDrawCard{}); };
  DrawCardUiButton->Clicked.Subscribe(*this, draw);
  DrawCardFromPileButton->Clicked.Subscribe(*this, draw);
  // "Mau" counts when the button is pressed, not when it is released.
  LastCardUiButton->UsePointerDownToActivate = true;
  LastCardUiButton->ActiveStateChanged.Subscribe(*this, [this](auto&, bool) { AnnounceLastCard(); });
  OpenRulesButton->Clicked.Subscribe(*this, [this] { OpenRules(); });
}

void MauMauCoreGameScreenPresenter::OnBeforeOpen() {
  CoreGameScreenPresenter::OnBeforeOpen();
  messageBus->Subscribe<Messages::GameReady>(WhileOpen(), [this](const auto& message) {
    clientDataModel = message.ClientDataModel;
    GameContainer->Init(*message.ClientDataModel, *message.MatchModel);
  });
  messageBus->Subscribe<Messages::GameModelUpdated>(WhileOpen(), [this](const auto& message) {
    clientDataModel = message.ClientDataModel;
    OnModelUpdated(*clientDataModel);
  });
}

void MauMauCoreGameScreenPresenter::OnClosed() {
  GameContainer->Stop();
  clientDataModel.reset();
}

void MauMauCoreGameScreenPresenter::ResetTable() {
  const auto& options = GetMatchModel()->CreateTicketData.Data;
  GameContainer->Stop();
  GameContainer->Reset(
      shared::TicketDataHelper::GetTicketDataInt(options, shared::TicketDataConstants::NumberOfPlayersKey, 4));
  ValidateActionButtons({});
}

void MauMauCoreGameScreenPresenter::OnModelUpdated(const MauMauClientDataModel& model) {
  ValidateActionButtons(model);
  ShowCardsToDraw(model);
  ShowUiContainers(model.Phase > SimMauMauPhase::GameReady || model.CurrentRound().IsFtueRulesOnboarding);
}

void MauMauCoreGameScreenPresenter::ValidateActionButtons(const MauMauClientDataModel& model) {
  const auto mayDo = [&](SimMauMauPlayAction action) {
    return model.LegalActionsClientPrediction.contains(std::to_string(static_cast<int>(action)));
  };
  const bool canDraw = mayDo(SimMauMauPlayAction::DrawCard);
  const bool canAnnounce = mayDo(SimMauMauPlayAction::AnnounceLastCard);
  DrawCardFromPileButton->SetInteractable(canDraw);
  DrawCardCall->SetActive(canDraw && !SimMauMauHelper::IsLegalCardAction(model.LegalActionsClientPrediction));
  for (const auto& [button, isEnabled] :
       {std::pair{DrawCardUiButton.Get(), canDraw}, std::pair{LastCardUiButton.Get(), canAnnounce}}) {
    button->SetInteractable(isEnabled);
    button->SetButtonActive(isEnabled);
  }
  ActionButtonsAnimator->SetBool("FocusLastCard", canAnnounce);
  ActionButtonsAnimator->SetBool("SelectedLastCard", false);
}

void MauMauCoreGameScreenPresenter::ShowCardsToDraw(const MauMauClientDataModel& model) {
  const int penalty =
      MauMauGameplayProperties::Draw2CardsFactor * model.CurrentRound().Draw2CardsInfo.NumberOfStackedDraw2Cards;
  if (penalty > 0 && model.IsLocalPlayersTurn()) {
    DrawCardUiButton->SetLabel("CoreGame.DrawCardButtonAmount", {std::to_string(penalty)});
  } else {
    DrawCardUiButton->SetLabel("CoreGame.DrawCardButton");
  }
}

void MauMauCoreGameScreenPresenter::AnnounceLastCard() {
  ActionButtonsAnimator->SetBool("SelectedLastCard", true);
  messageBus->Publish(Messages::AnnounceLastCard{});
}

void MauMauCoreGameScreenPresenter::OpenRules() {
  if (!clientDataModel) return;
  uiSystem->Open(uiCatalog->GameRulesPopup, interfaces::UiCanvasList::Popups,
                 interfaces::GameRulesPopupUiData{.GameVariant = clientDataModel->CurrentRound().GameVariant});
}

}  // namespace maumau
