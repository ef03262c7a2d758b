#include "engine/nodes/node.h"

#include <functional>
#include <gtest/gtest.h>
#include <random>
#include <string>

#include "engine/test_stage.h"
#include "engine/widgets/image.h"

namespace engine {
namespace {

class Noisy final : public Component {
 public:
  explicit Noisy(std::string& noteBook) : notes(noteBook) { UpdateEveryFrame(); }

 private:
  void OnCreated() override { notes += "created "; }
  void OnEnabled() override { notes += "enabled "; }
  void OnFirstFrame() override { notes += "first "; }
  void OnUpdate() override { notes += "update "; }
  void OnLateUpdate() override { notes += "late "; }
  void OnDisabled() override { notes += "disabled "; }
  void OnDestroyed() override { notes += "destroyed "; }
  std::string& notes;
};

TEST(NodeTest, ComponentsHearOfTheirLifeInOrder) {
  TestStage stage;
  std::string notes;
  Node& parent = stage.GetRoot().AddChild("Parent");
  parent.SetActive(false);
  parent.AddChild("Child").Add<Noisy>(notes);
  EXPECT_EQ(notes, "created ");
  parent.SetActive(true);
  stage.RunFrame();
  parent.SetActive(false);
  parent.SetActive(true);
  stage.RunFrame();
  parent.Destroy();
  EXPECT_EQ(notes, "created enabled first update late disabled enabled update late disabled destroyed ");
}

TEST(NodeTest, HandlesTellOfDeathAtOnceAndTheNodeGoesAtTheEndOfTheFrame) {
  TestStage stage;
  Node& parent = stage.GetRoot().AddChild("Parent");
  Handle<Node> child = parent.AddChild("Child");
  const Handle<Noisy> none;
  EXPECT_TRUE(child);
  child->Destroy();
  parent.Destroy();
  EXPECT_FALSE(child);
  EXPECT_FALSE(none);
  EXPECT_EQ(stage.GetRoot().Find("Parent"), nullptr);
  stage.RunFrame();
  EXPECT_TRUE(stage.GetRoot().GetChildren().empty());
}

TEST(NodeTest, RectanglesFollowAnchorsAndPivots) {
  TestStage stage;
  Node& parent = stage.GetRoot().AddChild("Parent");
  parent.SetSizeDelta({400, 200});
  parent.SetLocalPosition({100, 50});
  Node& child = parent.AddChild("Child");
  child.SetPivot({0, 1});
  child.Stretch({10, 20, 30, 40});
  EXPECT_EQ(child.GetSize(), (Vec2{360, 140}));
  const auto corners = child.GetWorldCorners();
  EXPECT_EQ(corners[0], (Vec2{-90, -10}));
  EXPECT_EQ(corners[2], (Vec2{270, 130}));
  parent.SetSizeDelta({500, 200});
  EXPECT_EQ(child.GetSize(), (Vec2{460, 140}));
}

TEST(NodeTest, KeepsItsPlaceInTheWorldUnderANewParent) {
  TestStage stage;
  Node& turned = stage.GetRoot().AddChild("Turned");
  turned.SetRotation(90);
  turned.SetScale(2);
  turned.SetLocalPosition({300, 0});
  Node& card = stage.GetRoot().AddChild("Card");
  card.SetLocalPosition({10, 20});
  card.SetRotation(30);
  card.SetParent(turned, Keep::World);
  EXPECT_NEAR(card.GetPosition().x, 10, 0.01);
  EXPECT_NEAR(card.GetPosition().y, 20, 0.01);
  EXPECT_NEAR(card.GetWorldRotation(), 30, 0.01);
  EXPECT_NEAR(card.GetWorldMatrix().Scale().x, 1, 0.001);
}

// Changes the tree at random from inside its hooks.
class Meddler final : public Component {
 public:
  explicit Meddler(std::mt19937& dice) : random(dice) { UpdateEveryFrame(); }

