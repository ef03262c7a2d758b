#pragma once

#include "engine/widgets/text.h"
#include "interfaces/game_config.h"
#include "shell/widgets/buttons.h"

namespace shell {

// Lets developers choose which of the games to start.
class GameSelectionView final : public engine::Component {
 public:
  // Raised only once.
  base::Event<shared::GameId> GameChosen;

 private:
  void OnFirstFrame() override;

  engine::Child<engine::Button> SkatButton, MauMauButton, RommeButton, TarotButton;
  engine::Child<engine::Text> InfoText;
  base::Inject<interfaces::GameConfig> gameConfig;
  base::Inject<interfaces::BuildTimeSettings> buildTimeSettings;
  BOOST_DESCRIBE_CLASS(GameSelectionView, (), (), (), (SkatButton, MauMauButton, RommeButton, TarotButton, InfoText))
};

}  // namespace shell
