#include "engine/motion/tween.h"

#include <algorithm>
#include <limits>
#include <vector>

#include "base/error.h"
#include "base/log.h"
#include "base/main_loop.h"

namespace engine {
namespace {

// The tweens of this thread that run by themselves, in the order in which they were made.
thread_local base::Link allTweens;

}  // namespace

// The work behind a Tween. It keeps itself alive while it runs; inside a sequence, the sequence keeps it.
class TweenWork : public std::enable_shared_from_this<TweenWork>, private base::Owned, private base::Waiter {
 public:
  explicit TweenWork(const base::Owner& workOwner) : base::Owned(workOwner), owner(&workOwner) {}
  virtual ~TweenWork() = default;

  Ease ease = Ease::OutQuad;
  float overshoot = UsualOvershoot;
  float delay = 0;
  int loops = 1;
  std::function<void()> onStart;
  std::function<void()> onStep;
  std::function<void()> onComplete;

  virtual float GetLength() const = 0;
  float GetWholeLength() const { return delay + GetLength() * static_cast<float>(loops); }
  const base::Owner* GetOwner() const { return owner; }
  bool IsActive() const { return !ended && !done; }

  void RunByItself() {
    keptAlive = shared_from_this();
    place.LinkBefore(allTweens);
    Play();
  }

  void RunInSequence() {
    if (inSequence) throw base::Error("A tween can stand in one sequence only");
    if (loops < 0) throw base::Error("An endless tween can't stand in a sequence");
    inSequence = true;
    StopRunningByItself();
  }

  void Play() {
    if (ended || inSequence || playing) return;
    playing = true;
    lastTime = Now();
    WaitForFrame();
  }

  void Pause() {
    playing = false;
    base::Waiter::Unlink();
  }

  void End() {
    ended = true;
    base::Owned::Release();
    StopRunningByItself();
  }

  void Complete() {
    if (ended || inSequence || loops < 0) return;
    const auto alive = shared_from_this();
    RunTo(std::numeric_limits<double>::infinity());
  }

  // Brings it to a time since its start, the delay included. The caller must keep it alive.
  void RunTo(double seconds) {
    if (ended || done || seconds < static_cast<double>(delay)) return;
    if (!Start()) return;
    const double length = static_cast<double>(GetLength());
    do {
      const double time = seconds - static_cast<double>(delay) - loop * length;
      const bool loopIsOver = time >= length;
      ShowShare(loopIsOver ? 1 : Eased(ease, static_cast<float>(time / length), overshoot));
      if (!ended && onStep) onStep();
      if (ended || !loopIsOver) return;
      if (++loop == loops) return Finish();
      ShowStart();
    } while (length > 0);
  }

  // Back to the values at its start, ready to run again.
  void Rewind() {
    loop = 0;
    done = false;
    if (started && !ended) ShowStart();
  }

 protected:
  virtual void Begin() {}
  virtual void ShowShare(float share) = 0;
  virtual void ShowStart() = 0;

 private:
  struct Place : base::Link {
    explicit Place(TweenWork& tweenWork) : work(tweenWork) {}
    TweenWork& work;
  };
  template <class Matches>
  friend void KillWhere(Matches matches);

  static double Now() { return base::MainLoop::Current().GetClock().Time(); }
  void WaitForFrame() { base::MainLoop::Current().WaitForNextFrame(*this); }
  void OnOwnerEnded() final { End(); }

  void StopRunningByItself() {
    Pause();
    place.Unlink();
    // May destroy this.
    std::exchange(keptAlive, nullptr);
  }

  void Fire() final {
    const auto alive = shared_from_this();
    // First, so that all tweens keep their order whatever the callbacks do.
    WaitForFrame();
    const double now = Now();
    elapsed += now - std::exchange(lastTime, now);
    base::RunLogged([this] { RunTo(elapsed); });
  }

  // False when the callback ended it.
  bool Start() {
    if (std::exchange(started, true)) return true;
    if (onStart) onStart();
    if (!ended) Begin();
    return !ended;
  }

  void Finish() {
    done = true;
    if (!inSequence) End();
    if (onComplete) onComplete();
  }

  const base::Owner* owner;
  Place place{*this};
  std::shared_ptr<TweenWork> keptAlive;
  double elapsed = 0;
  double lastTime = 0;
  int loop = 0;
  bool playing = false;
  bool inSequence = false;
  bool started = false;
  bool done = false;
  bool ended = false;
};

namespace {

// A single change.
class ChangeWork final : public TweenWork {
 public:
  ChangeWork(const base::Owner& owner, float seconds, std::function<Tween::Show()> beginChange)
      : TweenWork(owner), length(std::max(seconds, 0.0f)), begin(std::move(beginChange)) {}

  float GetLength() const override { return length; }

 private:
  void Begin() override { show = begin(); }
  void ShowShare(float share) override { show(share); }
  void ShowStart() override { show(0); }

