#pragma once

#include <filesystem>
#include <string>

#include "base/clock.h"
#include "base/main_loop.h"
#include "engine/stage.h"

namespace engine {

struct TestTime {
  base::SteppedClock clock;
  base::MainLoop loop{clock};
};

// A stage for tests, with a clock that only moves when told. All share one window, which stays open to the end:
// graphics drivers keep memory behind a closed one.
class TestStage : public TestTime, public Stage {
 public:
  TestStage() : Stage(SharedScreen(), TestTime::loop, AssetFolder()) { GetScreen().SetDrawsEveryFrame(false); }

  // Moves the clock on and runs a frame.
  void Step(double seconds) {
    clock.Step(base::FromSeconds(seconds));
    RunFrame();
  }

  // Into the folder "pictures" below the one the test runs in.
  void SavePicture(const std::string& name) {
    std::filesystem::create_directories("pictures");
    GetScreen().SavePng("pictures/" + name + ".png");
  }

  static Screen& SharedScreen() {
    static Screen& screen = *new Screen("Test", 1920, 1080);
    return screen;
  }
  static std::filesystem::path AssetFolder() { return ASSET_FOLDER; }
};

}  // namespace engine
