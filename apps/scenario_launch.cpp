#include "scenario_launch.h"

#include <fstream>
#include <mutex>

#include "automation/automated_game.h"
#include "base/file.h"

namespace {

class ScenarioLaunch final : public automation::IGameLoopManager {
 public:
  ScenarioLaunch(int scenarioNumber, const std::filesystem::path& resultsFile)
      : scenario(scenarioNumber), results(resultsFile) {
    if (!results) throw base::Error("Can't write the results to " + resultsFile.string());
  }

  int Scenario() const override { return scenario; }
  void LogToResults(std::string_view text) override {
    const std::lock_guard lock{mutex};
    results << text << std::flush;
    if (text.ends_with("] ::PASSED::\n")) hasPassed = true;
  }
  void NotifyHarnessTestIsComplete() override { OnComplete(); }

  std::function<void()> OnComplete;
  bool hasPassed = false;

 private:
  const int scenario;
  std::mutex mutex;
  std::ofstream results;
};

}  // namespace

bool PassesScenario(engine::Screen& screen, base::MainLoop& loop, games::AppOptions options, int scenario,
                    const std::filesystem::path& resultsFile) {
  // On a first start the folder doesn't exist yet.
  base::MakePrivateFolder(resultsFile.parent_path());
  ScenarioLaunch launch{scenario, resultsFile};
  automation::AutomatedGame game{options.Game, launch};
  options.Game = game.GetGame();
  games::App app{screen, loop, std::move(options)};
  launch.OnComplete = [&app] { app.GetLoop().Quit(); };
  app.Run();
  return launch.hasPassed;
}
