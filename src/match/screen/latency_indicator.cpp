#include "match/screen/latency_indicator.h"

#include "engine/motion/node_tweens.h"

namespace match {

void LatencyIndicatorPresenter::OnBeforeOpen() {
  messageBus->Subscribe<CoreGameMessages::LatencyIndicatorMessage>(
      WhileOpen(), [this](const auto& message) { OnLatencyIndicatorMessage(message); });
  Hide();
}

void LatencyIndicatorPresenter::OnLatencyIndicatorMessage(const CoreGameMessages::LatencyIndicatorMessage& message) {
  latencyTimer.Stop();
  if (message.Type == CoreGameMessages::LatencyIndicatorMessage::LatencyIndicatorType::Cancel) {
    Hide();
  } else {
    latencyTimer = base::CallAfter(WhileOpen(), LatencyIndicatorTimeTreshold, [this] { Show(); });
  }
}

void LatencyIndicatorPresenter::Show() {
  GetNode().SetActive(true);
  engine::KillTweens(GetNode());
  engine::KillTweens(*Group);
  GetNode().SetScale(ShowAnimationScaleStartValue);
  engine::ScaleTo(GetNode(), 1, ShowAnimationFadeTime).SetEase(engine::Ease::OutBack);
  Group->Alpha = 0;
  engine::FadeTo(*Group, 1, ShowAnimationFadeTime);
}

void LatencyIndicatorPresenter::Hide() {
  latencyTimer.Stop();
  engine::KillTweens(GetNode());
  engine::KillTweens(*Group);
  GetNode().SetActive(false);
}

}  // namespace match
