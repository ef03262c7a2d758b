#pragma once

#include "backend/firebase/firebase_settings.h"
#include "backend/firebase/listeners.h"
#include "backend/functions/meta_game_functions.h"
#include "base/clock.h"
#include "interfaces/timers.h"

namespace shell {

// Follows the player's count-downs, ends those that have run out and tells the service.
class TimerService final : public interfaces::ITimerService, public base::Owner {
 public:
  base::Task<> TimerStartListen() override;
  void TimerStopListen() override;
  const interfaces::TimerMap& TimerDict() const override { return timerDict; }
  std::optional<shared::TimerVO> TryGetTimer(const std::string& timerId) const override;
  bool IsTimerRunning(const std::string& timerId) const override;

  void Tick();
  void Dispose() { TimerStopListen(); }

 private:
  void OnSnapshot(const platform::DocumentSnapshot& document);

  interfaces::TimerMap timerDict;
  bool isRunning = false;
  backend::DocumentListener timerListener;
  base::Inject<backend::MetaGameFunctions> metaGameFunctions;
  base::Inject<backend::IFirebaseService> firebaseService;
  base::Inject<backend::FirebaseSettings> firebaseSettings;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<base::ServerClock> serverClock;
};

// Publishes a message every second.
class TickService final {
 public:
  void StartTicking();
  void StopTicking() { isRunning = false; }
  void Tick();

 private:
  bool isRunning = false;
  double nextUpdateEverySecond = 0;
  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace shell
