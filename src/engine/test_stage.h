#pragma once

#include <filesystem>
#include <string>

#include "base/clock.h"
#include "base/main_loop.h"
#include "engine/stage.h"

namespace engine {

// For people to look at.
inline void SaveTestPicture(const Screen& screen, const std::string& name) {
  const std::filesystem::path folder = "build/pictures";
  std::filesystem::create_directories(folder);
  screen.SavePng((folder / (name + ".png")).string());
}

struct TestTime {
  base::SteppedClock clock;
  base::MainLoop loop{clock};
};

// A stage for tests, with a clock that only moves when told. It draws only for pictures, unless a test asks for more.
// All share one window, which stays open to the end: graphics drivers keep memory behind a closed one.
class TestStage : public TestTime, public Stage {
 public:
  TestStage() : Stage(SharedScreen(), TestTime::loop, AssetFolder()) { GetScreen().SetDrawsEveryFrame(false); }

  // Moves the clock on and runs a frame.
  void Step(double seconds) {
    clock.Step(base::FromSeconds(seconds));
    RunFrame();
  }

  void SavePicture(const std::string& name) { SaveTestPicture(GetScreen(), name); }

  static Screen& SharedScreen() {
    static Screen& screen = *new Screen("Test", 1920, 1080);
    return screen;
  }
  static std::filesystem::path AssetFolder() { return ASSET_FOLDER; }
};

}  // namespace engine
