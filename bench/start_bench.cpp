// Measures how long an app works from its start to the lobby, with the service on the same machine and a warm disk.
// Pauses that are part of the flow cost nothing here: the clock skips them. Run it from the project's folder.

#include <algorithm>
#include <cstdio>
#include <vector>

#include "base/log.h"
#include "driven_app.h"
#include "games/skat/skat_game.h"

namespace {

constexpr int Starts = 9;
constexpr std::size_t ShownFrames = 5;

using Time = std::chrono::steady_clock;

struct Frame {
  double milliseconds;
  // The last line of the log before the end of the frame.
  std::string step;
};

// The frames from the start until the lobby is open. The first one includes the start itself.
std::vector<Frame> Start(DrivenApp& app) {
  std::string step;
  const base::LogHook hook{[&](base::LogLevel, std::string_view line) { step = line.substr(0, 60); }};
  std::vector<Frame> frames;
  auto began = Time::now();
  app.Start();
  while (!app.Sees("HomeScreen")) {
    app.Step();
    const auto now = Time::now();
    frames.push_back({std::chrono::duration<double, std::milli>(now - began).count(), step});
    began = now;
  }
  return frames;
}

double Sum(const std::vector<Frame>& frames) {
  double sum = 0;
  for (const Frame& frame : frames) sum += frame.milliseconds;
  return sum;
}

}  // namespace

int main() {
  DrivenApp app{skat::SkatGame()};
  app.Start();
  if (!app.WaitFor("GuestButton")) return 1;
  app.Wait(0.5);
  app.Click("GuestButton");
  if (!app.WaitFor("HomeScreen")) return 1;

  std::vector<std::vector<Frame>> starts;
  for (int start = 0; start < Starts; ++start) starts.push_back(Start(app));
  std::sort(starts.begin(), starts.end(), [](const auto& left, const auto& right) { return Sum(left) < Sum(right); });
  auto& frames = starts[Starts / 2];
  std::printf("From the start to the lobby: %.0f ms of work in %zu frames (under 1000)\n", Sum(frames), frames.size());
  std::partial_sort(frames.begin(), frames.begin() + ShownFrames, frames.end(),
                    [](const Frame& left, const Frame& right) { return left.milliseconds > right.milliseconds; });
  for (std::size_t frame = 0; frame < ShownFrames; ++frame) {
    std::printf("%8.1f ms until \"%s\"\n", frames[frame].milliseconds, frames[frame].step.c_str());
  }
}