  // Any living node below the root.
  static Node& Pick(Stage& stage, std::mt19937& random) {
    Node* node = &stage.GetRoot();
    while (!node->GetChildren().empty() && random() % 4 != 0) {
      Node& child = *node->GetChildren()[random() % node->GetChildren().size()];
      if (child.IsDestroyed()) break;
      node = &child;
    }
    return *node;
  }
  static void Meddle(Stage& stage, std::mt19937& random) {
    Node& node = Pick(stage, random);
    Node& other = Pick(stage, random);
    const bool isRoot = &node == &stage.GetRoot();
    switch (random() % 8) {
      case 0:
      case 1:
        if (stage.GetRoot().GetAllInChildren<Meddler>(true).size() < 60) node.AddChild("New").Add<Meddler>(random);
        return;
      case 2:
        if (!isRoot) node.Destroy();
        return;
      case 3:
        if (!isRoot) node.SetParent(other, Keep::World);
        return;
      case 4:
        if (!isRoot) node.SetActive(!node.IsActive());
        return;
      case 5:
        if (!isRoot) node.SetSiblingIndex(random() % 5);
        return;
      case 6:
        if (auto* meddler = node.Get<Meddler>()) meddler->SetEnabled(!meddler->IsEnabled());
        return;
      default:
        node.SetSize({100, 100});
    }
  }

