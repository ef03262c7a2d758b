#include "base/main_loop.h"

#include <utility>

#include "base/error.h"
#include "base/log.h"

namespace base {
namespace {

thread_local MainLoop* current = nullptr;

}  // namespace

void FireAll(Link& waiters) {
  Link now;
  now.TakeAll(waiters);
  while (!now.IsAlone()) {
    auto* waiter = static_cast<Waiter*>(now.After());
    waiter->Unlink();
    waiter->Fire();
  }
}

MainLoop::MainLoop(Clock& loopClock) : clock(loopClock), outer(current) {
  current = this;
}

MainLoop::~MainLoop() {
  std::unique_lock guard{lock};
  backgroundEnds.wait(guard, [this] { return backgroundWork == 0; });
  current = outer;
}

MainLoop& MainLoop::Current() {
  if (!current) throw Error("No main loop on this thread");
  return *current;
}

bool MainLoop::Exists() {
  return current != nullptr;
}

void MainLoop::Post(std::function<void()> work) {
  const std::lock_guard guard{lock};
  posted.push_back(std::move(work));
}

bool MainLoop::HasPostedWork() const {
  const std::lock_guard guard{lock};
  return !posted.empty();
}

void MainLoop::StartInBackground(std::function<std::function<void()>()> work) {
  {
    const std::lock_guard guard{lock};
    ++backgroundWork;
  }
  std::thread{[this, work = std::move(work)]() mutable {
    auto finish = work();
    // Destroys the captures here, before the loop can end.
    work = nullptr;
    const std::lock_guard guard{lock};
    posted.push_back(std::move(finish));
    --backgroundWork;
    backgroundEnds.notify_all();
  }}.detach();
}

bool MainLoop::HasBackgroundWork() const {
  const std::lock_guard guard{lock};
  return backgroundWork > 0;
}

void MainLoop::AtEndOfFrame(std::function<void()> work) {
  leftForEnd.push_back(std::move(work));
}

void MainLoop::RunPosted() {
  {
    const std::lock_guard guard{lock};
    if (posted.empty()) return;
    running.swap(posted);
  }
  for (const auto& work : running) RunLogged(work);
  running.clear();
}

void MainLoop::BeginFrame() {
  ++frame;
  clock.BeginFrame();
  RunPosted();
  FireDue(scaledWaits, clock.Time());
  FireDue(realWaits, clock.UnscaledTime());
  FireAll(nextFrame);
}

void MainLoop::EndFrame() {
  FireAll(endOfFrame);
  while (!leftForEnd.empty()) {
    const auto works = std::exchange(leftForEnd, {});
    for (const auto& work : works) RunLogged(work);
  }
}

void MainLoop::WaitFor(TimedWaiter& waiter, double seconds, TimeKind kind) {
  const bool scaled = kind == TimeKind::Scaled;
  Link& waits = scaled ? scaledWaits : realWaits;
  waiter.due = (scaled ? clock.Time() : ToSeconds(clock.SinceStart())) + seconds;
  waiter.frameAdded = frame;
  Link* place = waits.After();
  while (place != &waits && static_cast<TimedWaiter*>(place)->due <= waiter.due) place = place->After();
  waiter.LinkBefore(*place);
}

void MainLoop::FireDue(Link& waiters, double now) {
  Link due;
  for (Link* place = waiters.After(); place != &waiters;) {
    auto* waiter = static_cast<TimedWaiter*>(place);
    if (waiter->due > now) break;
    place = place->After();
    if (waiter->frameAdded < frame) waiter->LinkBefore(due);
  }
  FireAll(due);
}

}  // namespace base
