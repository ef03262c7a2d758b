// Lets the whole app play its own scenarios, as ./run skat --scenario 0 does, in a fraction of the time.
#include <gtest/gtest.h>

#include "automation/game_scenarios.h"
#include "automation/play_mode_runner.h"
#include "driven_player.h"
#include "games/maumau/maumau_game.h"
#include "games/romme/romme_game.h"
#include "games/skat/skat_game.h"
#include "games/tarot/tarot_game.h"

namespace {

class ScenarioTest : public testing::Test {
 protected:
  explicit ScenarioTest(games::Game playedGame = skat::SkatGame()) : app(WithRunner(std::move(playedGame))) {}
  ~ScenarioTest() { app.app.reset(); }

  // Returns the error that the scenario ended with, or nothing. Calls `meanwhile` in every frame.
  std::string Play(int number, const std::function<void()>& meanwhile = {}) {
    app.Start();
    const auto scenario = automation::GetScenarios(app.game.Id).at(number)();
    const base::Routine run = runner->Run(*scenario);
    const bool hasEnded = app.RunUntil([&] {
      if (meanwhile) meanwhile();
      return run.IsDone();
    });
    if (!hasEnded) return "still running";
    if (!run.Error()) return "";
    engine::SaveTestPicture(app.Screen(), "scenario_failed");
    return base::MessageOf(run.Error());
  }

 private:
  games::Game WithRunner(games::Game game) {
    game.Install = [this, install = game.Install, scene = base::NameOf(game.Id)](
                       base::Container& container, const std::filesystem::path& designFolder) {
      install(container, designFolder);
      tester = std::make_unique<automation::RunTimeTester>(container, std::string{scene});
      tester->AddLogger([this](const automation::LogEntry& entry) { log.push_back(entry); });
      runner = std::make_unique<automation::PlayModeRunner>(*tester);
      container.Instance<automation::PlayModeRunner, interfaces::IDemoLoopRunner>(*runner);
    };
    return game;
  }

 protected:
  DrivenApp app;
  std::unique_ptr<automation::RunTimeTester> tester;
  std::unique_ptr<automation::PlayModeRunner> runner;
  std::vector<automation::LogEntry> log;
};

TEST_F(ScenarioTest, ANewPlayerGoesOnceAroundTheLobbyOfSkat) {
  EXPECT_EQ(Play(0), "");
}

TEST_F(ScenarioTest, SoDoesOneWhoHasAPast) {
  ASSERT_TRUE(DrivenPlayer{app}.EnterLobby());
  EXPECT_EQ(Play(0), "");
}

TEST_F(ScenarioTest, ANewPlayerBuysChips) {
  EXPECT_EQ(Play(1), "");
}

// Never deals a card.
class SilentHost final : public service::MatchHost {
  void Start() override {}
  void OnMove(int, int, const rules::ByteLists&) override {}
};

TEST_F(ScenarioTest, AMatchThatHangsEndsIt) {
  auto hosts = service::AllHosts();
  for (auto& [ruleSet, hosted] : hosts) hosted.Open = [](auto&) { return std::make_unique<SilentHost>(); };
  app.StopService();
  app.service = std::make_unique<service::Service>(
      service::ServiceOptions{.folder = app.folder, .design = "assets/design", .hosts = std::move(hosts)},
      std::make_unique<service::SharedClock>(app.clock));
  const std::string failure = Play(0);
  EXPECT_NE(failure.find("Test timeout of"), std::string::npos) << failure;
  EXPECT_NE(failure.find("skat_scenarios.cpp"), std::string::npos) << failure;
}

class MauMauScenarioTest : public ScenarioTest {
 protected:
  MauMauScenarioTest() : ScenarioTest(maumau::MauMauGame()) {}
};

TEST_F(MauMauScenarioTest, ANewPlayerGoesOnceAroundTheLobby) {
  EXPECT_EQ(Play(0), "");
}

TEST_F(MauMauScenarioTest, ANewPlayerBuysChips) {
  EXPECT_EQ(Play(1), "");
}

class RommeScenarioTest : public ScenarioTest {
 protected:
  RommeScenarioTest() : ScenarioTest(romme::RommeGame()) {}
};

TEST_F(RommeScenarioTest, ANewPlayerIsLedThroughTheLessonToHisFirstTable) {
  EXPECT_EQ(Play(0), "");
  // A pause of 20 s means that the scenario has gone on without something that it waited for.
  for (std::size_t entry = 1; entry < log.size(); ++entry)
    EXPECT_LT(log[entry].Time - log[entry - 1].Time, std::chrono::seconds{19}) << log[entry - 1].Message;
}

TEST_F(RommeScenarioTest, ANewPlayerBuysChips) {
  EXPECT_EQ(Play(1), "");
}

TEST_F(RommeScenarioTest, NothingIsPlayedForPerformance) {
  app.buildTimeSettings.PerformanceTest = true;
  EXPECT_THROW(app.Start(), base::Error);
}

class TarotScenarioTest : public ScenarioTest {
 protected:
  TarotScenarioTest() : ScenarioTest(tarot::TarotGame()) {}
};

TEST_F(TarotScenarioTest, ANewPlayerGetsIntoTheLobby) {
  EXPECT_EQ(Play(0), "");
}

TEST_F(TarotScenarioTest, WhoCannotSignInDoesNot) {
  // The service stops as soon as he can press the button.
  const std::string failure = Play(0, [this] {
    if (app.service && app.Sees("GuestButton")) app.StopService();
  });
  EXPECT_NE(failure, "");
}

}  // namespace
