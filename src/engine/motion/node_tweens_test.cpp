#include "engine/motion/node_tweens.h"

#include <gtest/gtest.h>

#include "engine/test_stage.h"

namespace engine {
namespace {

struct NodeTweensTest : testing::Test {
  TestStage stage;
  Node& node = stage.GetRoot().AddChild("Card");
  NodeTweensTest() { stage.Step(0); }
};

TEST_F(NodeTweensTest, RotatesTheShortWayOrAsFarAsTold) {
  node.SetRotation(350);
  RotateTo(node, 10, 1).SetEase(Ease::Linear);
  stage.Step(0.5);
  EXPECT_NEAR(node.GetRotation(), 0, 0.01);
  stage.Step(0.5);
  EXPECT_EQ(node.GetRotation(), 10);
  RotateBy(node, -720, 1).SetEase(Ease::Linear);
  stage.Step(0.25);
  EXPECT_NEAR(node.GetRotation(), -170, 0.01);
}

TEST_F(NodeTweensTest, JumpsInArcsAndLandsOnThePoint) {
  node.SetLocalPosition({0, 0});
  JumpTo(node, {100, 50}, 6, 2, 1).SetEase(Ease::Linear);
  stage.Step(0.25);
  EXPECT_EQ(node.GetLocalPosition(), (Vec2{25, 12.5f + 6}));
  stage.Step(0.25);
  EXPECT_EQ(node.GetLocalPosition(), (Vec2{50, 25}));
  stage.Step(0.5);
  EXPECT_EQ(node.GetLocalPosition(), (Vec2{100, 50}));
}

TEST_F(NodeTweensTest, PunchEndsAtTheScaleItStartedFrom) {
  node.SetScale(2);
  float largest = 0;
  PunchScale(node, {1, 1}, 0.5f).OnStep([&] { largest = std::max(largest, node.GetScale().x); });
  for (int frame = 0; frame < 50; ++frame) stage.Step(0.02);
  EXPECT_GT(largest, 2.5f);
  EXPECT_EQ(node.GetScale(), (Vec2{2, 2}));
}

TEST_F(NodeTweensTest, ANewMoveReplacesTheOldOneAndNodesTakeTheirTweensAlong) {
  bool oldArrived = false;
  MoveTo(node, {100, 0}, 1).OnComplete([&] { oldArrived = true; });
  KillTweens(node);
  MoveTo(node, {0, 100}, 1);
  stage.Step(2);
  EXPECT_FALSE(oldArrived);
  EXPECT_EQ(node.GetLocalPosition(), (Vec2{0, 100}));

  const Tween tween = ScaleTo(node, 0, 1);
  node.Destroy();
  EXPECT_FALSE(tween.IsActive());
  stage.Step(2);
}

}  // namespace
}  // namespace engine
