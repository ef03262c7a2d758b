#include <gtest/gtest.h>

#include "foundation/test_scene.h"
#include "match/cards/card_view.h"
#include "match/piles/pile_card_view.h"

namespace match {
namespace {

using engine::Vec2;

// A card of Skat beside one of Tarot.
class TableCardTest : public testing::Test {
 protected:
  TableCardTest() {
    scene.widgets.Add<CardView>();
    scene.widgets.Add<PileCardView>("TarotCardView");
    scene.Start();
    card = scene.views.Load("match/Card", scene.stage.GetRoot()).Get<CardView>();
    pileCard = scene.views.Load("tarot/TarotCard", scene.stage.GetRoot()).Get<PileCardView>();
  }
  // Frames of 20 ms.
  void Run(int frames) {
    for (int frame = 0; frame < frames; ++frame) scene.stage.Step(0.02);
  }
  static Vec2 ShadowOf(const engine::Node& node) {
    return node.FindBelow("ShadowImage")->GetPosition() - node.GetPosition();
  }

  foundation::TestScene scene;
  CardView* card = nullptr;
  PileCardView* pileCard = nullptr;
};

TEST_F(TableCardTest, FliesInAnArcAboveItsShadow) {
  constexpr auto Ease = engine::Ease::InSine;
  const CardPose trick{{450, 0}, 30, 0.9f};
  card->MoveTo(trick, 0.4f);
  pileCard->FlyTo(trick, {.Seconds = 0.4f, .Ease = Ease, .TurnEase = Ease}, {});
  const engine::Node& node = card->GetNode();
  float highest = 0, largest = 0, longestShadow = 0;
  for (int frame = 0; frame < 22; ++frame) {
    Run(1);
    highest = std::max(highest, node.GetPosition().y);
    largest = std::max(largest, node.GetScale().x);
    longestShadow = std::max(longestShadow, -ShadowOf(node).y);
    EXPECT_EQ(node.GetPosition(), pileCard->GetNode().GetPosition());
    EXPECT_EQ(node.GetRotation(), pileCard->GetNode().GetRotation());
    EXPECT_EQ(node.GetScale(), pileCard->GetNode().GetScale());
    EXPECT_EQ(ShadowOf(node), ShadowOf(pileCard->GetNode()));
  }
  EXPECT_NEAR(highest, 40, 0.5);
  EXPECT_NEAR(largest, 1.06, 0.01);
  EXPECT_GT(longestShadow, 15);
  EXPECT_NEAR(node.GetPosition().x, 450, 0.01);
  EXPECT_NEAR(node.GetPosition().y, 0, 0.01);
  // Straight down, however the card lies.
  EXPECT_NEAR(ShadowOf(node).x, 0, 0.01);
  EXPECT_NEAR(ShadowOf(node).y, -6 * 0.9, 0.01);
}

TEST_F(TableCardTest, TurnsOverToTheSideThatWasWantedLast) {
  engine::Sprite* face = scene.stage.GetSprites().Find("cards/french/club_ace");
  engine::Sprite* back = scene.stage.GetSprites().Find("cards/back/skat");
  const interfaces::DeckSprites deck{.FrontCards = {face}, .BackCard = back};
  card->RefreshDeckAsset(deck);
  pileCard->Initialize(0, back);
  card->Id = 0;
  pileCard->SetFrontCardValues(0, 0, face);
  const auto turn = [this](bool isFaceDown) {
    card->ForceUpsideDown = isFaceDown;
    card->RefreshView(CardView::ShadowType::Default);
    pileCard->SetForceFaceDown(isFaceDown);
    pileCard->UpdateCardView(true);
  };
  const auto expect = [this](const engine::Sprite* side, float width) {
    for (const engine::Node* node : {&card->GetNode(), &pileCard->GetNode()}) {
      EXPECT_EQ(node->FindBelow("CardImage")->Get<engine::Image>()->GetSprite(), side);
      EXPECT_NEAR(node->FindBelow("CardWrapper")->GetScale().x, width, 0.15);
    }
  };
  turn(false);
  Run(6);
  // A refresh in the middle of the turn must not show the face too early.
  card->RefreshView(CardView::ShadowType::OnTable);
  expect(back, 0.15f);
  Run(8);
  expect(face, 1);
  for (const int hesitation : {3, 9}) {
    turn(true);
    Run(hesitation);
    turn(false);
    Run(14);
    expect(face, 1);
  }
  // A card that is placed in the middle of a turn has its full width again.
  turn(true);
  Run(6);
  card->MoveTo({}, 0);
  pileCard->UpdateCardView(false, true);
  Run(14);
  expect(back, 1);
}

TEST_F(TableCardTest, StaysWhereItIsCaughtInFlight) {
  pileCard->FlyTo({{450, 0}}, {.Seconds = 0.4f}, {});
  Run(5);
  pileCard->SetDragging(true);
  const Vec2 caught = pileCard->GetNode().GetPosition();
  Run(5);
  EXPECT_EQ(pileCard->GetNode().GetPosition(), caught);
}

}  // namespace
}  // namespace match
