#pragma once

#include "engine/widgets/button.h"
#include "foundation/ui_presenter.h"
#include "interfaces/info_pages.h"
#include "interfaces/tables.h"
#include "shell/widgets/page_guide.h"

namespace match {

// The rules of a game, on pages to leaf through.
class GameRulesPopupPresenter : public foundation::UiPresenterWith<interfaces::GameRulesPopupUiData> {
 public:
  bool BackButtonPressed() override;

 protected:
  void OnLoaded() override;
  void OnSetUiData() override;
  void OnClosed() override;
  // The rule set of the match; in the lobby that of the next one.
  std::string GetRuleSet() const;

 private:
  engine::Child<engine::Node> BgSolid;
  engine::Child<engine::PagedScroll> Pages;
  engine::Child<shell::PaginationWidget> PaginationWidget;
  engine::Child<engine::Button> CloseButton, AlternativeCloseButton;
  engine::OptionalChild<engine::Button> NextButton;
  BOOST_DESCRIBE_CLASS(GameRulesPopupPresenter, (), (), (),
                       (BgSolid, Pages, PaginationWidget, CloseButton, AlternativeCloseButton, NextButton))

  shell::PageGuide pageGuide;
  base::Inject<interfaces::IRuleSetService> ruleSetService;
};

}  // namespace match
