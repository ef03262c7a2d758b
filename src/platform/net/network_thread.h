#pragma once

#include <memory>

namespace platform {

// The one thread that talks to other machines, for all network clients of the app. Its results reach the main thread
// through the main loop, which must live longer. The clients must not.
class NetworkThread {
 public:
  NetworkThread();
  NetworkThread(const NetworkThread&) = delete;
  NetworkThread& operator=(const NetworkThread&) = delete;
  // Ends what is under way; nothing is reported any more.
  ~NetworkThread();

  struct State;
  State& GetState() const { return *state; }

 private:
  std::unique_ptr<State> state;
};

}  // namespace platform
