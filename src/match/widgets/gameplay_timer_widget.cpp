#include "match/widgets/gameplay_timer_widget.h"

#include <algorithm>
#include <cmath>

#include "engine/nodes/node.h"

namespace match {
namespace {

constexpr base::Duration AlertTimeBeforeTimerRunsOut = std::chrono::milliseconds{2500};

engine::Color ColorOf(float left) {
  if (left > 0.5f) return {114, 197, 88};
  return left > 0.2f ? engine::Color{255, 193, 59} : engine::Color{238, 106, 76};
}

}  // namespace

void GameplayTimerWidget::SetTimestamps(base::TimePoint start, base::TimePoint end) {
  isRunning = true;
  startTimeStamp = start;
  endTimeStamp = end;
  if (GetRemainingTime() > AlertTimeBeforeTimerRunsOut) {
    StopAlert();
    halfTimeReached = false;
  }
  Refresh();
}

void GameplayTimerWidget::StopAlert() {
  if (std::exchange(alertSoundPlayed, false)) audioService->StopSfxLoop(audioCatalog->Countdown);
}

void GameplayTimerWidget::OnDisabled() {
  alertSoundEnabled = false;
  StopAlert();
}

void GameplayTimerWidget::Stop() {
  isRunning = false;
  alertSoundEnabled = false;
  ShowShare(0);
  SetTimerText("");
  StopAlert();
}

void GameplayTimerWidget::Refresh() {
  const base::Duration whole = endTimeStamp - startTimeStamp;
  const base::Duration left = std::min(GetRemainingTime(), whole);
  if (left <= base::Duration{} || whole <= base::Duration{}) {
    isRunning = false;
    ShowShare(0);
    SetTimerText("");
    audioService->StopSfxLoop(audioCatalog->Countdown);
    return;
  }
  ShowShare(static_cast<float>(base::ToSeconds(left) / base::ToSeconds(whole)));
  SetTimerText(std::to_string(std::lrint(base::ToSeconds(left))));
}

void GameplayTimerWidget::OnUpdate() {
  if (!isRunning) return;
  Refresh();
  const base::Duration left = GetRemainingTime();
  if (HalfTimePassed && !halfTimeReached && left < GetHalfTime()) {
    halfTimeReached = true;
    HalfTimePassed();
  }
  if (alertSoundEnabled && !alertSoundPlayed && left < AlertTimeBeforeTimerRunsOut) {
    alertSoundPlayed = true;
    audioService->PlaySfxLoop(audioCatalog->Countdown);
    haptics->Play(platform::HapticPreset::Warning);
  }
}

void GameplayTimerWidget::ShowShare(float left) {
  // The lit part ends at the top.
  const float degrees = -360 * (1 - left);
  ProgressImage->SetFill(engine::Fill::Clockwise, left);
  ProgressImage->SetColor(ColorOf(left));
  ProgressImage->GetNode().SetRotation(degrees);
  if (!ProgressRotationIndicator) return;
  ProgressRotationIndicator->SetActive(left > 0);
  ProgressRotationIndicator->SetRotation(degrees);
}

void GameplayTimerWidget::ShowTimerText(bool show) {
  if (TimerText) TimerText->GetNode().SetActive(show);
}

void GameplayTimerWidget::SetTimerText(const std::string& text) {
  if (TimerText) TimerText->SetText(text);
}

}  // namespace match
