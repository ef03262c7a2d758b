#pragma once

#include "engine/views/parts.h"
#include "engine/widgets/button.h"
#include "engine/widgets/text.h"

namespace shell {

// The header of full screens: each screen sets the text and listens to the buttons.
class HeaderBarNavigationPresenter final : public engine::Component {
 public:
  engine::Child<engine::Text> HeaderText;
  engine::Child<engine::Button> BackButton, HomeButton, InfoButton;

 private:
  BOOST_DESCRIBE_CLASS(HeaderBarNavigationPresenter, (), (HeaderText, BackButton, HomeButton, InfoButton), (), ())
};

// The header of screens and popups that can only be read and closed.
class InfoHeaderBarPresenter final : public engine::Component {
 public:
  engine::OptionalChild<engine::Text> HeaderText;
  engine::Child<engine::Button> CloseButton;

 private:
  BOOST_DESCRIBE_CLASS(InfoHeaderBarPresenter, (), (HeaderText, CloseButton), (), ())
};

}  // namespace shell
