#include "shell/widgets/timer_texts.h"

#include <fstream>

#include "shell/screens/test_screens.h"

namespace shell {
namespace {

using interfaces::TickMessages;

class TestTimers final : public interfaces::ITimerService {
 public:
  base::Task<> TimerStartListen() override { return base::Task<>::Done(); }
  void TimerStopListen() override {}
  const interfaces::TimerMap& TimerDict() const override { return timers; }
  std::optional<shared::TimerVO> TryGetTimer(const std::string& id) const override {
    const auto found = timers.find(id);
    return found == timers.end() ? std::nullopt : std::optional{found->second};
  }
  bool IsTimerRunning(const std::string& id) const override { return timers.contains(id); }
  interfaces::TimerMap timers;
};

class TimerTextsTest : public ShellScreensTest, public base::Owner {
 protected:
  TimerTextsTest() {
    scene.container.Instance(serverClock);
    scene.container.Instance<interfaces::ITimerService>(timers);
    Start();
    // The device's clock is an hour slow.
    serverClock.SeedUtcServer(scene.stage.GetClock().UtcNow() + std::chrono::hours{1}, {});
  }
  ~TimerTextsTest() override { view->Destroy(); }
  template <class T>
  T& Make(const std::string& part) {
    const auto folder = std::filesystem::path{testing::TempDir()} / "timer_texts_test";
    std::filesystem::create_directories(folder);
    std::ofstream{folder / "Timer.xml"} << "<View>" << part << "</View>";
    engine::ViewLoader loader{folder, scene.widgets};
    view = &loader.Load("Timer", scene.stage.GetRoot(), &scene.container);
    text = view->GetInChildren<engine::Text>();
    return *view->GetInChildren<T>();
  }
  std::string AfterSeconds(double seconds) {
    scene.Wait(seconds);
    scene.GetBus().Publish(TickMessages::EverySecond{});
    return text->GetText();
  }
  base::TimePoint In(int milliseconds) const {
    return serverClock.UtcServer() + std::chrono::milliseconds{milliseconds};
  }

  base::ServerClock serverClock{scene.stage.GetClock()};
  TestTimers timers;
  engine::Node* view = nullptr;
  engine::Text* text = nullptr;
};

TEST_F(TimerTextsTest, ASimpleTimerCountsDownByTheServicesClock) {
  auto& timer = Make<SimpleTimerTextWidget>(R"(<Text with="SimpleTimerTextWidget"/>)");
  timer.SetEndTime(In(90'000), "Generic.EndsIn");
  EXPECT_EQ(text->GetText(), "Endet in 1m 30s");
  EXPECT_EQ(AfterSeconds(10.5), "Endet in 1m 19s");
  timer.GetNode().SetActive(false);
  EXPECT_EQ(AfterSeconds(10), "Endet in 1m 19s");
  timer.GetNode().SetActive(true);
  EXPECT_EQ(text->GetText(), "Endet in 1m 9s");
  EXPECT_EQ(AfterSeconds(71), "");
  timer.SetText("Vorbei");
  timer.SetEndTime(In(-1));
  EXPECT_EQ(AfterSeconds(1), "Vorbei");
}

TEST_F(TimerTextsTest, ATimerOfThePlayerMayComeLater) {
  auto& timer =
      Make<TimerServiceTextWidget>(R"(<TimerServiceTextWidget><Text id="TimerText"/></TimerServiceTextWidget>)");
  std::string changes;
  timer.OnChanged.Subscribe(*this, [&](bool ticks) { changes += ticks ? "+" : "-"; });
  timer.SetTimerId("item_timer");
  EXPECT_EQ(text->GetText(), "");
  timers.timers["item_timer"] = {"item_timer", serverClock.UtcServer(), 65};
  scene.GetBus().Publish(interfaces::TimerMessages::Updated{});
  EXPECT_EQ(text->GetText(), "1m 5s");
  EXPECT_EQ(AfterSeconds(4.5), "1m");
  scene.GetBus().Publish(interfaces::TimerMessages::Finished{{}, "another"});
  EXPECT_TRUE(timer.IsTicking());
  scene.GetBus().Publish(interfaces::TimerMessages::Finished{{}, "item_timer"});
  EXPECT_EQ(AfterSeconds(1), "");
  EXPECT_EQ(changes, "-+-");
}

TEST_F(TimerTextsTest, ATimeOutShowsWholeSecondsDownToNone) {
  auto& timeOut = Make<TimeOutTextWidget>(
      R"(<TimeOutTextWidget key="Generic.ContinueWithTimer"><Text id="ContentTextfield"/></TimeOutTextWidget>)");
  timeOut.SetTimeOutTimeStamp(In(2900));
  EXPECT_EQ(text->GetText(), "Weiter (2)");
  EXPECT_EQ(AfterSeconds(1), "Weiter (1)");
  EXPECT_EQ(AfterSeconds(5), "Weiter (0)");
}

}  // namespace
}  // namespace shell
