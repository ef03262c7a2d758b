#include "shell/widgets/timer_texts.h"

#include "engine/views/attributes.h"
#include "shell/texts/text_format.h"

namespace shell {

using interfaces::TickMessages;
using interfaces::TimerMessages;

void SimpleTimerTextWidget::SetEndTime(base::TimePoint newEndTime, const std::string& newTextTemplateKey) {
  endTime = newEndTime;
  textTemplateKey = newTextTemplateKey;
  Clear();
  OnEnabled();
}

void SimpleTimerTextWidget::SetText(const std::string& text) {
  Clear();
  GetNode().Get<engine::Text>()->SetText(text);
}

void SimpleTimerTextWidget::OnEnabled() {
  if (!IsActiveAndEnabled() || serverClock->UtcServer() >= endTime) return;
  Refresh();
  messageBus->Subscribe(*this, &SimpleTimerTextWidget::OnTick);
}

void SimpleTimerTextWidget::OnTick(const TickMessages::EverySecond&) {
  Refresh();
  if (serverClock->UtcServer() >= endTime) Clear();
}

void SimpleTimerTextWidget::Refresh() {
  auto* text = GetNode().Get<engine::Text>();
  const base::Duration remaining = endTime - serverClock->UtcServer();
  if (remaining <= base::Duration::zero()) {
    text->SetText("");
  } else if (textTemplateKey.empty()) {
    text->SetText(GetFormattedTime(remaining));
  } else {
    l10n->SetText(text, textTemplateKey, {GetFormattedTime(remaining)});
  }
}

void TimerServiceTextWidget::SetTimerId(const std::string& newTimerId) {
  timerId = newTimerId;
  if (timerId.empty()) {
    SetTicking(false);
    messageBus->UnsubscribeAll(*this);
    return;
  }
  SetTicking(Refresh());
  messageBus->Subscribe(*this, &TimerServiceTextWidget::OnUpdated);
}

void TimerServiceTextWidget::SetTicking(bool ticking) {
  isTicking = ticking;
  if (ticking) {
    messageBus->Subscribe(*this, &TimerServiceTextWidget::OnFinished);
    messageBus->Subscribe(*this, &TimerServiceTextWidget::OnTick);
  } else {
    TimerText->SetText("");
    messageBus->Unsubscribe(*this, &TimerServiceTextWidget::OnFinished);
    messageBus->Unsubscribe(*this, &TimerServiceTextWidget::OnTick);
  }
  OnChanged.Raise(ticking);
}

bool TimerServiceTextWidget::Refresh() {
  const auto timer = timerService->TryGetTimer(timerId);
  if (timer) TimerText->SetText(GetFormattedTime(timer->GetRemainingTime(serverClock->UtcServer())));
  return timer.has_value();
}

void TimerServiceTextWidget::OnTick(const TickMessages::EverySecond&) {
  if (!Refresh()) SetTicking(false);
}

void TimerServiceTextWidget::OnFinished(const TimerMessages::Finished& message) {
  if (message.TimerId == timerId) SetTicking(false);
}

void TimerServiceTextWidget::OnUpdated(const TimerMessages::Updated&) {
  if (Refresh()) SetTicking(true);
}

void TimeOutTextWidget::Configure(engine::Attributes& attributes) {
  key = attributes.Text("key", key);
}

void TimeOutTextWidget::SetTimeOutTimeStamp(base::TimePoint newTimeOutTimestamp) {
  timeOutTimestamp = newTimeOutTimestamp;
  messageBus->Subscribe<TickMessages::EverySecond>(WhileOpen(), [this](const auto&) { Refresh(); });
  Refresh();
}

void TimeOutTextWidget::Refresh() {
  const auto remaining = std::chrono::duration_cast<std::chrono::seconds>(timeOutTimestamp - serverClock->UtcServer());
  const auto seconds = std::max<std::int64_t>(remaining.count(), 0);
  l10n->SetText(ContentTextfield.Get(), key, {std::to_string(seconds)});
  if (seconds == 0) messageBus->UnsubscribeAll(WhileOpen());
}

}  // namespace shell
