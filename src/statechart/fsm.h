#pragma once

#include <any>
#include <boost/describe.hpp>
#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/error.h"
#include "base/event.h"
#include "base/json.h"
#include "base/task.h"

// Hierarchical statecharts: how a chart is described, run and watched.
//
//   auto chart = domain.CreateFsm([&](const FsmCreateArgs& args) {
//     IFsmEditor& editor = args.Editor;
//     auto& loading = editor.State("loading");
//     auto& ready = editor.State("ready");
//     editor.Initial().Transition().Target(loading);
//     loading.Do([this] { return Load(); });        // a member coroutine
//     loading.Transition().Target(ready);           // when the loading is done
//     loading.Event(failedEvent).Effect([this] { Report(); }).Target(loading);
//   });
//   chart->Start();
namespace statechart {

class IFsm;
class IFsmDomain;
class IFsmEditor;
class IFsmStateEditor;

// Thrown for a chart that is described wrongly, and when a disposed chart or event is used.
class FsmError : public base::Error {
 public:
  using Error::Error;
};

// An event on its way through a chart, with the data that it was triggered with.
class IFsmActiveEvent {
 public:
  virtual ~IFsmActiveEvent() = default;
  virtual std::string ToString() const = 0;
  virtual int GetId() const = 0;

  // The data, or a default T when there is none or it has another type.
  template <class T>
  T Data() const {
    const T* data = std::any_cast<T>(GetData());
    return data ? *data : T{};
  }

 protected:
  virtual const std::any* GetData() const = 0;
};

// Something that may happen. Triggering hands it to every started chart of the domain that has a transition on it.
class IFsmEvent {
 public:
  virtual ~IFsmEvent() = default;
  virtual std::string ToString() const = 0;
  // Equal for an event and all its copies with data.
  virtual int GetId() const = 0;

  virtual void Trigger() = 0;
  template <class T>
  void Trigger(T data) {
    const auto copy = WithData(std::move(data));
    // Without a copy it comes too late, which Trigger() logs.
    copy ? copy->Trigger() : Trigger();
  }
  // The same event carrying data; null when this was bound to work that is over.
  template <class T>
  std::shared_ptr<IFsmEvent> WithData(T data) {
    // A string literal is stored as a std::string, the type that callbacks ask for.
    using Stored = std::conditional_t<std::is_same_v<T, const char*>, std::string, T>;
    return CopyWith(Stored(std::move(data)), &SuffixOf<Stored>);
  }

  // Makes the data's text, which only logs need.
  using DataText = std::string (*)(const std::any& data);
  // Does the work of WithData().
  virtual std::shared_ptr<IFsmEvent> CopyWith(std::any data, DataText text) = 0;

  // Also disposes every chart that has a transition on it.
  virtual void Dispose() = 0;

 private:
  template <class T>
  static std::string SuffixOf(const std::any& stored);
};

// A name for one event of a domain, by which separate classes get the same event.
class IFsmGuid {
 public:
  virtual ~IFsmGuid() = default;
  virtual const std::string& GetId() const = 0;
  // Retires the name and disposes its event.
  virtual void Dispose() = 0;
};

// What a guard, an effect or an entry action may want to know.
struct FsmArgs {
  // The event being processed; null during the start, and when the chart goes on because work has finished.
  std::shared_ptr<const IFsmActiveEvent> Event;

  template <class T>
  T Data() const {
    return Event ? Event->Data<T>() : T{};
  }
};

// A piece of a state's work that is under way.
class IFsmBaseDoActivity {
 public:
  virtual ~IFsmBaseDoActivity() = default;

  // Raised when all the state's work is done, when the state is left before that, and when this piece is done.
  base::Event<> CompleteEvent;
  base::Event<> AbortEvent;
  base::Event<> SingleCompleteEvent;

