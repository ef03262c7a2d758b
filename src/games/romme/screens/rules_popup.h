#pragma once

#include "interfaces/tables.h"
#include "match/screen/game_rules.h"
#include "shell/texts/localization.h"

namespace romme {

// Explains the rules of the match; in the lobby those of the next one.
class RommeGameRulesPopupPresenter final : public match::GameRulesPopupPresenter {
  void OnSetUiData() override;

  engine::Child<engine::Text> HeaderText, ExtendText, JokerText;
  base::Inject<interfaces::IRuleSetService> ruleSetService;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(RommeGameRulesPopupPresenter, (match::GameRulesPopupPresenter), (), (),
                       (HeaderText, ExtendText, JokerText))
};

}  // namespace romme
