#pragma once

#include "base/clock.h"
#include "games/skat/logic/player_turn.h"
#include "games/skat/logic/result_popups.h"
#include "games/skat/logic/server_message_config.h"
#include "match/gameplay/turn_gameplay_state_chart.h"

namespace skat {

// A match of Skat. At its end the player sees the last round, then the whole score.
class SkatGameplayStateChart final : public match::TurnGameplayStateChart {
 private:
  std::vector<const View*> GetQuestions() const override;
  void OnGameplayStarted() override;
  void CloseAllSpeechBubbles() override;

  void ApplyNewStep(const rules::CoreGameStep& step) override;
  void PublishModel() override;
  bool IsGameOver() const override { return model->Local->Phase == SimSkatPhase::GameOver; }
  bool IsLocalPlayersTurn() const override { return model->Local->IsLocalPlayersTurn(); }
  void HandleUserActivity(statechart::IFsmEditor& editor, statechart::IFsmDomain& domain) override {
    playerTurn->HandleUserActivity(editor, domain);
  }

  statechart::IFsmVertexEditor& AfterLastStep(statechart::IFsmEditor& editor) override;
  // Until the player continues or the time is up.
  void ShowLastRound(const Activity& activity);
  void ShowResult(const Activity& activity) override;

  base::Inject<SkatUiCatalog> skatUiCatalog;
  base::Inject<base::ServerClock> serverClock;
  base::Inject<SkatCoreGameModel> model;
  base::Inject<SkatMessageHandler> messageHandler;
  base::Inject<SkatCardMoves> cardMoves;
  base::Inject<SkatPlayerTurn> playerTurn;
  base::Inject<SkatResultPopups> resultPopups;
  base::Inject<match::StickerPackReveal> stickerPackReveal;
};

}  // namespace skat
