#pragma once

#include "games/maumau/logic/action_messages.h"
#include "games/maumau/logic/player_turn.h"
#include "match/gameplay/turn_gameplay_state_chart.h"
#include "rules/maumau/model_text.h"
#include "rules/step_changes.h"

namespace maumau {

// A match of Mau Mau. The service sends the changes to this player's model; the rules are not applied here.
class MauMauGameplayStateChart final : public match::TurnGameplayStateChart {
 private:
  std::vector<const View*> GetQuestions() const override;
  void OnGameplayStarted() override { lastClientDataModel = {}; }
  void CloseAllSpeechBubbles() override;

  void ApplyNewStep(const rules::CoreGameStep& step) override;
  void TakeOver(const rules::StepChange& change);
  void PublishModel() override;
  bool IsGameOver() const override { return model->Data->Phase == SimMauMauPhase::GameOver; }
  bool IsLocalPlayersTurn() const override { return model->Data->IsLocalPlayersTurn(); }
  void HandleUserActivity(statechart::IFsmEditor& editor, statechart::IFsmDomain& domain) override {
    playerTurn->HandleUserActivity(editor, domain);
  }
  void ShowResult(const Activity& activity) override;

  ModelText lastClientDataModel;
  base::Inject<MauMauCoreGameModel> model;
  base::Inject<MauMauUiCatalog> mauMauUiCatalog;
  base::Inject<MauMauActionMessages> actionMessages;
  base::Inject<MauMauCardMoves> cardMoves;
  base::Inject<MauMauPlayerTurn> playerTurn;
  base::Inject<MauMauResultPopups> resultPopups;
  base::Inject<base::ServerClock> serverClock;
};

}  // namespace maumau