  // An event for callbacks that may come late: once this work is over, it triggers nothing.
  virtual std::shared_ptr<IFsmEvent> Bind(IFsmEvent& event) = 0;
};

// Work that reports its own end, from any thread.
class IFsmDoActivity : public IFsmBaseDoActivity {
 public:
  virtual void Complete() = 0;
};

struct FsmDoArgs : FsmArgs {
  std::shared_ptr<IFsmDoActivity> Activity;
};

struct FsmCreateArgs {
  IFsmEditor& Editor;
  IFsmDomain& Domain;
};
using FsmCreateDelegate = std::function<void(const FsmCreateArgs& args)>;

// Starts the routines of a chart, so that the implementation can stop them all.
class IFsmCoroutineRunner {
 public:
  virtual ~IFsmCoroutineRunner() = default;
  virtual base::Routine StartCoroutine(const std::function<base::Routine()>& routine) = 0;
};

// The callbacks of a chart, as it stores them.
using FsmAction = std::function<void(const FsmArgs&)>;
using FsmGuard = std::function<bool(const FsmArgs&)>;
struct FsmDoCall {
  std::function<void(const FsmDoArgs&)> Call;
  std::function<base::Routine(const FsmDoArgs&)> Coroutine;
  std::function<base::Task<>(const FsmDoArgs&)> Task;
};

// Callbacks may take the arguments or leave them out.
template <class Result, class Callback>
std::function<Result(const FsmArgs&)> WithArgs(Callback callback) {
  if constexpr (std::is_invocable_v<Callback, const FsmArgs&>) {
    return callback;
  } else {
    return [callback = std::move(callback)](const FsmArgs&) { return callback(); };
  }
}

class IFsmVertexEditor;

class IFsmTransitionEditor {
 public:
  virtual ~IFsmTransitionEditor() = default;
  // All conditions must hold.
  template <class Callback>
  IFsmTransitionEditor& Condition(Callback callback) {
    return AddCondition(WithArgs<bool>(std::move(callback)));
  }
  template <class Callback>
  IFsmTransitionEditor& Effect(Callback callback) {
    return AddEffect(WithArgs<void>(std::move(callback)));
  }
  virtual IFsmTransitionEditor& Target(IFsmVertexEditor& vertex) = 0;
  // Keeps the event until another state can take it.
  virtual void Defer() = 0;

 protected:
  virtual IFsmTransitionEditor& AddCondition(FsmGuard guard) = 0;
  virtual IFsmTransitionEditor& AddEffect(FsmAction effect) = 0;
};

class IFsmVertexEditor {
 public:
  virtual ~IFsmVertexEditor() = default;
  // Needs no event: a state takes it as soon as it is done, a pseudo-state at once.
  virtual IFsmTransitionEditor& Transition() = 0;
};

class IFsmStateEditor : public IFsmVertexEditor {
 public:
  virtual IFsmTransitionEditor& Event(IFsmEvent& event) = 0;
  virtual IFsmTransitionEditor& Events(const std::vector<std::reference_wrapper<IFsmEvent>>& events) = 0;

  template <class Callback>
  IFsmStateEditor& Entry(Callback callback) {
    return AddEntry(WithArgs<void>(std::move(callback)));
  }
  template <class Callback>
  IFsmStateEditor& Exit(Callback callback) {
    return AddExit(WithArgs<void>(std::move(callback)));
  }

  // The state's work: a callback that returns a Task or a Routine, or one that takes the activity (or the arguments)
  // and completes it itself. With several, the state is done when all are.
  template <class Callback>
  IFsmStateEditor& Do(Callback callback) {
    return AddDo(AdaptDo(std::move(callback)));
  }

  // The editor for the inside of the state.
  virtual IFsmEditor& Nest() = 0;
  // The same, open until the state is first entered, for another class to fill.
  virtual FsmCreateArgs SubFsm() = 0;

 protected:
  virtual IFsmStateEditor& AddEntry(FsmAction action) = 0;
  virtual IFsmStateEditor& AddExit(FsmAction action) = 0;
  virtual IFsmStateEditor& AddDo(FsmDoCall call) = 0;

 private:
  template <class Callback>
  static FsmDoCall AdaptDo(Callback callback) {
    using Activity = const std::shared_ptr<IFsmDoActivity>&;
    if constexpr (std::is_invocable_v<Callback, const FsmDoArgs&>) {
      return KindOf<std::invoke_result_t<Callback, const FsmDoArgs&>>(std::move(callback));
    } else if constexpr (std::is_invocable_v<Callback, Activity>) {
      return KindOf<std::invoke_result_t<Callback, Activity>>(
          [callback = std::move(callback)](const FsmDoArgs& args) { return callback(args.Activity); });
    } else {
      static_assert(!std::is_void_v<std::invoke_result_t<Callback>>, "This work could never say that it is done");
      return KindOf<std::invoke_result_t<Callback>>(
          [callback = std::move(callback)](const FsmDoArgs&) { return callback(); });
    }
  }

