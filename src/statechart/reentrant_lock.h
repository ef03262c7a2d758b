#pragma once

#include <atomic>
#include <thread>

namespace statechart {

// A recursive spin lock. Charts take it for every event and hardly ever meet another thread there, so the uncontended
// path is as short as it can be.
class ReentrantLock {
 public:
  void lock() {
    const void* const me = &mark;
    if (owner.load(std::memory_order_relaxed) == me) {
      ++depth;
      return;
    }
    const void* nobody = nullptr;
    while (!owner.compare_exchange_weak(nobody, me, std::memory_order_acquire)) {
      nobody = nullptr;
      std::this_thread::yield();
    }
    depth = 1;
  }
  void unlock() {
    if (--depth == 0) owner.store(nullptr, std::memory_order_release);
  }

 private:
  // Its address tells the threads apart.
  static inline thread_local char mark;
  std::atomic<const void*> owner{nullptr};
  int depth = 0;
};

}  // namespace statechart