 private:
  void MeddleSometimes() {
    if (random() % 3 == 0) Meddle(GetStage(), random);
  }
  void OnEnabled() override { MeddleSometimes(); }
  void OnFirstFrame() override { MeddleSometimes(); }
  void OnUpdate() override { MeddleSometimes(); }
  void OnLateUpdate() override { MeddleSometimes(); }
  void OnDisabled() override { MeddleSometimes(); }
  void OnDestroyed() override { MeddleSometimes(); }
  std::mt19937& random;
};

void ExpectWhole(const Node& node) {
  ASSERT_FALSE(node.IsDestroyed());
  if (node.GetParent()) {
    ASSERT_EQ(node.IsActiveInHierarchy(), node.IsActive() && node.GetParent()->IsActiveInHierarchy());
  }
  if (const auto* meddler = node.Get<Meddler>()) {
    ASSERT_EQ(meddler->IsActiveAndEnabled(), meddler->IsEnabled() && node.IsActiveInHierarchy());
  }
  for (const auto& child : node.GetChildren()) ExpectWhole(*child);
}

TEST(NodeTest, HooksMayChangeTheTreeInAnyWay) {
  for (unsigned seed = 0; seed < 400; ++seed) {
    SCOPED_TRACE(seed);
    std::mt19937 random{seed};
    TestStage stage;
    for (int frame = 0; frame < 20; ++frame) {
      for (int change = 0; change < 5; ++change) Meddler::Meddle(stage, random);
      stage.RunFrame();
      stage.Raycast({0, 0});
    }
    ExpectWhole(stage.GetRoot());
    if (testing::Test::HasFatalFailure()) return;
  }
}

TEST(StageTest, RaycastsFindTheFrontMostFirst) {
  TestStage stage;
  const auto add = [&](Node& parent, const char* name, int order) -> Node& {
    Node& node = parent.AddChild(name);
    if (order != 0) node.Add<Canvas>().SetSortingOrder(order);
    node.Add<Image>();
    return node;
  };
  Node& front = add(stage.GetRoot(), "front", -1);
  Node& back = add(stage.GetRoot(), "back", -5);
  add(back, "top of back", 0);
  stage.RunFrame();
  const auto names = [&] {
    std::string text;
    for (const auto& hit : stage.Raycast({0, 0})) text += hit.node->GetName() + ";";
    return text;
  };
  EXPECT_EQ(names(), "front;top of back;back;");
  EXPECT_EQ(stage.RaycastFront({0, 0}).node, &front);
  front.Get<Canvas>()->SetEnabled(false);
  stage.RunFrame();
  EXPECT_EQ(names(), "top of back;back;");
  EXPECT_TRUE(stage.Raycast({500, 0}).empty());
  EXPECT_EQ(stage.RaycastFront({500, 0}).node, nullptr);
}

TEST(StageTest, DrawsOnlyWhatTheScreenDoesNotShowYet) {
  TestStage stage;
  Node& panel = stage.GetRoot().AddChild("Panel");
  Node& picture = panel.AddChild("Picture");
  auto& image = picture.Add<Image>();
  auto& text = panel.AddChild("Text").Add<Text>();
  auto& group = panel.Add<CanvasGroup>();
  stage.GetScreen().SetDrawsEveryFrame(true);
  EXPECT_TRUE(stage.RunFrame());
  EXPECT_FALSE(stage.RunFrame());
  const std::function<void()> changes[] = {[&] { picture.SetAnchoredPosition({1, 0}); },
                                           [&] { image.SetColor({200, 0, 0, 255}); },
                                           [&] { image.SetSprite("panel"); },
                                           [&] { text.SetText("7"); },
                                           [&] { group.Alpha = 0.5f; },
                                           [&] { panel.Add<Mask>(); },
                                           [&] { picture.SetActive(false); },
                                           [&] { stage.DrawAnew(); }};
  for (std::size_t change = 0; change < std::size(changes); ++change) {
    SCOPED_TRACE(change);
    changes[change]();
    EXPECT_TRUE(stage.RunFrame());
    EXPECT_FALSE(stage.RunFrame());
  }
}

TEST(StageTest, AGroupThatFadesAsOneHidesWhatLiesBehindItsParts) {
  TestStage stage;
  Node& panel = stage.GetRoot().AddChild("Panel");
  for (const Color color : {Color{255, 255, 255}, Color{255, 0, 0}}) {
    panel.AddChild("Part").Add<Image>().SetColor(color);
  }
  CanvasGroup& group = GroupOf(panel);
  group.FadesAsOne = true;
  const auto colorInTheMiddle = [&] {
    stage.SavePicture("faded_group");
    const SDL_Rect middle{960, 540, 1, 1};
    Color color;
    SDL_RenderReadPixels(stage.GetScreen().GetRenderer(), &middle, SDL_PIXELFORMAT_RGBA32, &color, 4);
    return color;
  };
  for (const float alpha : {1.0f, 0.5f}) {
    group.Alpha = alpha;
    const Color color = colorInTheMiddle();
    EXPECT_NEAR(color.r, 255 * alpha, 2);
    EXPECT_EQ(color.g, 0) << "white shows through";
  }
}

TEST(StageTest, ImagesWithoutTheirPictureShowNothing) {
  TestStage stage;
  stage.GetScreen().SetDrawsEveryFrame(true);
  auto& image = stage.GetRoot().AddChild("Image").Add<Image>();
  stage.RunFrame();
  EXPECT_EQ(stage.CountDraws(), 1u);
  image.SetSprite(static_cast<Sprite*>(nullptr));
  stage.RunFrame();
  EXPECT_EQ(stage.CountDraws(), 0u);
}

TEST(StageTest, ShowsPicturesAndTexts) {
  TestStage stage;
  stage.GetScreen().SetDrawsEveryFrame(true);
  Node& panel = stage.GetRoot().AddChild("Panel");
  panel.SetSizeDelta({1080, 720});
  panel.Add<Image>().SetSprite("panel");
  const auto addText = [&](Vec2 place, Vec2 size, const TextStyle& style, std::string_view content, Overflow overflow) {
    Node& node = panel.AddChild("Text");
    node.SetLocalPosition(place);
    node.SetSizeDelta(size);
    Text& text = node.Add<Text>();
    text.SetStyle(style);
    text.SetOverflow(overflow);
    text.SetText(content);
    return &text;
  };
  addText({0, 290}, {900, 80}, {Face::Display, 54}, "Große Überraschung", Overflow::Fit);
  const Text* body =
      addText({0, 140}, {900, 170}, {Face::Heavy, 32},
              "Du hast <b>2.500</b> <sprite name=item_sc> gewonnen. <color=#D2402B>Spiel noch eine Runde</color>, "
              "damit du morgen doppelt so viel bekommst!",
              Overflow::Wrap);
  Text* tight =
      addText({-250, -50}, {220, 44}, {Face::Display, 42}, "Donaudampfschifffahrtsgesellschaft", Overflow::Fit);
  addText({250, -50}, {400, 90}, {Face::Display, 82, {255, 247, 230, 255}, 6}, "Turnier", Overflow::Fit);
  Node& button = panel.AddChild("Button");
  button.SetSizeDelta({320, 112});
  button.SetLocalPosition({300, -220});
  button.Add<Image>().SetSprite("button_primary");
  Node& ring = panel.AddChild("Ring");
  ring.SetLocalPosition({-300, -220});
  ring.SetSizeDelta({148, 148});
  ring.Add<Image>().SetSprite("icons/timer_ring");
  ring.Get<Image>()->SetFill(Fill::Clockwise, 0.7f);
  stage.RunFrame();
  EXPECT_GE(const_cast<Text*>(body)->CountLines(), 2u);
  EXPECT_EQ(tight->CountLines(), 1u);
  EXPECT_LE(stage.CountDraws(), 3u);
  stage.SavePicture("panel");
}

}  // namespace
}  // namespace engine
