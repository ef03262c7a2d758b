#pragma once

#include "games/romme/logic/test_hosted_match.h"

namespace romme {

// The same matches every time, unless others are asked for.
inline int GetSeed(int match) {
  const bool isAskedFor = testing::GTEST_FLAG(random_seed) != 0;
  return (isAskedFor ? testing::UnitTest::GetInstance()->random_seed() : 0) * 10 + match;
}

// A finger that knows no rules presses, drags and lets go anywhere, while the service's own host plays on.
class RommeFingerTest : public RommeHostedMatchTest, public testing::WithParamInterface<int> {
 protected:
  using RommeHostedMatchTest::RommeHostedMatchTest;

  bool IsOneIn(int count) { return random.Next(count) == 0; }

  void Play(double seconds) {
    for (double passed = 0; passed < seconds; passed += FrameTime) {
      if (!line.IsCut() && IsOneIn(framesBetweenCuts)) line.Cut(std::chrono::seconds{1 + random.Next(20)});
      isDown ? MoveFinger() : PressSomewhere();
      RunFrame();
    }
  }
  void LetGo() {
    if (std::exchange(isDown, false)) scene.pointer.Release(place);
  }

  engine::Vec2 PlaceOfPile(RommePileType type, int index = 0) {
    const RommePileView* pile = Piles().GetPileView(type, index);
    return pile ? pile->GetNode().ToWorld(pile->GetNode().GetRect().Center()) : place;
  }
  // The corner that no other card covers.
  static engine::Vec2 PlaceOf(const match::PileCardView& card) { return card.GetNode().ToWorld({-90, 100}); }

  int framesBetweenCuts = 3000;
  std::vector<const char*> buttons{"SortButton/Button", "CreateMeldButtons1", "CreateMeldButtons2", "ContinueButton",
                                   "SkipButton"};

 private:
  void PressSomewhere() {
    if (!IsOneIn(6)) return;
    place = Choose();
    target = IsOneIn(3) ? place : Choose();
    isDown = true;
    scene.pointer.Press(place);
  }
  void MoveFinger() {
    place = place + (target - place) * (static_cast<float>(random.Next(10)) / 9);
    scene.pointer.Move(place);
    // With the card in his hand he may think until his time is over.
    if (IsOneIn(1000)) Run(35);
    if (IsOneIn(10)) target = Choose();
    if (!IsOneIn(12)) return;
    isDown = false;
    IsOneIn(20) ? scene.pointer.Cancel() : scene.pointer.Release(place);
  }

  engine::Vec2 Choose() {
    switch (random.Next(7)) {
      case 0:
        // Not the menu: he would leave.
        return {static_cast<float>(random.Next(-720, 960)), static_cast<float>(random.Next(-540, 540))};
      case 1:
        return PlaceOfPile(RommePileType::Draw);
      case 2:
        return PlaceOfPile(RommePileType::Discard);
      case 3:
        return PlaceOfPile(RommePileType::Meld, random.Next(std::max(1, Piles().GetNextEmptyMeldIndex())));
      case 4:
        return PlaceOfButton();
      default:
        return PlaceInHand();
    }
  }
  engine::Vec2 PlaceOfButton() {
    const int button = random.Next(static_cast<int>(buttons.size()));
    const engine::Node* node = scene.finger.Find(buttons[static_cast<std::size_t>(button)]);
    return node ? node->ToWorld(node->GetRect().Center()) : place;
  }
  engine::Vec2 PlaceInHand() {
    const RommePileView* hand = Piles().GetPileView(RommePileType::PlayerHand);
    if (!hand || hand->AmountCards() == 0) return place;
    return PlaceOf(*hand->GetCardViews()[static_cast<std::size_t>(random.Next(hand->AmountCards()))]);
  }

  bool isDown = false;
  engine::Vec2 place;
  engine::Vec2 target;
};

}  // namespace romme
