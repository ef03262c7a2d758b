#pragma once

#include "foundation/ui_presenter.h"
#include "shell/widgets/buttons.h"

namespace match {

// A button that says which round is being played, and opens the scores so far.
class RoundResultButtonPresenter : public foundation::UiChildPresenter {
 protected:
  void ShowRound(int roundIndex, int numberOfRounds) {
    Button->SetLabel("CoreGame.RoundResultPopup.Header",
                     {std::to_string(roundIndex + 1), std::to_string(numberOfRounds)});
  }

  engine::Child<shell::GenericButton> Button;

 private:
  BOOST_DESCRIBE_CLASS(RoundResultButtonPresenter, (foundation::UiChildPresenter), (), (Button), ())
};

}  // namespace match
