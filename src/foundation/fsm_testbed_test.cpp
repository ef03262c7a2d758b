#include "foundation/fsm_testbed.h"

#include <gtest/gtest.h>

#include "foundation/test_scene.h"

namespace foundation {
namespace {

enum class Weather { Sun, Rain, Snow };
BOOST_DESCRIBE_ENUM(Weather, Sun, Rain, Snow)

// Has a state whose work a button completes, one whose work is a routine, and an event that fails.
class WorkTestbed final : public FsmTestbed {
 public:
  void DefineFsm(const statechart::FsmCreateArgs& args) override {
    auto& editor = args.Editor;
    auto& loading = editor.State("loading");
    auto& playing = editor.State("playing");
    editor.Initial().Transition().Target(loading);
    loading.Do([this](const std::shared_ptr<statechart::IFsmDoActivity>& load) { view->AddDoActivity(load, "load"); });
    loading.Event(GetEvent("skip")).Target(playing);
    loading.Transition().Target(playing);
    playing.Do([this] { return view->AddCoroutineDoActivity("play"); });
    playing.Event(GetEvent("hidden")).Target(loading);
    playing.Event(GetEvent("back")).Target(loading);
    playing.Event(GetEvent("fail")).Effect([] { throw base::Error("broken"); });
    playing.Transition().Target(editor.Final());
  }
  std::vector<statechart::IFsmEvent*> GetInternalEvents() override { return {&GetEvent("hidden")}; }
  FsmTestbedView& GetPanel() { return *view; }
};

class FsmTestbedTest : public testing::Test, public base::Owner {
 protected:
  void Open() {
    scene.container.Instance<FsmTestbed>(testbed);
    scene.Start();
    panel = &scene.views.Load("testbed/FsmTestbed", scene.stage.GetRoot(), &scene.container);
    scene.Wait(0.1);
  }
  // The labels of the buttons in use.
  std::string GetLabels() {
    std::string labels;
    for (auto* button : panel->GetAllInChildren<engine::Button>()) {
      const std::string text = button->GetNode().GetInChildren<engine::Text>()->GetText();
      if (text.find(':') != std::string::npos) labels += text + "\n";
    }
    return labels;
  }
  void Click(const std::string& label) {
    for (auto* button : panel->GetAllInChildren<engine::Button>()) {
      if (button->GetNode().GetInChildren<engine::Text>()->GetText() == label) {
        scene.Click(button->GetNode().GetName());
        scene.Wait(0.1);
        return;
      }
    }
    ADD_FAILURE() << "no button " << label << " among\n" << GetLabels();
  }

  WorkTestbed testbed;
  TestScene scene;
  engine::Node* panel = nullptr;
};

TEST_F(FsmTestbedTest, AChartIsRunByItsButtons) {
  Open();
  EXPECT_EQ(GetLabels(), "FSM: Start (not started currently)\n");
  Click("FSM: Start (not started currently)");
  const std::string events = "EV: skip\nEV: back\nEV: fail\n";
  const std::string started = "FSM: Stop (started currently)\n";
  EXPECT_EQ(GetLabels(), started + "DO: load\n" + events);
  Click("EV: skip");
  EXPECT_EQ(GetLabels(), started + "DO: play\n" + events);
  Click("EV: back");
  Click("DO: load");
  scene.stage.SavePicture("fsm_testbed");
  Click("DO: play");
  EXPECT_EQ(GetLabels(), "FSM: Start (not started currently)\n" + events);

  Click("FSM: Start (not started currently)");
  Click("FSM: Stop (started currently)");
  EXPECT_EQ(GetLabels(), "FSM: Start (not started currently)\n" + events);
  Click("FSM: Start (not started currently)");
  Click("DO: load");
  EXPECT_THROW(Click("EV: fail"), base::Error);
  EXPECT_EQ(GetLabels(), "FSM: Start (not started currently)\n" + events);
}

TEST_F(FsmTestbedTest, ClosingThePanelEndsTheWorkUnderWay) {
  Open();
  Click("FSM: Start (not started currently)");
  Click("EV: skip");
  panel->Destroy();
  scene.Wait(0.1);
}

TEST_F(FsmTestbedTest, ButtonsRunOut) {
  Open();
  for (int slot = 1; slot < 20; ++slot) testbed.GetPanel().AddAction([] {}, "A: " + std::to_string(slot));
  EXPECT_THROW(testbed.GetPanel().AddAction([] {}, "one more"), base::Error);
  EXPECT_THROW(testbed.GetPanel().GetFreeButtonSlot(), base::Error);
  testbed.GetPanel().AddAction([] {}, "taken over", 7);
  EXPECT_THROW(testbed.GetPanel().GetFreeButtonSlot(), base::Error);
}

TEST_F(FsmTestbedTest, SlidersStandForValues) {
  Open();
  FsmTestbedSlider& slider = testbed.GetPanel().GetSlider(0);
  auto* value = slider.GetNode().FindBelow("Value")->Get<engine::Text>();
  int changes = 0;
  slider.OnValueChanged.Subscribe(*this, [&] { ++changes; });
  slider.SetNumericValue(50);
  EXPECT_EQ(value->GetText(), "50");
  EXPECT_TRUE(slider.GetValue<bool>());
  slider.SetValueMap<float>();
  EXPECT_EQ(slider.GetValue<std::string>(), "50");
  slider.SetValueMap<Weather>();
  EXPECT_EQ(value->GetText(), "Rain");
  slider.SetValue(Weather::Snow);
  EXPECT_EQ(slider.GetNumericValue(), 66);
  slider.SetNumericValue(100);
  EXPECT_EQ(value->GetText(), "Snow");
  EXPECT_EQ(changes, 3);

  const base::Routine way = slider.Animate(0, 10, 160);
  scene.Wait(0.1);
  EXPECT_FALSE(way.IsDone());
  EXPECT_GT(slider.GetNumericValue(), 0);
  scene.Wait(1);
  EXPECT_TRUE(way.IsDone());
  EXPECT_EQ(slider.GetNumericValue(), 10);
}

}  // namespace
}  // namespace foundation
