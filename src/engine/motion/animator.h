#pragma once

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "base/event.h"
#include "engine/motion/animator_file.h"
#include "engine/nodes/component.h"

namespace engine {

// The events that a file's clips and states send while they play, and their listeners.
class AnimationEvents {
 public:
  // The handler may take the event's text. An event that the file never sends is an error here, when the view loads: a
  // flow that waits for it would hang.
  template <class Handler>
  void On(std::string_view event, const base::Owner& owner, Handler handler) {
    if (!GetFile().Sends(event)) FailFor("event", event);
    Listen(Moment::Call, event, owner, std::move(handler));
  }

 protected:
  ~AnimationEvents() = default;
  virtual const AnimatorFile& GetFile() const = 0;

  // An event that a clip or state calls by its name, or a state's begin or end.
  enum class Moment { Call, Enter, Leave };

  [[noreturn]] void FailFor(std::string_view kind, std::string_view name) const;
  template <class Handler>
  void Listen(Moment moment, std::string_view name, const base::Owner& owner, Handler handler) {
    if constexpr (std::is_invocable_v<Handler, const std::string&>) {
      EventFor(moment, name).Subscribe(owner, std::move(handler));
    } else {
      EventFor(moment, name).Subscribe(owner, [handler = std::move(handler)](const std::string&) { handler(); });
    }
  }
  void Send(Moment moment, std::string_view name, const std::string& text = {}) const;

 private:
  using TextEvent = base::Event<const std::string&>;
  TextEvent& EventFor(Moment moment, std::string_view name);

  // Shared, so that an event that is being raised outlives this object.
  std::array<std::map<std::string, std::shared_ptr<TextEvent>, std::less<>>, 3> listeners;
};

// Leads a node and what is below it through the states of an animator file. Disabled and enabled again, it begins at
// the first state; parameters keep their values, except for unused triggers.
class Animator final : public Component, public AnimationEvents {
 public:
  Animator() { UpdateEveryFrame(); }

  // file="SpinScreen"
  void Configure(Attributes& attributes);

  void SetTrigger(std::string_view name) { Value(name, AnimatorFile::ParameterKind::Trigger) = 1; }
  void ResetTrigger(std::string_view name) { Value(name, AnimatorFile::ParameterKind::Trigger) = 0; }
  void SetBool(std::string_view name, bool value) { Value(name, AnimatorFile::ParameterKind::Bool) = value; }
  bool GetBool(std::string_view name) { return Value(name, AnimatorFile::ParameterKind::Bool) != 0; }
  void SetInteger(std::string_view name, int value) { Value(name, AnimatorFile::ParameterKind::Int) = value; }

  // A state that the file lacks is an error.
  template <class Handler>
  void OnEnter(std::string_view state, const base::Owner& owner, Handler handler) {
    if (!file->FindState(state)) FailFor("state", state);
    Listen(Moment::Enter, state, owner, std::move(handler));
  }
  template <class Handler>
  void OnLeave(std::string_view state, const base::Owner& owner, Handler handler) {
    if (!file->FindState(state)) FailFor("state", state);
    Listen(Moment::Leave, state, owner, std::move(handler));
  }

  const std::string& GetState(std::size_t layer = 0) const;

 private:
  struct Layer {
    const AnimatorFile::Layer* data;
    std::vector<ClipPlayback::Bound> clips;
    ClipPlayback playback;
    std::size_t state = 0;
  };

  const AnimatorFile& GetFile() const override { return *file; }
  int& Value(std::string_view name, AnimatorFile::ParameterKind kind);

  void OnEnabled() override;
  void OnUpdate() override;
  void OnDisabled() override;

  void Update(Layer& layer);
  bool Follow(Layer& layer, const std::vector<AnimatorFile::Transition>& transitions, bool fromAnywhere);
  bool Holds(const AnimatorFile::Condition& condition) const;
  void Enter(Layer& layer, std::size_t state);

  const AnimatorFile* file = nullptr;
  std::vector<int> values;
  std::vector<Layer> layers;
  bool running = false;
};

// Plays single clips of an animator file by their names.
class ClipPlayer final : public Component, public AnimationEvents {
 public:
  ClipPlayer() { UpdateEveryFrame(); }

  // file="Popup"
  void Configure(Attributes& attributes);

  bool Has(std::string_view clip) const { return file->FindClip(clip); }
  // In seconds; a clip that the file lacks is an error.
  float GetLength(std::string_view clip) const;
  // From the start, in place of what plays. `done` runs once: when the clip is over, or earlier when another one takes
  // its place or this component is disabled.
  void Play(std::string_view clip, std::function<void()> done = nullptr);
  void Stop();

 private:
  const AnimatorFile& GetFile() const override { return *file; }
  void OnUpdate() override;
  void OnDisabled() override;
  void Finish();

  const AnimatorFile* file = nullptr;
  std::map<std::string, ClipPlayback::Bound, std::less<>> clips;
  ClipPlayback playback;
  std::function<void()> whenDone;
};

}  // namespace engine
