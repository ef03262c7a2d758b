#pragma once

#include <memory>

namespace platform {

// The one thread for the network traffic of the app. The main loop, to which it posts the results, must outlive it; the
// network clients must not.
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
