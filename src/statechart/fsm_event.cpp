#include "statechart/fsm_event.h"

#include <atomic>

#include "statechart/chart.h"

namespace statechart {
namespace {

std::atomic<int> lastId{0};

}  // namespace

FsmEvent::FsmEvent(std::string eventName) : id(++lastId), name(std::move(eventName)) {}

FsmEvent::FsmEvent(std::shared_ptr<FsmEvent> original, std::any eventData, DataText eventText)
    : id(original->id),
      name(original->name),
      data(std::move(eventData)),
      dataText(eventText),
      root(original->root ? original->root : std::move(original)) {}

std::string FsmEvent::ToString() const {
  return (name.empty() ? "event_" + std::to_string(id) : name) + (dataText ? dataText(data) : "");
}

void FsmEvent::Trigger() {
  const FsmEvent& original = root ? *root : *this;
  if (disposed || original.disposed) {
    throw FsmError("Can't trigger, event is disposed (" + original.ToString() + ")");
  }
  // By index: the list may grow meanwhile, since a chart may build another one.
  const auto& all = original.users;
  for (std::size_t index = 0; index < all.size(); ++index) {
    const EventUser& user = *all[index];
    if (!user.chart->IsStarted()) continue;
    user.chart->Trigger({this, &user,
                         root ? std::shared_ptr<const IFsmActiveEvent>{shared_from_this()}
                              : std::shared_ptr<const IFsmActiveEvent>{std::shared_ptr<void>{}, this}});
  }
}

std::shared_ptr<IFsmEvent> FsmEvent::CopyWith(std::any newData, DataText newText) {
  return std::make_shared<FsmEvent>(shared_from_this(), std::move(newData), newText);
}

void FsmEvent::Dispose() {
  if (disposed) return;
  disposed = true;
  for (const EventUser* user : std::exchange(users, {})) user->chart->Dispose();
}

void FsmEvent::AddUser(EventUser& user) {
  users.push_back(&user);
}

void FsmEvent::RemoveUser(EventUser& user) {
  std::erase(users, &user);
}

}  // namespace statechart
