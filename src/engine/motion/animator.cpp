#include "engine/motion/animator.h"

#include <algorithm>
#include <fmt/format.h>

#include "base/error.h"
#include "engine/nodes/node.h"
#include "engine/stage.h"
#include "engine/views/attributes.h"

namespace engine {

using Kind = AnimatorFile::ParameterKind;

void AnimationEvents::FailFor(std::string_view kind, std::string_view name) const {
  throw base::Error(fmt::format("The animator {} has no {} \"{}\"", GetFile().name, kind, name));
}

AnimationEvents::TextEvent& AnimationEvents::EventFor(Moment moment, std::string_view name) {
  auto& event = listeners[static_cast<std::size_t>(moment)][std::string{name}];
  if (!event) event = std::make_shared<TextEvent>();
  return *event;
}

void AnimationEvents::Send(Moment moment, std::string_view name, const std::string& text) const {
  const auto& named = listeners[static_cast<std::size_t>(moment)];
  const auto found = named.find(name);
  if (found == named.end()) return;
  const auto event = found->second;
  event->Raise(text);
}

void Animator::Configure(Attributes& attributes) {
  file = &GetStage().GetAnimators().Get(attributes.Text("file"));
  values.clear();
  for (const auto& parameter : file->parameters) values.push_back(parameter.value);
}

int& Animator::Value(std::string_view name, Kind kind) {
  const auto index = file->FindParameter(name);
  if (!index || file->parameters[*index].kind != kind) FailFor("such parameter", name);
  return values[*index];
}

const std::string& Animator::GetState(std::size_t layer) const {
  return file->layers[layer].states[layers[layer].state].name;
}

void Animator::OnEnabled() {
  if (!layers.empty()) return;
  for (const AnimatorFile::Layer& data : file->layers) {
    Layer& layer = layers.emplace_back();
    layer.data = &data;
    for (const auto& state : data.states) layer.clips.push_back(ClipPlayback::Bind(state.clip, GetNode()));
  }
}

// Starts here, not when it is enabled: callers may place the nodes in between, and clips move them from there.
void Animator::OnUpdate() {
  const bool starts = !std::exchange(running, true);
  for (Layer& layer : layers) {
    if (starts) {
      Enter(layer, 0);
    } else {
      Update(layer);
    }
    if (!running) return;
  }
}

void Animator::OnDisabled() {
  running = false;
  for (std::size_t index = 0; index < values.size(); ++index) {
    if (file->parameters[index].kind == Kind::Trigger) values[index] = 0;
  }
}

void Animator::Update(Layer& layer) {
  const std::size_t state = layer.state;
  layer.playback.Advance(GetStage().GetClock().DeltaTime(),
                         [this](const Clip::Event& event) { Send(Moment::Call, event.call, event.text); });
  if (!running || layer.state != state) return;
  if (Follow(layer, layer.data->fromAnywhere, true)) return;
  Follow(layer, layer.data->states[state].transitions, false);
}

bool Animator::Holds(const AnimatorFile::Condition& condition) const {
  using Test = AnimatorFile::Condition::Test;
  const int value = values[condition.parameter];
  switch (condition.test) {
    case Test::Is:
      return value != 0;
    case Test::IsNot:
      return value == 0;
    case Test::Equals:
      return value == condition.value;
    case Test::Greater:
      return value > condition.value;
    case Test::Less:
      return value < condition.value;
  }
  return false;
}

bool Animator::Follow(Layer& layer, const std::vector<AnimatorFile::Transition>& transitions, bool fromAnywhere) {
  const auto isTrigger = [this](const AnimatorFile::Condition& condition) {
    return file->parameters[condition.parameter].kind == Kind::Trigger;
  };
  for (const AnimatorFile::Transition& transition : transitions) {
    if (transition.atEnd && !layer.playback.IsOver()) continue;
    const auto& conditions = transition.conditions;
    if (!std::all_of(conditions.begin(), conditions.end(), [this](const auto& one) { return Holds(one); })) continue;
    // Otherwise a transition from anywhere would restart its own state in every frame, as long as its condition holds.
    if (fromAnywhere && transition.state == layer.state &&
        std::none_of(conditions.begin(), conditions.end(), isTrigger)) {
      continue;
    }
    for (const auto& condition : conditions) {
      if (isTrigger(condition)) values[condition.parameter] = 0;
    }
    const AnimatorFile::State& left = layer.data->states[layer.state];
    for (const std::string& event : left.exit) Send(Moment::Call, event);
    Send(Moment::Leave, left.name);
    if (running) Enter(layer, transition.state);
    return true;
  }
  return false;
}

void Animator::Enter(Layer& layer, std::size_t state) {
  layer.state = state;
  layer.playback.Play(layer.clips[state]);
  const AnimatorFile::State& entered = layer.data->states[state];
  for (const std::string& event : entered.enter) Send(Moment::Call, event);
  Send(Moment::Enter, entered.name);
  if (entered.destroys) GetNode().Destroy();
}

void ClipPlayer::Configure(Attributes& attributes) {
  file = &GetStage().GetAnimators().Get(attributes.Text("file"));
}

float ClipPlayer::GetLength(std::string_view clip) const {
  const Clip* found = file->FindClip(clip);
  if (!found) FailFor("clip", clip);
  return found->length;
}

void ClipPlayer::Play(std::string_view clip, std::function<void()> done) {
  const Clip* found = file->FindClip(clip);
  if (!found) FailFor("clip", clip);
  auto bound = clips.find(clip);
  if (bound == clips.end()) bound = clips.emplace(clip, ClipPlayback::Bind(*found, GetNode())).first;
  Finish();
  whenDone = std::move(done);
  playback.Play(bound->second);
  if (!IsActiveAndEnabled()) Finish();
}

void ClipPlayer::Stop() {
  whenDone = nullptr;
  playback.Stop();
}

void ClipPlayer::OnUpdate() {
  playback.Advance(GetStage().GetClock().DeltaTime(),
                   [this](const Clip::Event& event) { Send(Moment::Call, event.call, event.text); });
  if (whenDone && playback.IsOver()) Finish();
}

void ClipPlayer::OnDisabled() {
  Finish();
}

void ClipPlayer::Finish() {
  if (const auto done = std::exchange(whenDone, nullptr)) done();
}

}  // namespace engine
