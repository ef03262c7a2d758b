#include "engine/motion/animator.h"

#include <fstream>
#include <gmock/gmock.h>

#include "base/error.h"
#include "engine/nodes/canvas.h"
#include "engine/test_stage.h"
#include "engine/views/attributes.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr std::string_view Flow = R"(<Animator>
  <Trigger name="Start"/>
  <Trigger name="Again"/>
  <Bool name="IsFree"/>
  <Int name="Tier"/>
  <Clip name="Open" length="0.4">
    <Scale keys="0: 0.5, 0.4: 1" ease="Linear"/>
    <Event at="0.2" call="PlaySfx" text="Swish"/>
  </Clip>
  <State name="Idle">
    <To state="Special" when="Start, Tier > 2"/>
    <To state="Intro" when="Start, !IsFree"/>
  </State>
  <State name="Intro" clip="Open" enter="IntroStart" exit="IntroEnd">
    <To state="Idle"/>
  </State>
  <State name="Special" length="1">
    <Move of="Panel" keys="1: 100 0" ease="Linear"/>
    <Alpha of="Panel" keys="0: 0, 1: 1" ease="Linear"/>
    <Active of="Lamp" keys="0: false, 0.5: true"/>
  </State>
  <To state="Idle" when="Again"/>
</Animator>)";

struct AnimatorTest : testing::Test {
  TestStage stage;
  Node& node = stage.GetRoot().AddChild("Popup");
  Node& panel = node.AddChild("Panel");
  Node& lamp = node.AddChild("Lamp");
  base::Owner& owner = panel.Add<CanvasGroup>();
  std::vector<std::string> calls;

  static void Write(const std::string& text) {
    std::ofstream{std::filesystem::path{testing::TempDir()} / "animator.xml"} << text;
  }
  template <class T>
  T& Make(std::string_view text) {
    Write(std::string{text});
    Attributes attributes;
    attributes.Set("file", std::filesystem::path{testing::TempDir()} / "animator");
    node.SetActive(false);
    T& made = node.Add<T>();
    made.Configure(attributes);
    return made;
  }
  std::function<void()> Note(std::string text) {
    return [this, text] { calls.push_back(text); };
  }
};

TEST_F(AnimatorTest, StatesFollowParametersAndTellWhatHappens) {
  auto& animator = Make<Animator>(Flow);
  animator.On("IntroStart", owner, Note("start"));
  animator.On("IntroEnd", owner, Note("end"));
  animator.On("PlaySfx", owner, [this](const std::string& sound) { calls.push_back(sound); });
  animator.OnLeave("Intro", owner, Note("left"));
  node.SetActive(true);
  stage.Step(1);
  EXPECT_EQ(animator.GetState(), "Idle");

  animator.SetBool("IsFree", true);
  animator.SetTrigger("Start");
  stage.Step(0.1);
  EXPECT_EQ(animator.GetState(), "Idle");
  animator.SetBool("IsFree", false);
  stage.Step(0.1);
  EXPECT_EQ(animator.GetState(), "Intro");
  EXPECT_EQ(node.GetScale().x, 0.5f);
  stage.Step(0.2);
  EXPECT_FLOAT_EQ(node.GetScale().x, 0.75f);
  stage.Step(0.3);
  EXPECT_EQ(animator.GetState(), "Idle");
  EXPECT_EQ(node.GetScale().x, 1);
  EXPECT_THAT(calls, ElementsAre("start", "Swish", "end", "left"));
  stage.Step(0.1);
  EXPECT_EQ(animator.GetState(), "Idle") << "the trigger was used up";
}

