#pragma once

#include "foundation/message_bus.h"
#include "foundation/ui_presenter.h"
#include "interfaces/support.h"
#include "match/connection/match_model.h"
#include "shell/texts/localization.h"
#include "shell/widgets/buttons.h"

namespace match {

struct CoreGameOptionsMenuUiData : foundation::IUiData {
  std::shared_ptr<match::MatchModel> MatchModel;
};

// The menu of a running match.
class CoreGameOptionsMenuPresenter : public foundation::UiPresenterWith<CoreGameOptionsMenuUiData> {
 public:
  bool BackButtonPressed() override;

 protected:
  void OnLoaded() override;
  void OnSetUiData() override;

 private:
  void CopyMatchId();

  engine::Child<engine::Button> CloseButton, LeaveTableButton, CopyMatchIdButton;
  // For games whose rules are explained outside of the app.
  engine::OptionalChild<engine::Button> GameRulesButton;
  engine::Child<engine::Text> MatchIdText;
  BOOST_DESCRIBE_CLASS(CoreGameOptionsMenuPresenter, (), (), (),
                       (CloseButton, LeaveTableButton, CopyMatchIdButton, GameRulesButton, MatchIdText))

  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
  base::Inject<interfaces::IHelpshiftService> helpshiftService;
};

}  // namespace match