  float length;
  std::function<Tween::Show()> begin;
  Tween::Show show;
};

class SequenceWork final : public TweenWork {
 public:
  explicit SequenceWork(const base::Owner& owner) : TweenWork(owner) { ease = Ease::Linear; }

  float GetLength() const override { return length; }

  void Add(float at, std::shared_ptr<TweenWork> tween, std::function<void()> call) {
    const auto later = std::find_if(steps.begin(), steps.end(), [at](const Step& step) { return step.at > at; });
    length = std::max(length, at + (tween ? tween->GetWholeLength() : 0));
    steps.insert(later, Step{at, std::move(tween), std::move(call)});
  }
  void Extend(float seconds) { length += seconds; }

 private:
  struct Step {
    float at;
    std::shared_ptr<TweenWork> tween;
    std::function<void()> call;
    bool called = false;
  };

  void ShowShare(float share) override {
    const double now = share == 1 ? static_cast<double>(length) : static_cast<double>(share * length);
    for (std::size_t index = 0; index < steps.size() && IsActive(); ++index) {
      Step& step = steps[index];
      if (static_cast<double>(step.at) > now) return;
      if (step.tween) {
        // At the end, rounding must not leave a tween unfinished.
        step.tween->RunTo(share == 1 ? std::numeric_limits<double>::infinity() : now - static_cast<double>(step.at));
      } else if (!std::exchange(step.called, true)) {
        step.call();
      }
    }
  }

  // Backwards, so that of several tweens that change the same thing, the first one's start value remains.
  void ShowStart() override {
    for (auto step = steps.rbegin(); step != steps.rend(); ++step) {
      step->called = false;
      if (step->tween) step->tween->Rewind();
    }
  }

  std::vector<Step> steps;
  float length = 0;
};

}  // namespace

template <class Matches>
void KillWhere(Matches matches) {
  // Ending one tween may end others.
  base::Link unseen;
  unseen.TakeAll(allTweens);
  while (!unseen.IsAlone()) {
    auto* place = static_cast<TweenWork::Place*>(unseen.After());
    place->LinkBefore(allTweens);
    if (matches(place->work)) place->work.End();
  }
}

void KillTweens(const base::Owner& owner) {
  KillWhere([&owner](const TweenWork& work) { return work.GetOwner() == &owner; });
}

void KillAllTweens() {
  KillWhere([](const TweenWork&) { return true; });
}

Color Between(Color from, Color to, float share) {
  const auto mix = [share](std::uint8_t a, std::uint8_t b) {
    return static_cast<std::uint8_t>(
        std::clamp(Between(static_cast<float>(a), static_cast<float>(b), share), 0.0f, 255.0f) + 0.5f);
  };
  return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

Tween::Tween(const base::Owner& owner, float seconds, std::function<Show()> begin)
    : work(std::make_shared<ChangeWork>(owner, seconds, std::move(begin))) {
  work->RunByItself();
}

bool Tween::IsActive() const {
  return work && work->IsActive();
}

Tween& Tween::SetEase(Ease ease, float overshoot) {
  work->ease = ease;
  work->overshoot = overshoot;
  return *this;
}

Tween& Tween::SetDelay(float seconds) {
  work->delay = seconds;
  return *this;
}

Tween& Tween::SetLoops(int count) {
  work->loops = count;
  return *this;
}

Tween& Tween::OnStart(std::function<void()> call) {
  work->onStart = std::move(call);
  return *this;
}

Tween& Tween::OnStep(std::function<void()> call) {
  work->onStep = std::move(call);
  return *this;
}

Tween& Tween::OnComplete(std::function<void()> call) {
  work->onComplete = std::move(call);
  return *this;
}

Tween& Tween::Pause() {
  if (work) work->Pause();
  return *this;
}

Tween& Tween::Play() {
  if (work) work->Play();
  return *this;
}

void Tween::Kill() {
  if (work) work->End();
}

void Tween::Complete() {
  if (work) work->Complete();
}

Sequence::Sequence(const base::Owner& owner) : Tween(std::make_shared<SequenceWork>(owner)) {
  work->RunByItself();
}

Sequence& Sequence::Append(Tween tween) {
  return Insert(GetLength(), std::move(tween));
}

Sequence& Sequence::Append(std::function<void()> call) {
  return Insert(GetLength(), std::move(call));
}

Sequence& Sequence::AppendInterval(float seconds) {
  static_cast<SequenceWork&>(*work).Extend(seconds);
  return *this;
}

Sequence& Sequence::Insert(float at, Tween tween) {
  tween.work->RunInSequence();
  static_cast<SequenceWork&>(*work).Add(at, std::move(tween.work), nullptr);
  return *this;
}

Sequence& Sequence::Insert(float at, std::function<void()> call) {
  static_cast<SequenceWork&>(*work).Add(at, nullptr, std::move(call));
  return *this;
}

float Sequence::GetLength() const {
  return static_cast<SequenceWork&>(*work).GetLength();
}

}  // namespace engine
