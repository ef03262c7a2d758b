#pragma once

#include "driven_app.h"
#include "measured_frames.h"

namespace bench {

// Finds the frames of a driven app that come late because of work on the main thread. Only until the frame is handed
// over: what the screen still has to do is none of that work.
class LateFrames {
 public:
  explicit LateFrames(DrivenApp& drivenApp) : app(drivenApp) {}

  void Step() {
    const double spent = Milliseconds([&] { app.Step(); });
    Finish(app.Screen().GetRenderer());
    SDL_RenderPresent(app.Screen().GetRenderer());
    times.push_back(spent);
    if (spent > FrameLength) std::printf("  late: %.1f ms, %.1f s into the match\n", spent, app.clock.UnscaledTime());
  }
  void Report(const char* what) const {
    const auto late = std::count_if(times.begin(), times.end(), [](double time) { return time > FrameLength; });
    std::printf("%s: %zu frames, half of them within %.2f ms, 99 of 100 within %.2f ms, %td later than %.0f ms\n", what,
                times.size(), At(times, 0.5), At(times, 0.99), late, FrameLength);
  }

 private:
  static constexpr double FrameLength = 16;

  DrivenApp& app;
  std::vector<double> times;
};

}  // namespace bench
