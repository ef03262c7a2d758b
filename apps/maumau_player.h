#pragma once

#include "driven_player.h"
#include "games/maumau/maumau_game.h"
#include "games/maumau/model/maumau_core_game_messages.h"

// Plays the first card that fits, else draws one. Calls "Mau", and asks for hearts.
class MauMauPlayer final : public DrivenPlayer {
 public:
  using Messages = maumau::MauMauCoreGameMessages;
  using SimMauMauPhase = maumau::SimMauMauPhase;

  explicit MauMauPlayer(DrivenApp& drivenApp) : DrivenPlayer(drivenApp) {
    app.Get<foundation::IMessageBus>().Subscribe<Messages::GameModelUpdated>(
        *this, [this](const auto& update) { model = update.ClientDataModel; });
  }

  bool IsOnTheMove() const { return model && model->Phase == SimMauMauPhase::Play && model->IsLocalPlayersTurn(); }
  const maumau::MauMauCoreGameRoundInfo& Round() const { return model->CurrentRound(); }

  void Act() {
    if (!IsTimeToLook()) return;
    CloseCelebration();
    ClickIfSeen("ContinueButton");
    if (!model || !model->IsLocalPlayersTurn()) return;
    if (model->Phase == SimMauMauPhase::NominateSuit) ClickIfSeen("SuitButton2");
    if (model->Phase != SimMauMauPhase::Play) return;
    SavePicture("maumau");
    if (MayDo(52)) ClickIfSeen("LastCardUiButton");
    for (const int card : model->CurrentRound().CardsOnHand)
      if (MayDo(card)) return Tap(card);
    ClickIfSeen("DrawCardUiButton");
  }

 private:
  bool MayDo(int action) const { return model->LegalActionsClientPrediction.contains(std::to_string(action)); }

  Messages::DataModel model;
};
