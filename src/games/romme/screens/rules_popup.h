#pragma once

#include "match/screen/game_rules.h"
#include "shell/texts/localization.h"

namespace romme {

// Explains a rule set with the player's own cards.
class RommeGameRulesPopupPresenter final : public match::GameRulesPopupPresenter {
  void OnSetUiData() override;

  engine::Child<engine::Text> HeaderText, ExtendText, JokerText;
  base::Inject<shell::L10N> l10n;
  BOOST_DESCRIBE_CLASS(RommeGameRulesPopupPresenter, (match::GameRulesPopupPresenter), (), (),
                       (HeaderText, ExtendText, JokerText))
};

}  // namespace romme
