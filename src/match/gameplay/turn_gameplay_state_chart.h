#pragma once

#include <memory>
#include <vector>

#include "engine/views/view_loader.h"
#include "foundation/message_bus.h"
#include "foundation/ui_system.h"
#include "interfaces/audio.h"
#include "match/gameplay/delayed_popup.h"
#include "match/gameplay/gameplay.h"
#include "match/gameplay/table_leaving.h"

namespace interfaces {
struct UiCatalog;
}

namespace match {

// Leads the player through a match whose service tells whose turn it is: applies the steps one by one, hands him his
// turns, and shows how it ended. Each game says what that means.
class TurnGameplayStateChart : public IGameplayStateChart, public base::Owner {
 public:
  void SetupStateChart(const statechart::FsmCreateArgs& args) final;

 protected:
  using View = foundation::UiViewDefinition;
  using Activity = std::shared_ptr<statechart::IFsmDoActivity>;

  // The popups that ask the player something. They are preloaded: a popup that is still loading can't be closed, and
  // would open over whatever comes next.
  virtual std::vector<const View*> GetQuestions() const = 0;
  virtual void OnGameplayStarted() {}
  virtual void CloseAllSpeechBubbles() = 0;

  virtual void ApplyNewStep(const rules::CoreGameStep& step) = 0;
  virtual void PublishModel() = 0;
  virtual bool IsGameOver() const = 0;
  virtual bool IsLocalPlayersTurn() const = 0;
  // Draws the inside of the state in which the player decides. The next step ends it.
  virtual void HandleUserActivity(statechart::IFsmEditor& editor, statechart::IFsmDomain& domain) = 0;

  // What comes between the last step and the result.
  virtual statechart::IFsmVertexEditor& AfterLastStep(statechart::IFsmEditor& editor) { return editor.Final(); }
  // Completes the activity when the player has seen the result.
  virtual void ShowResult(const Activity& activity) = 0;

  void CloseAllGameplayPopups();

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<MatchModel> matchModel;
  base::Inject<DelayedPopup> delayedPopup;

 private:
  void HandleGamePlay(statechart::IFsmEditor& editor, statechart::IFsmDomain& domain);
  void LoadQuestions();
  void EnterGameplay();
  void ExitGameplay();

  base::Inject<interfaces::UiCatalog> uiCatalog;
  base::Inject<engine::ViewLoader> viewFiles;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<TableLeaving> tableLeaving;
};

}  // namespace match
