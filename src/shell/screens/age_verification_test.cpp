#include "shell/screens/age_verification.h"

#include "interfaces/blimp_messages.h"
#include "shell/screens/test_screens.h"

namespace shell {
namespace {

class AgeVerificationTest : public ShellScreensTest, public base::Owner {
 protected:
  AgeVerificationTest() {
    scene.container.Instance(serverClock);
    scene.container.Instance<interfaces::IAgeVerificationService>(rules);
    Start();
    scene.GetBus().Subscribe<interfaces::BlimpMessages::Show>(*this, [this](const auto&) { ++notices; });
    Open(catalog.AgeVerificationScreen, interfaces::AgeVerificationScreenUiData{{}, [this] { ++passed; }},
         interfaces::UiCanvasList::ForegroundScreens);
  }
  void Type(const std::string& digits) {
    for (const char digit : digits) scene.Click(std::string{"Button"} + digit);
  }
  std::string GetInput() {
    const engine::Node& input = *scene.Find("Input").FindBelow("CurrentInputText");
    return input.IsActiveInHierarchy() ? input.Get<engine::Text>()->GetText() : "";
  }
  void Answer(const std::string& age) {
    Type(age);
    scene.Click("OkButton");
    scene.Wait(0.2);
  }

  base::ServerClock serverClock{scene.stage.GetClock()};
  TestAgeRules rules;
  int notices = 0;
  int passed = 0;
};

TEST_F(AgeVerificationTest, TakesThreeDigitsAndNoLeadingZero) {
  SavePictures("age_description");
  scene.Click("OkButton");
  scene.Wait(0.2);
  scene.stage.SavePicture("age_input_empty");
  Type("0");
  EXPECT_EQ(GetInput(), "");
  Type("1034");
  EXPECT_EQ(GetInput(), "103");
  scene.Click("ClearButton");
  scene.Click("OkButton");
  EXPECT_EQ(notices + passed, 0) << "nothing to confirm";
  Type("34");
  SavePictures("age_input");
  scene.Click("OkButton");
  EXPECT_EQ(passed, 1);
  scene.Wait(0.5);
  EXPECT_THROW(scene.Find("AgeVerificationScreen"), base::Error);
  EXPECT_EQ(tracker.steps, "AgeVerificationDescription\nAgeVerificationInput\nAgeVerificationInput: CorrectAge\n");
}

TEST_F(AgeVerificationTest, TheThirdWrongAnswerMeansAWaitOfHours) {
  scene.Click("OkButton");
  scene.Wait(0.2);
  Answer("17");
  Answer("17");
  EXPECT_EQ(notices, 2);
  Answer("17");
  EXPECT_EQ(notices, 2);
  scene.Wait(1.2);
  EXPECT_EQ(scene.Find("TimerTextWidget").Get<engine::Text>()->GetText(), "3h 59m");
  scene.stage.SavePicture("age_timeout");
  scene.stage.Step(4 * 3600 - 12);
  scene.Find("Timeout");
  scene.Wait(12);
  scene.Click("OkButton");
  scene.Wait(0.2);
  Answer("17");
  EXPECT_EQ(notices, 3);
  Answer("18");
  EXPECT_EQ(passed, 1);
}

}  // namespace
}  // namespace shell
