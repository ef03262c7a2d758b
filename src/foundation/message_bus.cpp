#include "foundation/message_bus.h"

#include <algorithm>

#include "base/log.h"

namespace foundation {
namespace {

std::string Join(const std::vector<std::exception_ptr>& errors) {
  std::string text = "Several handlers failed:";
  for (const auto& error : errors) text += " (" + base::MessageOf(error) + ")";
  return text;
}

}  // namespace

AggregateError::AggregateError(std::vector<std::exception_ptr> occurred)
    : Error(Join(occurred)), Errors(std::move(occurred)) {}

void MessageBus::ActionList::OnOwnerEnded() {
  subscriberEnded = true;
  const auto table = bus.registeredMessages.find(type);
  if (table != bus.registeredMessages.end()) table->second.Remove(*this);
}

MessageBus::ActionList* MessageBus::SubscriberTable::Find(const base::Owner& subscriber) const {
  for (const auto& list : *places) {
    if (list && list->subscriber == &subscriber) return list.get();
  }
  return nullptr;
}

void MessageBus::SubscriberTable::Add(std::shared_ptr<ActionList> list) {
  auto changed = std::make_shared<Places>(*places);
  if (freePlaces.empty()) {
    changed->push_back(std::move(list));
  } else {
    (*changed)[freePlaces.back()] = std::move(list);
    freePlaces.pop_back();
  }
  places = std::move(changed);
}

void MessageBus::SubscriberTable::Remove(const ActionList& list) {
  const auto isThis = [&list](const auto& other) { return other.get() == &list; };
  const auto place = std::find_if(places->begin(), places->end(), isThis);
  if (place == places->end()) return;
  const auto index = static_cast<std::size_t>(place - places->begin());
  auto changed = std::make_shared<Places>(*places);
  (*changed)[index] = nullptr;
  freePlaces.push_back(index);
  places = std::move(changed);
}

void MessageBus::Deliver(std::type_index type, const IBusMessage& message) {
  if (const auto observer = OnAnyPublish) observer(type, message);
  const auto table = registeredMessages.find(type);
  if (table == registeredMessages.end()) return;

  std::vector<std::exception_ptr> errors;
  const auto subscribers = table->second.GetPlaces();
  for (const auto& subscriber : *subscribers) {
    if (!subscriber) continue;
    const auto actions = subscriber->actions;
    for (const auto& action : *actions) {
      if (subscriber->subscriberEnded) break;
      try {
        action->Call(message);
      } catch (...) {
        errors.push_back(std::current_exception());
      }
    }
  }
  if (errors.size() == 1) std::rethrow_exception(errors.front());
  if (!errors.empty()) throw AggregateError{std::move(errors)};
}

void MessageBus::DeliverOnMainThread(std::type_index type, std::shared_ptr<const IBusMessage> message) {
  if (const auto observer = OnAnyPublish) observer(type, *message);
  mainThreadDispatcher->Post([this, type, message = std::move(message)] { Deliver(type, *message); });
}

void MessageBus::Add(std::type_index type, const base::Owner& subscriber, std::shared_ptr<const BusAction> action) {
  SubscriberTable& table = registeredMessages[type];
  ActionList* list = table.Find(subscriber);
  if (!list) {
    auto made = std::make_shared<ActionList>(*this, type, subscriber);
    list = made.get();
    table.Add(std::move(made));
  }
  const auto isSame = [&action](const auto& other) { return other->Equals(*action); };
  if (std::any_of(list->actions->begin(), list->actions->end(), isSame)) return;
  auto changed = std::make_shared<ActionList::Actions>(*list->actions);
  changed->push_back(std::move(action));
  list->actions = std::move(changed);
}

void MessageBus::Remove(std::type_index type, const base::Owner& subscriber, const BusAction& action) {
  const auto table = registeredMessages.find(type);
  if (table == registeredMessages.end()) return;
  ActionList* list = table->second.Find(subscriber);
  if (!list) return;
  auto changed = std::make_shared<ActionList::Actions>(*list->actions);
  std::erase_if(*changed, [&action](const auto& other) { return other->Equals(action); });
  list->actions = std::move(changed);
  if (!list->actions->empty()) return;
  table->second.Remove(*list);
  if (table->second.IsEmpty()) registeredMessages.erase(table);
}

void MessageBus::UnsubscribeAll(const base::Owner& subscriber) {
  for (auto& [type, table] : registeredMessages) {
    if (const ActionList* list = table.Find(subscriber)) table.Remove(*list);
  }
}

}  // namespace foundation
