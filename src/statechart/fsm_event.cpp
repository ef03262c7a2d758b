#include "statechart/fsm_event.h"

#include <atomic>

#include "statechart/chart.h"

namespace statechart {
namespace {

std::atomic<int> lastId{0};

}  // namespace

FsmEvent::FsmEvent(std::string eventName) : id(++lastId), name(std::move(eventName)) {}

FsmEvent::FsmEvent(std::shared_ptr<FsmEvent> original, std::any eventData, std::string dataSuffix)
    : id(original->id),
      name(original->name),
      suffix(std::move(dataSuffix)),
      data(std::move(eventData)),
      root(original->root ? original->root : std::move(original)) {}

std::string FsmEvent::ToString() const {
  return (name.empty() ? "event_" + std::to_string(id) : name) + suffix;
}

void FsmEvent::Trigger() {
  if (disposed) throw FsmError("Can't trigger, event is disposed (" + ToString() + ")");
  const auto self = shared_from_this();
  // The list may grow while it is walked: a chart may build another one.
  const auto& charts = root ? root->users : users;
  for (std::size_t index = 0; index < charts.size(); ++index) {
    const auto chart = charts[index].lock();
    if (chart && chart->IsStarted()) chart->Trigger(self);
  }
}

std::shared_ptr<IFsmEvent> FsmEvent::CopyWith(std::any newData, std::string newSuffix) {
  return std::make_shared<FsmEvent>(shared_from_this(), std::move(newData), std::move(newSuffix));
}

void FsmEvent::Dispose() {
  if (disposed) return;
  disposed = true;
  const auto charts = users;
  for (const auto& user : charts) {
    if (const auto chart = user.lock()) chart->Dispose();
  }
  users.clear();
}

void FsmEvent::AddUser(Chart& chart) {
  for (const auto& user : users) {
    if (user.lock().get() == &chart) return;
  }
  users.push_back(chart.weak_from_this());
}

void FsmEvent::RemoveUser(Chart& chart) {
  // A chart that is being destroyed can no longer be locked; its place goes too.
  std::erase_if(users, [&](const auto& user) {
    const auto known = user.lock();
    return !known || known.get() == &chart;
  });
}

}  // namespace statechart
