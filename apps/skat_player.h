#pragma once

#include "base/collections.h"
#include "driven_player.h"
#include "games/skat/model/skat_core_game_messages.h"
#include "games/skat/skat_game.h"
#include "interfaces/tables.h"

// Plays Skat: answers every question with yes, and plays the first legal card by tap, flick or drag in turn.
class SkatPlayer final : public DrivenPlayer {
 public:
  using Messages = skat::SkatCoreGameMessages;
  using SimSkatPhase = skat::SimSkatPhase;

  explicit SkatPlayer(DrivenApp& drivenApp) : DrivenPlayer(drivenApp) {
    app.Get<foundation::IMessageBus>().Subscribe<Messages::GameModelUpdated>(
        *this, [this](const auto& update) { model = update.LocalModel; });
  }

  static shared::TicketData Table() {
    return {"FixedEntryKneipenSkat", "table_1", {{"NumberOfRounds", "2"}, {"NumberOfPlayers", "3"}}};
  }
  void SitDown() { app.Get<interfaces::ITablesService>().PlayTableWithTicketData(Table()); }

  void Act() {
    if (!IsTimeToLook()) return;
    CloseCelebration();
    for (const char* button :
         {"IamBackButton", "ConfirmButton", "ContinueButton", "GameTypeClubsTabButton", "AnnounceButton"}) {
      ClickIfSeen(button);
    }
    if (!model || !model->IsLocalPlayersTurn()) return;
    phases.insert(model->Phase);
    if (model->Phase == SimSkatPhase::AnnouncingDiscardSkat) return PassSkatOn();
    if (!MayPlayCard()) return;
    SavePicture("play" + std::to_string(model->CardsOnHand.size()));
    PlayCard(*FindLegalCard());
  }

  bool MayPlayCard() const {
    return model && model->IsLocalPlayersTurn() && model->Phase == SimSkatPhase::Play && FindLegalCard();
  }

  std::set<SimSkatPhase> phases;
  std::shared_ptr<const skat::SkatLocalModel> model;

 private:
  void PlayCard(int card) {
    static constexpr engine::Vec2 Flick{20, 190};
    const auto place = FindPlace(card);
    switch (place ? model->CardsOnHand.size() % 3 : 0) {
      case 0:
        return Tap(card);
      case 1:
        return app.Drag(*place, *place + Flick);
      default:
        return app.Drag(*place, app.Find("TrickDropZone").GetPosition());
    }
  }
  bool IsLegal(int card) const { return model->LegalActionsClientPrediction.contains(std::to_string(card)); }
  std::optional<int> FindLegalCard() const {
    for (const auto card : model->CardsOnHand) {
      const int id = static_cast<int>(card);
      const auto& skat = model->SkatPreviewCards;
      if (IsLegal(id) && !base::Contains(skat, id)) return id;
    }
    return std::nullopt;
  }
  // In Ramsch no jacks may be passed on.
  void PassSkatOn() {
    for (const int card : model->SkatPreviewCards)
      if (!IsLegal(card)) return Tap(card);
    if (model->SkatPreviewCards.size() == skat::NumCardsInSkat) {
      if (app.Sees("DiscardButton")) app.Click("DiscardButton");
    } else if (const auto card = FindLegalCard()) {
      Tap(*card);
    }
  }
};
