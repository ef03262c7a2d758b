#pragma once

#include "engine/views/parts.h"
#include "engine/widgets/button.h"

namespace shell {

// Ticks off the answer that the player has chosen, while its popup closes.
class ChoiceMark final : public engine::Component {
  void OnEnabled() override { Tick->SetActive(false); }
  void OnFirstFrame() override {
    GetNode().Get<engine::Button>()->Clicked.Subscribe(*this, [this] { Tick->SetActive(true); });
  }

  engine::Child<engine::Node> Tick;
  BOOST_DESCRIBE_CLASS(ChoiceMark, (), (), (), (Tick))
};

}  // namespace shell
