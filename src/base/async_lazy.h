#pragma once

#include <functional>
#include <optional>
#include <stop_token>

#include "base/task.h"

namespace base {

// A value that is made when it is first asked for, and that all callers share. Setting it from outside resumes everyone
// who waits and cancels the work. Lives on the main thread.
template <class T>
class AsyncLazy : public Owner {
 public:
  using Factory = std::function<Task<T>(std::stop_token)>;

  explicit AsyncLazy(Factory factory) : valueFactory(std::move(factory)) {
    if (!valueFactory) throw Error("valueFactory is missing");
  }

  bool HasValue() const { return value.has_value(); }
  const T& Value() const {
    if (!value) throw Error("Value not created yet");
    return *value;
  }
  void SetValue(T newValue) {
    value = std::move(newValue);
    cancellation.request_stop();
    // Last, since a resumed caller may destroy this object.
    if (shared) shared->TrySetResult(*value);
  }

  // A failure stays: later callers get it too, until the value is set.
  Task<T> GetValueAsync() {
    if (value) return Task<T>::FromResult(*value);
    if (!shared) {
      shared = std::make_shared<TaskSource<T>>();
      Produce().Forget();
    }
    return shared->GetTask();
  }

 private:
  Task<> Produce() {
    try {
      T produced = co_await valueFactory(cancellation.get_token());
      if (!value) SetValue(std::move(produced));
    } catch (...) {
      const auto waiting = shared;
      waiting->TrySetError(std::current_exception());
    }
  }

  Factory valueFactory;
  std::stop_source cancellation;
  std::shared_ptr<TaskSource<T>> shared;
  std::optional<T> value;
};

// The same without a cancellation. Callers await the object itself: const T value = co_await lazy;
// Blocking work runs on a thread of its own.
template <class T>
class AbcAsyncLazy {
 public:
  explicit AbcAsyncLazy(std::function<T()> valueFactory)
      : startWork([valueFactory = std::move(valueFactory)] { return RunInBackground(valueFactory); }) {}
  explicit AbcAsyncLazy(std::function<Task<T>()> taskFactory) : startWork(std::move(taskFactory)) {}

  TaskAwaiter<T> operator co_await() {
    if (!work) work = startWork();
    return work->operator co_await();
  }

 private:
  std::function<Task<T>()> startWork;
  std::optional<Task<T>> work;
};

}  // namespace base
