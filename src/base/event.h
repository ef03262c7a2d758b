#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "base/owner.h"

namespace base {

// Calls its subscribers when it is raised. A handler ends with its owner. Subscribing or unsubscribing while the event
// is raised takes effect the next time.
template <class... Arguments>
class Event {
 public:
  using Handler = std::function<void(Arguments...)>;

  Event() = default;
  Event(const Event&) = delete;
  Event& operator=(const Event&) = delete;
  ~Event() { Clear(); }

  void Subscribe(const Owner& owner, Handler handler) {
    auto changed = Copy();
    changed->push_back(std::make_shared<Subscription>(*this, owner, std::move(handler)));
    subscriptions = std::move(changed);
  }
  void Unsubscribe(const Owner& owner) {
    RemoveIf([&owner](const Subscription& subscription) { return subscription.owner == &owner; });
  }
  void Clear() {
    RemoveIf([](const Subscription&) { return true; });
  }
  bool IsEmpty() const { return !subscriptions || subscriptions->empty(); }

  void Raise(Arguments... arguments) const {
    const auto now = subscriptions;
    if (!now) return;
    for (const auto& subscription : *now) {
      if (!subscription->ownerEnded) subscription->handler(arguments...);
    }
  }

 private:
  struct Subscription final : Owned {
    Subscription(Event& subscribedEvent, const Owner& subscriber, Handler function)
        : Owned(subscriber), event(&subscribedEvent), owner(&subscriber), handler(std::move(function)) {}
    void OnOwnerEnded() override {
      ownerEnded = true;
      if (event) event->RemoveIf([this](const Subscription& other) { return this == &other; });
    }
    Event* event;
    const Owner* owner;
    Handler handler;
    bool ownerEnded = false;
  };
  using List = std::vector<std::shared_ptr<Subscription>>;

  std::shared_ptr<List> Copy() const {
    return subscriptions ? std::make_shared<List>(*subscriptions) : std::make_shared<List>();
  }

  template <class Condition>
  void RemoveIf(Condition condition) {
    if (IsEmpty()) return;
    auto changed = Copy();
    std::erase_if(*changed, [&condition](const auto& subscription) {
      if (!condition(*subscription)) return false;
      subscription->event = nullptr;
      return true;
    });
    subscriptions = std::move(changed);
  }

  // Replaced as a whole, so that raising needs no copy.
  std::shared_ptr<const List> subscriptions;
};

}  // namespace base
