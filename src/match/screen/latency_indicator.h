#pragma once

#include "engine/nodes/canvas.h"
#include "engine/views/parts.h"
#include "foundation/message_bus.h"
#include "foundation/ui_presenter.h"
#include "match/gameplay/match_messages.h"

namespace match {

// Tells the player that the service is late with its answer.
class LatencyIndicatorPresenter final : public foundation::UiChildPresenter {
  static constexpr double LatencyIndicatorTimeTreshold = 2;
  static constexpr float ShowAnimationFadeTime = 0.2f;
  static constexpr float ShowAnimationScaleStartValue = 0.7f;

  void OnBeforeOpen() override;
  void OnBeforeClose() override { Hide(); }
  void OnLatencyIndicatorMessage(const CoreGameMessages::LatencyIndicatorMessage& message);
  void Show();
  void Hide();

  engine::Child<engine::CanvasGroup> Group;
  base::Routine latencyTimer;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(LatencyIndicatorPresenter, (foundation::UiChildPresenter), (), (), (Group))
};

}  // namespace match
