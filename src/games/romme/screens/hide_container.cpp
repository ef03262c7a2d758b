#include "games/romme/screens/hide_container.h"

#include "engine/motion/node_tweens.h"
#include "engine/views/attributes.h"

namespace romme {

using Messages = RommeCoreGameBusMessages;

void HideContainerPresenter::Configure(engine::Attributes& attributes) {
  seconds = attributes.Number("seconds", seconds);
}

void HideContainerPresenter::OnBeforeOpen() {
  Show();
  messageBus->Subscribe<Messages::ShowLayoffSequence>(WhileOpen(), [this](const auto&) { Hide(); });
  messageBus->Subscribe<Messages::RoundStarted>(WhileOpen(), [this](const auto&) { Show(); });
  messageBus->Subscribe<match::MatchmakingMessages::MatchOver>(WhileOpen(), [this](const auto&) { Show(); });
}

void HideContainerPresenter::Hide() {
  auto& group = *GetNode().Get<engine::CanvasGroup>();
  group.BlocksRaycasts = false;
  if (seconds > 0) {
    engine::FadeTo(group, 0, seconds);
  } else {
    group.Alpha = 0;
  }
}

void HideContainerPresenter::Show() {
  auto& group = *GetNode().Get<engine::CanvasGroup>();
  engine::KillTweens(group);
  group.BlocksRaycasts = true;
  group.Alpha = 1;
}

}  // namespace romme