  template <class Result, class Callback>
  static FsmDoCall KindOf(Callback callback) {
    if constexpr (std::is_same_v<Result, base::Routine>) {
      return {nullptr, std::move(callback), nullptr};
    } else if constexpr (std::is_void_v<Result>) {
      return {std::move(callback), nullptr, nullptr};
    } else {
      return {nullptr, nullptr, std::move(callback)};
    }
  }
};

// Builds a chart or the inside of a state. Names appear in error messages and telemetry.
class IFsmEditor {
 public:
  virtual ~IFsmEditor() = default;
  virtual IFsmStateEditor& State(std::string name = {}) = 0;
  virtual IFsmVertexEditor& Initial(std::string name = {}) = 0;
  // Ends the region that it is in; at the top, the chart.
  virtual IFsmVertexEditor& Final(std::string name = {}) = 0;
  // Enters all its targets.
  virtual IFsmVertexEditor& Fork(std::string name = {}) = 0;
  // Waits for all transitions that lead into it.
  virtual IFsmVertexEditor& Join(std::string name = {}) = 0;
  // Takes the first branch whose conditions hold, else the one without conditions.
  virtual IFsmVertexEditor& Choice(std::string name) = 0;
};

enum class FsmTerminationReason {
  AsyncDoActivity,
  TerminateVertex,
  CoroutineDoActivity,
  DoActivityCompletion,
  EventTrigger,
  Start,
  CoroutineMoveNext
};
BOOST_DESCRIBE_ENUM(FsmTerminationReason, AsyncDoActivity, TerminateVertex, CoroutineDoActivity, DoActivityCompletion,
                    EventTrigger, Start, CoroutineMoveNext)

using FsmActiveEvents = std::vector<std::shared_ptr<const IFsmActiveEvent>>;

struct FsmEndArgs {
  IFsm& Fsm;
  // The events that the chart still held: the deferred ones and, after an exception, those in the queue.
  FsmActiveEvents ResidualEvents;
};

struct FsmTerminateArgs : FsmEndArgs {
  // Null when a choice had no branch to take.
  std::exception_ptr Exception;
  FsmTerminationReason Reason;
};

class IFsmLogger {
 public:
  virtual ~IFsmLogger() = default;
  virtual void Log(const std::string& line) = 0;
  virtual void LogWarning(const std::string& line) = 0;
  virtual void LogError(const std::string& line) = 0;
};

// What a chart writes about itself. Silent at -1; 1 writes errors, 2 also transitions, up to 6 for every step.
class IFsmTelemetry {
 public:
  virtual ~IFsmTelemetry() = default;
  virtual void SetLogLevel(int level) = 0;
  // The prefix of each line; none when empty.
  virtual void SetLogCategory(std::string category) = 0;
  virtual void AddLogger(std::shared_ptr<IFsmLogger> logger) = 0;
};

class IFsm {
 public:
  virtual ~IFsm() = default;

  // Raised when the chart reaches its end, when it is stopped, and when it fails. It can be started again afterwards.
  base::Event<const FsmEndArgs&> FinishEvent;
  base::Event<const FsmEndArgs&> StopEvent;
  base::Event<const FsmTerminateArgs&> TerminateEvent;

  virtual std::vector<IFsmEvent*> GetEvents() const = 0;
  virtual IFsmTelemetry& GetTelemetry() = 0;
  virtual bool IsStarted() const = 0;

  virtual void Start() = 0;
  // Runs no exit actions. Returns the deferred events.
  virtual FsmActiveEvents Stop() = 0;
  virtual void Dispose() = 0;
};

// Makes charts and the events that they share. A chart ends when its last owner releases it, or with the domain.
class IFsmDomain {
 public:
  virtual ~IFsmDomain() = default;
  virtual std::shared_ptr<IFsm> CreateFsm(const FsmCreateDelegate& create, IFsmCoroutineRunner* runner = nullptr) = 0;
  virtual IFsmEvent& CreateEvent(std::string name = {}) = 0;
  // The event of that id, made when first asked for.
  virtual IFsmEvent& CreateEvent(IFsmGuid& guid, std::string name = {}) = 0;
  // One id for each name and scope; null is a scope of its own.
  virtual IFsmGuid& CreateGuid(const std::string& uniqueName, const void* scope = nullptr) = 0;
};

template <class T>
std::string IFsmEvent::SuffixOf(const std::any& stored) {
  const T& data = *std::any_cast<T>(&stored);
  if constexpr (std::is_same_v<T, bool>) {
    return std::string{"(bool:"} + (data ? "true)" : "false)");
  } else if constexpr (std::is_integral_v<T>) {
    return "(integer:" + std::to_string(data) + ")";
  } else if constexpr (std::is_floating_point_v<T>) {
    return "(number:" + std::to_string(data) + ")";
  } else if constexpr (std::is_convertible_v<T, std::string_view>) {
    return "(" + std::string{std::string_view{data}} + ")";
  } else if constexpr (requires { data.ToText(); }) {
    return "(" + data.ToText() + ")";
  } else {
    return "(" + base::ToJson(data, {.enumerationsByName = true}) + ")";
  }
}

}  // namespace statechart
