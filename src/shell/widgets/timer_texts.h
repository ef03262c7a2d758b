#pragma once

#include <string>

#include "base/clock.h"
#include "base/container.h"
#include "engine/views/parts.h"
#include "engine/widgets/text.h"
#include "foundation/message_bus.h"
#include "foundation/ui_presenter.h"
#include "interfaces/timers.h"
#include "shell/texts/localization.h"

// Texts that count down, once a second. All follow the service's clock: the device's own may be wrong.
namespace shell {

// The time until a moment, in the text of its node; empty afterwards.
class SimpleTimerTextWidget final : public engine::Component {
 public:
  // The key belongs to a text with a placeholder for the time; without a key only the time is shown.
  void SetEndTime(base::TimePoint newEndTime, const std::string& newTextTemplateKey = {});
  // Ends the count-down.
  void SetText(const std::string& text);
  void Clear() { messageBus->UnsubscribeAll(*this); }

 private:
  void OnEnabled() override;
  void OnDisabled() override { Clear(); }
  void OnTick(const interfaces::TickMessages::EverySecond&);
  void Refresh();

  base::TimePoint endTime = base::NoTime;
  std::string textTemplateKey;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<L10N> l10n;
  base::Inject<base::ServerClock> serverClock;
};

// What is left of one of the player's timers.
class TimerServiceTextWidget final : public engine::Component {
 public:
  // Whether the timer runs. Raised even when that hasn't changed.
  base::Event<bool> OnChanged;

  // Empty: shows nothing.
  void SetTimerId(const std::string& newTimerId);
  bool IsTicking() const { return isTicking; }

 private:
  void OnTick(const interfaces::TickMessages::EverySecond&);
  void OnFinished(const interfaces::TimerMessages::Finished& message);
  void OnUpdated(const interfaces::TimerMessages::Updated&);
  void SetTicking(bool ticking);
  // False when there is no such timer.
  bool Refresh();

  std::string timerId;
  bool isTicking = false;
  engine::Child<engine::Text> TimerText;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::ITimerService> timerService;
  base::Inject<base::ServerClock> serverClock;
  BOOST_DESCRIBE_CLASS(TimerServiceTextWidget, (), (), (), (TimerText))
};

// The whole seconds left, inside a text: <Node with="TimeOutTextWidget" key="Generic.ContinueWithTimer">
class TimeOutTextWidget final : public foundation::UiChildPresenter {
 public:
  void SetTimeOutTimeStamp(base::TimePoint newTimeOutTimestamp);
  void Configure(engine::Attributes& attributes);

 private:
  void Refresh();

  std::string key;
  base::TimePoint timeOutTimestamp;
  engine::Child<engine::Text> ContentTextfield;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<L10N> l10n;
  base::Inject<base::ServerClock> serverClock;
  BOOST_DESCRIBE_CLASS(TimeOutTextWidget, (), (), (), (ContentTextfield))
};

}  // namespace shell
