#pragma once

#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "base/clock.h"
#include "base/link.h"

namespace base {

// Waits in a list until it is fired, and leaves the list when it is destroyed.
class Waiter : public Link {
 public:
  Waiter() = default;

 protected:
  ~Waiter() = default;

 private:
  friend void FireAll(Link& waiters);
  virtual void Fire() = 0;
};

// Fires the waiters that are in the list now, in order; each leaves the list first.
void FireAll(Link& waiters);

// Runs the frames of the main thread: work posted by any thread, waits that are due, work left for the frame's end.
class MainLoop {
 public:
  explicit MainLoop(Clock& loopClock);
  MainLoop(const MainLoop&) = delete;
  MainLoop& operator=(const MainLoop&) = delete;
  ~MainLoop();

  // The loop of the calling thread. Coroutines wait on it, so it needn't be passed to them.
  static MainLoop& Current();
  static bool Exists();

  Clock& GetClock() const { return clock; }

  // From any thread: runs `work` on the main thread in the next frame, in order. What it throws is logged.
  void Post(std::function<void()> work);
  bool HasPostedWork() const;

  // Runs `work` on a thread of its own, and what it returns on the main thread. ~MainLoop() waits for the thread.
  void StartInBackground(std::function<std::function<void()>()> work);
  bool HasBackgroundWork() const;

  // Runs `work` when the frame is over: the place to destroy what may still be on the call stack.
  void AtEndOfFrame(std::function<void()> work);

  // The engine calls these around its own update and drawing.
  void BeginFrame();
  void EndFrame();
  // A whole frame without an engine.
  void RunFrame() {
    BeginFrame();
    EndFrame();
  }

  void WaitForNextFrame(Waiter& waiter) { waiter.LinkBefore(nextFrame); }
  void WaitForEndOfFrame(Waiter& waiter) { waiter.LinkBefore(endOfFrame); }

  enum class TimeKind { Scaled, Real };
  class TimedWaiter : public Waiter {
   private:
    friend class MainLoop;
    double due = 0;
    std::uint64_t frameAdded = 0;
  };
  // Fires in the first frame in which the time is up, never in the running one; equal times in order of the calls.
  void WaitFor(TimedWaiter& waiter, double seconds, TimeKind kind);

 private:
  void RunPosted();
  void FireDue(Link& waiters, double now);

  Clock& clock;
  MainLoop* outer;
  std::uint64_t frame = 0;

  mutable std::mutex lock;
  std::condition_variable backgroundEnds;
  int backgroundWork = 0;
  std::vector<std::function<void()>> posted;
  std::vector<std::function<void()>> running;
  std::vector<std::function<void()>> leftForEnd;

  Link nextFrame;
  Link endOfFrame;
  Link scaledWaits;
  Link realWaits;
};

}  // namespace base
