#pragma once

#include <ctime>

#include "base/log.h"
#include "driven_app.h"
#include "interfaces/tables.h"
#include "match/match_scene.h"
#include "measured_frames.h"

namespace bench {

// The processor time that this thread has used, in milliseconds: other programs don't add to it.
inline double GetWork() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// Finds the frames of a driven app that are late because of work on the main thread. Each is timed until it is handed
// over to the graphics driver.
class TimedApp final : public DrivenApp {
 public:
  using DrivenApp::DrivenApp;

  void Begin() {
    // Not measured: the first frame that is drawn has to make all pictures on the screen.
    Screen().SetDrawsEveryFrame(true);
    RunFrame();
    frames.clear();
    drawn = 0;
  }
  void RunFrame() override {
    if (!Screen().DrawsEveryFrame()) return DrivenApp::RunFrame();
    const double before = GetWork();
    const bool isDrawn = app->GetLoop().RunFrame();
    frames.push_back({GetWork() - before, clock.UnscaledTime(), lastWord});
    if (!isDrawn) return;
    ++drawn;
    Finish(Screen().GetRenderer());
    SDL_RenderPresent(Screen().GetRenderer());
  }
  // Only what changes is drawn: a count-down, or the next page of the carousel.
  void MeasureRest(const char* where) {
    constexpr double Seconds = 10;
    Begin();
    Wait(Seconds);
    double work = 0;
    for (const Frame& frame : frames) work += frame.milliseconds;
    std::printf("%.0f s of rest %s: %d of %zu frames drawn, %.0f ms of work\n", Seconds, where, drawn, frames.size(),
                work);
  }
  void Report(const char* what) {
    std::vector<double> times;
    for (const Frame& frame : frames) times.push_back(frame.milliseconds);
    const auto late = std::count_if(times.begin(), times.end(), [](double time) { return time > FrameLength; });
    std::printf("%s: %zu frames, half of them within %.2f ms, 99 of 100 within %.2f ms, %td later than %.0f ms\n", what,
                times.size(), At(times, 0.5), At(times, 0.99), late, FrameLength);
    std::partial_sort(frames.begin(), frames.begin() + Shown, frames.end(),
                      [](const Frame& left, const Frame& right) { return left.milliseconds > right.milliseconds; });
    for (auto frame = frames.begin(); frame != frames.begin() + Shown; ++frame)
      std::printf("%8.1f ms at %.1f s after \"%s\"\n", frame->milliseconds, frame->time, frame->lastWord.c_str());
  }

 private:
  static constexpr double FrameLength = 16;
  static constexpr std::ptrdiff_t Shown = 5;

  struct Frame {
    double milliseconds;
    double time;
    std::string lastWord;
  };
  std::vector<Frame> frames;
  int drawn = 0;
  // The last line of the log.
  std::string lastWord;
  base::LogHook hook{[this](base::LogLevel, std::string_view line) {
    // Ignores the service's threads, which have no main loop.
    if (base::MainLoop::Exists()) lastWord = line.substr(0, 60);
  }};
};

// Plays a match from the lobby until `lastButton` appears, and presses it to get back there.
template <class Robot>
void MeasureMatch(games::Game game, const shared::TicketData& table, const char* lastButton = "ToLobbyButton") {
  TimedApp app{std::move(game)};
  Robot robot{app};
  robot.takesPictures = false;
  if (!robot.EnterLobby()) return;
  app.Wait(5);
  app.MeasureRest("in the lobby");
  app.Begin();
  app.Get<interfaces::ITablesService>().PlayTableWithTicketData(table);
  app.RunUntil([&] {
    robot.Act();
    return app.Sees(lastButton);
  });
  app.Wait(2);
  app.Click(lastButton);
  app.RunUntil([&] { return !app.Get<match::MatchScene>().GetServices() && app.Sees("HomeScreen"); });
  app.Wait(2);
  app.Report("A whole match");
}

}  // namespace bench
