#pragma once

#include "base/clock.h"
#include "base/container.h"
#include "engine/views/parts.h"
#include "engine/widgets/image.h"
#include "engine/widgets/text.h"
#include "interfaces/audio.h"
#include "platform/haptics.h"

namespace match {

// The ring around a seat that shows how much of a turn is left, by the service's clock.
class GameplayTimerWidget final : public engine::Component {
 public:
  GameplayTimerWidget() { UpdateEveryFrame(); }

  // Called once per turn, when half of the time is over.
  std::function<void()> HalfTimePassed;

  void SetTimestamps(base::TimePoint start, base::TimePoint end);
  void Stop();
  base::Duration GetRemainingTime() const { return endTimeStamp - serverClock->UtcServer(); }
  base::Duration GetHalfTime() const { return (endTimeStamp - startTimeStamp) / 2; }
  void ShowTimerText(bool show);
  // Only the local player hears his time run out. Turned off at the end of the turn.
  void EnableAlertSound(bool enable) { alertSoundEnabled = enable; }

 private:
  void OnUpdate() override;
  void OnDisabled() override;
  void Refresh();
  // How much is left, from 1 to 0.
  void ShowShare(float left);
  void SetTimerText(const std::string& text);
  void StopAlert();

  engine::OptionalChild<engine::Text> TimerText;
  engine::Child<engine::Image> ProgressImage;
  engine::OptionalChild<engine::Node> ProgressRotationIndicator;
  BOOST_DESCRIBE_CLASS(GameplayTimerWidget, (), (), (), (TimerText, ProgressImage, ProgressRotationIndicator))

  bool isRunning = false;
  base::TimePoint startTimeStamp = base::NoTime;
  base::TimePoint endTimeStamp = base::NoTime;
  bool alertSoundEnabled = false;
  // Both are reset by a turn that is long enough for them.
  bool alertSoundPlayed = true;
  bool halfTimeReached = true;
  base::Inject<base::ServerClock> serverClock;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<interfaces::AudioCatalog> audioCatalog;
  base::Inject<platform::IHaptics> haptics;
};

}  // namespace match
