#pragma once

#include "foundation/message_bus.h"
#include "foundation/ui_presenter.h"
#include "interfaces/support.h"
#include "match/connection/match_model.h"
#include "match/widgets/card_look_cycle_widget.h"
#include "shell/texts/localization.h"
#include "shell/widgets/buttons.h"

namespace match {

struct CoreGameOptionsMenuUiData : foundation::IUiData {
  std::shared_ptr<match::MatchModel> MatchModel;
};

// The menu of a running match.
class CoreGameOptionsMenuPresenter final : public foundation::UiPresenterWith<CoreGameOptionsMenuUiData> {
 public:
  bool BackButtonPressed() override;

 private:
  void OnLoaded() override;
  void OnSetUiData() override;
  void CopyMatchId();

  engine::Child<engine::Button> CloseButton, LeaveTableButton, CopyMatchIdButton;
  // For games whose rules are explained outside of the app.
  engine::OptionalChild<engine::Button> GameRulesButton;
  // For games that have several decks.
  engine::OptionalChild<match::CardLookCycleWidget> CardLookCycleWidget;
  engine::Child<engine::Text> MatchIdText;
  BOOST_DESCRIBE_CLASS(CoreGameOptionsMenuPresenter, (), (), (),
                       (CloseButton, LeaveTableButton, CopyMatchIdButton, GameRulesButton, CardLookCycleWidget,
                        MatchIdText))

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  base::Inject<interfaces::IHelpshiftService> helpshiftService;
};

}  // namespace match