TEST_F(AnimatorTest, TracksStartFromWhatIsThereAndMoveFromTheRestingPlace) {
  auto& animator = Make<Animator>(Flow);
  panel.SetAnchoredPosition({30, 40});
  node.SetActive(true);
  animator.SetInteger("Tier", 3);
  animator.SetTrigger("Start");
  stage.Step(0);
  stage.Step(0);
  for (int round = 0; round < 2; ++round) {
    ASSERT_EQ(animator.GetState(), "Special");
    EXPECT_FALSE(lamp.IsActive());
    stage.Step(0.5);
    EXPECT_TRUE(lamp.IsActive());
    EXPECT_EQ(panel.Get<CanvasGroup>()->Alpha, 0.5f);
    EXPECT_EQ(panel.GetAnchoredPosition(), (Vec2{round == 0 ? 80.0f : 130.0f, 40}));
    stage.Step(1);
    EXPECT_EQ(panel.GetAnchoredPosition(), (Vec2{130, 40}));
    animator.SetTrigger("Again");
    animator.SetTrigger("Start");
    stage.Step(0);
    stage.Step(0);
  }
}

TEST_F(AnimatorTest, StartsAnewWhenSwitchedOnAgain) {
  auto& animator = Make<Animator>(Flow);
  node.SetActive(true);
  stage.Step(0);
  animator.SetTrigger("Start");
  stage.Step(0);
  EXPECT_EQ(animator.GetState(), "Intro");
  animator.SetTrigger("Start");
  node.SetActive(false);
  node.SetActive(true);
  stage.Step(0);
  stage.Step(0);
  EXPECT_EQ(animator.GetState(), "Idle");
}

TEST_F(AnimatorTest, RefusesAFlowThatWouldWaitForEver) {
  auto& animator = Make<Animator>(Flow);
  EXPECT_THROW(animator.On("SequenceFinished", owner, [] {}), base::Error);
  EXPECT_THROW(animator.OnEnter("Outro", owner, [] {}), base::Error);
  EXPECT_THROW(animator.SetTrigger("Stop"), base::Error);
  EXPECT_THROW(animator.SetTrigger("IsFree"), base::Error);
}

TEST_F(AnimatorTest, ErrorsInFilesNameTheLine) {
  const std::pair<const char*, const char*> cases[] = {
      {"<State name='A'>\n<To state='B'/></State>", "line 2, <To>: there is no state \"B\""},
      {"<State name='A'><To state='A' when='Go'/></State>", "there is no parameter \"Go\""},
      {"<Int name='N'/><State name='A'><To state='A' when='N > x'/></State>", "has no number"},
      {"<State name='A' clip='Open'/>", "there is no clip \"Open\""},
      {"<State name='A'/><State name='A'/>", "there are two states \"A\""},
      {"<Clip name='A'><Scale keys='1: 1, 0: 2'/></Clip>", "in the order of their times"},
      {"<Clip name='A'><Scale keys='1'/></Clip>", "has no time"},
      {"<Clip name='A'><Size keys='0: 1'/></Clip>", "<Size>: unknown element"},
      {"<Clip name='A' lenght='1'/>", "unknown attribute \"lenght\""},
      {"<Clip name='A'><Scale keys='0: 1' ease='Quick'/></Clip>", "there is no ease \"Quick\""}};
  for (const auto& [text, problem] : cases) {
    Write("<Animator>" + std::string{text} + "</Animator>");
    std::string message;
    try {
      AnimatorFile{"Test", std::filesystem::path{testing::TempDir()} / "animator.xml"};
    } catch (const base::Error& error) {
      message = error.what();
    }
    EXPECT_THAT(message, HasSubstr(problem)) << text;
  }
}

TEST_F(AnimatorTest, ClipReportsItsEndOnceWhateverHappens) {
  auto& player = Make<ClipPlayer>(Flow);
  node.SetActive(true);
  EXPECT_FLOAT_EQ(player.GetLength("Open"), 0.4f);
  player.Play("Open", Note("over"));
  stage.Step(0.3);
  EXPECT_TRUE(calls.empty());
  stage.Step(0.2);
  stage.Step(0.2);
  EXPECT_THAT(calls, ElementsAre("over"));

  player.Play("Open", Note("replaced"));
  player.Play("Open", Note("switched off"));
  node.SetActive(false);
  node.SetActive(true);
  stage.Step(1);
  player.Play("Open", Note("stopped"));
  player.Stop();
  stage.Step(1);
  EXPECT_THAT(calls, ElementsAre("over", "replaced", "switched off"));
}

}  // namespace
}  // namespace engine
