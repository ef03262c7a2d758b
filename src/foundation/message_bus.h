#pragma once

#include <concepts>
#include <cstring>
#include <functional>
#include <memory>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "base/container.h"
#include "base/error.h"
#include "base/owner.h"
#include "foundation/main_thread_dispatcher.h"

namespace foundation {

// Marks the small records that travel on the bus:
//   struct AppMessages { struct Pause : IBusMessage { bool IsPaused = false; }; };
struct IBusMessage {};

template <class T>
concept BusMessage = std::derived_from<T, IBusMessage>;

// Thrown when several handlers failed, with their errors in the order in which they occurred.
class AggregateError : public base::Error {
 public:
  explicit AggregateError(std::vector<std::exception_ptr> occurred);
  std::vector<std::exception_ptr> Errors;
};

// A handler that can be compared: two are equal when they call the same function on the same object.
class BusAction {
 public:
  virtual ~BusAction() = default;
  virtual void Call(const IBusMessage& message) const = 0;
  virtual bool Equals(const BusAction& other) const = 0;
};

// Carries notifications between services, flows and screens that don't know each other. Publish() calls all subscribers
// to the type of the message before it returns. Subscriptions end with their subscriber.
//   messageBus->Subscribe(*this, &HomeScreenPresenter::OnLanguageChanged);
//   messageBus->Subscribe<AppMessages::Pause>(*this, [this](const auto& message) { ... });
//   messageBus->Publish(AppMessages::Pause{.IsPaused = true});
class IMessageBus {
 public:
  virtual ~IMessageBus() = default;

  // Throws what a handler threw, after all were called; an AggregateError when several failed.
  template <BusMessage T>
  void Publish(const T& message) {
    Deliver(typeid(T), message);
  }
  // From any thread. On the main thread it delivers at once, unless posted work is waiting.
  template <BusMessage T>
  void PublishOnMainThread(T message) {
    DeliverOnMainThread(typeid(T), std::make_shared<const T>(std::move(message)));
  }

  template <BusMessage T, class Function>
  void Subscribe(const base::Owner& subscriber, Function function) {
    Add(typeid(T), subscriber, MakeAction<T>(std::move(function)));
  }
  template <class Subscriber, class Class, BusMessage T>
    requires std::derived_from<Subscriber, Class>
  void Subscribe(Subscriber& subscriber, void (Class::*function)(const T&)) {
    Add(typeid(T), subscriber, MakeAction<T>(Bound<Class, T>{&subscriber, function}));
  }

  template <BusMessage T, class Function>
  void Unsubscribe(const base::Owner& subscriber, Function function) {
    Remove(typeid(T), subscriber, *MakeAction<T>(std::move(function)));
  }
  template <class Subscriber, class Class, BusMessage T>
    requires std::derived_from<Subscriber, Class>
  void Unsubscribe(Subscriber& subscriber, void (Class::*function)(const T&)) {
    Remove(typeid(T), subscriber, *MakeAction<T>(Bound<Class, T>{&subscriber, function}));
  }
  virtual void UnsubscribeAll(const base::Owner& subscriber) = 0;
  virtual void DisposeAllSubscriptions() = 0;

  // Sees every message before it is delivered.
  std::function<void(std::type_index, const IBusMessage&)> OnAnyPublish;

 protected:
  virtual void Deliver(std::type_index type, const IBusMessage& message) = 0;
  virtual void DeliverOnMainThread(std::type_index type, std::shared_ptr<const IBusMessage> message) = 0;
  virtual void Add(std::type_index type, const base::Owner& subscriber, std::shared_ptr<const BusAction> action) = 0;
  virtual void Remove(std::type_index type, const base::Owner& subscriber, const BusAction& action) = 0;

 private:
  template <class Class, class T>
  struct Bound {
    Class* object;
    void (Class::*function)(const T&);
    void operator()(const T& message) const { (object->*function)(message); }
    bool operator==(const Bound&) const = default;
  };

  template <class T, class Function>
  class Action final : public BusAction {
   public:
    explicit Action(Function called) : function(std::move(called)) {}
    void Call(const IBusMessage& message) const override { function(static_cast<const T&>(message)); }
    bool Equals(const BusAction& other) const override {
      const auto* same = dynamic_cast<const Action*>(&other);
      return same && IsSame(function, same->function);
    }

   private:
    // Lambdas can't be compared, so those from the same place in the code with the same captured bytes count as equal.
    static bool IsSame(const Function& left, const Function& right) {
      if constexpr (std::equality_comparable<Function>) {
        return left == right;
      } else if constexpr (std::is_empty_v<Function>) {
        return true;
      } else if constexpr (std::has_unique_object_representations_v<Function>) {
        return std::memcmp(&left, &right, sizeof(Function)) == 0;
      } else {
        return false;
      }
    }
    Function function;
  };

  template <class T, class Function>
  static std::shared_ptr<const BusAction> MakeAction(Function function) {
    return std::make_shared<Action<T, Function>>(std::move(function));
  }
};

class MessageBus final : public IMessageBus {
 public:
  void UnsubscribeAll(const base::Owner& subscriber) override;
  void DisposeAllSubscriptions() override { registeredMessages.clear(); }

 private:
  // The actions of one subscriber for one type of message.
  struct ActionList final : base::Owned {
    ActionList(MessageBus& messageBus, std::type_index messageType, const base::Owner& subscribingOwner)
        : Owned(subscribingOwner), bus(messageBus), type(messageType), subscriber(&subscribingOwner) {}
    void OnOwnerEnded() override;

    MessageBus& bus;
    std::type_index type;
    const base::Owner* subscriber;
    bool subscriberEnded = false;
    // Replaced as a whole, so that a delivery under way keeps the old ones.
    using Actions = std::vector<std::shared_ptr<const BusAction>>;
    std::shared_ptr<const Actions> actions = std::make_shared<Actions>();
  };

  // All subscribers to one type of message, in the order of delivery. A new one takes the place that was freed last.
  class SubscriberTable {
   public:
    using Places = std::vector<std::shared_ptr<ActionList>>;
    std::shared_ptr<const Places> GetPlaces() const { return places; }
    ActionList* Find(const base::Owner& subscriber) const;
    void Add(std::shared_ptr<ActionList> list);
    void Remove(const ActionList& list);
    bool IsEmpty() const { return freePlaces.size() == places->size(); }

   private:
    std::shared_ptr<const Places> places = std::make_shared<Places>();
    std::vector<std::size_t> freePlaces;
  };

  void Deliver(std::type_index type, const IBusMessage& message) override;
  void DeliverOnMainThread(std::type_index type, std::shared_ptr<const IBusMessage> message) override;
  void Add(std::type_index type, const base::Owner& subscriber, std::shared_ptr<const BusAction> action) override;
  void Remove(std::type_index type, const base::Owner& subscriber, const BusAction& action) override;

  base::Inject<IMainThreadDispatcher> mainThreadDispatcher;
  std::unordered_map<std::type_index, SubscriberTable> registeredMessages;
};

}  // namespace foundation
