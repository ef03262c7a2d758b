#pragma once

#include <cmath>
#include <functional>
#include <memory>
#include <type_traits>

#include "base/owner.h"
#include "engine/motion/ease.h"
#include "engine/nodes/geometry.h"

namespace engine {

class TweenWork;

// A change that takes time. It starts by itself in the frame after it was made, follows the game's time and dies with
// its owner. A Tween refers to the work, so it can be copied, kept and asked when the work is long over.
class Tween {
 public:
  // Shows a share of the way, from 0 to 1 and, with some easings, beyond.
  using Show = std::function<void(float share)>;

  // Refers to no work.
  Tween() = default;
  // `begin` runs when the change starts, and returns the function that shows it from there.
  Tween(const base::Owner& owner, float seconds, std::function<Show()> begin);

  // Waiting, paused or running.
  bool IsActive() const;

  // OutQuad by default. On a sequence, which is linear by default, it bends the time of all that the sequence holds.
  Tween& SetEase(Ease ease, float overshoot = UsualOvershoot);
  Tween& SetDelay(float seconds);
  // How often it runs, each time from its start; -1 for ever.
  Tween& SetLoops(int count);
  // Once, after the delay and before the first change.
  Tween& OnStart(std::function<void()> call);
  // After each change.
  Tween& OnStep(std::function<void()> call);
  Tween& OnComplete(std::function<void()> call);

  Tween& Pause();
  Tween& Play();

  // Stops where it is; no callback runs any more.
  void Kill();
  // Jumps to the end and runs all pending callbacks in order. An endless tween has no end and stays as it is.
  void Complete();

 protected:
  explicit Tween(std::shared_ptr<TweenWork> tweenWork) : work(std::move(tweenWork)) {}
  friend class Sequence;

  std::shared_ptr<TweenWork> work;
};

// Tweens and callbacks on one time line. What is due at the same time runs in the order in which it was added.
// A tween that was added here no longer runs by itself; it must be finite.
class Sequence : public Tween {
 public:
  explicit Sequence(const base::Owner& owner);

  // At the present end of the sequence.
  Sequence& Append(Tween tween);
  Sequence& Append(std::function<void()> call);
  Sequence& AppendInterval(float seconds);
  Sequence& Insert(float at, Tween tween);
  Sequence& Insert(float at, std::function<void()> call);

  // Without delay and loops.
  float GetLength() const;
};

// Kills all tweens of one owner, whatever they change.
void KillTweens(const base::Owner& owner);
// Kills every tween of the app, for a reload.
void KillAllTweens();

inline float Between(float from, float to, float share) {
  return from + (to - from) * share;
}
inline Vec2 Between(Vec2 from, Vec2 to, float share) {
  return from + (to - from) * share;
}
Color Between(Color from, Color to, float share);
template <class Number>
  requires std::is_integral_v<Number>
Number Between(Number from, Number to, float share) {
  if (share >= 1) return to;
  const double way = static_cast<double>(to) - static_cast<double>(from);
  return from + static_cast<Number>(std::llround(way * static_cast<double>(share)));
}

// Changes any value from what it is at the start to `to`. For what belongs to nodes there are shorter ways in
// node_tweens.h.
template <class T, class Get, class Set>
Tween TweenValue(const base::Owner& owner, Get get, Set set, T to, float seconds) {
  return Tween(owner, seconds, [get = std::move(get), set = std::move(set), to]() -> Tween::Show {
    return [set, to, from = static_cast<T>(get())](float share) { set(Between(from, to, share)); };
  });
}

}  // namespace engine
