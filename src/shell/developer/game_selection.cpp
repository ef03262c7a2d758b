#include "shell/developer/game_selection.h"

#include "engine/nodes/canvas.h"

namespace shell {

using shared::GameId;

void GameSelectionView::OnFirstFrame() {
  const std::pair<engine::Button&, GameId> buttons[] = {{*SkatButton, GameId::Skat},
                                                        {*MauMauButton, GameId::MauMau},
                                                        {*RommeButton, GameId::Romme},
                                                        {*TarotButton, GameId::Tarot}};
  for (const auto& [button, game] : buttons) {
    button.Clicked.Subscribe(*this, [this, chosen = game] {
      GetNode().Add<engine::CanvasGroup>().Interactable = false;
      GameChosen.Raise(chosen);
    });
  }
  const shared::EnvironmentId environment = gameConfig->EnvironmentId.value_or(shared::EnvironmentId::Development);
  InfoText->SetText(buildTimeSettings->AppVersion + "  " + std::string{shared::ShortIdOf(environment)});
}

}  // namespace shell
