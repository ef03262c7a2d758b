#include "service/alarms.h"

#include "base/log.h"

namespace service {

Alarm Alarms::After(base::Duration delay, std::function<void()> work) {
  auto alarm = std::make_shared<std::function<void()>>(std::move(work));
  waiting.emplace(clock.SinceStart() + delay, alarm);
  return alarm;
}

bool Alarms::Ring() {
  bool rang = false;
  while (!waiting.empty() && waiting.begin()->first <= clock.SinceStart()) {
    const auto alarm = waiting.extract(waiting.begin()).mapped().lock();
    if (!alarm) continue;
    rang = true;
    base::RunLogged(*alarm, "Service");
  }
  return rang;
}

}  // namespace service
