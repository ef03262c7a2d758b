#include "engine/motion/tween.h"

#include <gmock/gmock.h>
#include <string>

#include "base/main_loop.h"

namespace engine {
namespace {

using base::FromSeconds;
using testing::ElementsAre;

struct Card : base::Owner {
  float x = 0;
  float alpha = 1;
  int count = 0;
};

Tween FadeTo(Card& card, float alpha, float seconds) {
  return TweenValue(card, [&card] { return card.alpha; }, [&card](float value) { card.alpha = value; }, alpha, seconds);
}

struct TweenTest : testing::Test {
  base::SteppedClock clock;
  base::MainLoop loop{clock};
  Card card;
  std::vector<std::string> calls;

  TweenTest() { loop.RunFrame(); }

  void Wait(double seconds) {
    clock.Step(FromSeconds(seconds));
    loop.RunFrame();
  }
  Tween MoveX(float to, float seconds) {
    return TweenValue(card, [this] { return card.x; }, [this](float x) { card.x = x; }, to, seconds);
  }
  std::function<void()> Note(std::string text) {
    return [this, text] { calls.push_back(text); };
  }
};

TEST(EaseTest, EveryEasingLeadsFromStartToEnd) {
  for (int value = 0; value <= static_cast<int>(Ease::OutElastic); ++value) {
    const auto ease = static_cast<Ease>(value);
    EXPECT_EQ(Eased(ease, 0), 0);
    EXPECT_EQ(Eased(ease, 1), 1);
    // No jump at either end.
    EXPECT_NEAR(Eased(ease, 0.0001f), 0, 0.02) << value;
    EXPECT_NEAR(Eased(ease, 0.9999f), 1, 0.02) << value;
  }
  EXPECT_FLOAT_EQ(Eased(Ease::OutQuad, 0.5f), 0.75f);
  EXPECT_GT(Eased(Ease::OutBack, 0.7f), 1);
}

TEST_F(TweenTest, ChangesFromTheValueThatHoldsAtItsStart) {
  MoveX(10, 1).SetEase(Ease::Linear).SetDelay(1).OnStart(Note("start")).OnComplete(Note("end"));
  Wait(0.5);
  card.x = 2;
  Wait(0.5);
  EXPECT_EQ(card.x, 2);
  Wait(0.25);
  EXPECT_FLOAT_EQ(card.x, 4);
  Wait(5);
  EXPECT_EQ(card.x, 10);
  EXPECT_THAT(calls, ElementsAre("start", "end"));
}

TEST_F(TweenTest, CountsWholeNumbersToTheExactEnd) {
  std::vector<int> shown;
  TweenValue(
      card, [this] { return card.count; }, [this](int count) { card.count = count; }, 2'000'000'001, 1)
      .OnStep([&] { shown.push_back(card.count); });
  Wait(0.5);
  Wait(0.5);
  EXPECT_THAT(shown, ElementsAre(1'500'000'001, 2'000'000'001));
}

TEST_F(TweenTest, OfNoLengthEndsInTheNextFrameAndNotInTheCall) {
  MoveX(10, 0).OnComplete(Note("end"));
  EXPECT_TRUE(calls.empty());
  loop.RunFrame();
  EXPECT_EQ(card.x, 10);
  EXPECT_THAT(calls, ElementsAre("end"));
}

TEST_F(TweenTest, KillStopsWithoutCompleting) {
  Tween one = MoveX(10, 1).SetEase(Ease::Linear).OnComplete(Note("one"));
  Wait(0.5);
  one.Kill();
  EXPECT_FALSE(one.IsActive());
  Card other;
  FadeTo(card, 0, 1).OnComplete(Note("card"));
  FadeTo(other, 0, 1).OnComplete(Note("other"));
  KillTweens(card);
  Wait(1);
  EXPECT_EQ(card.x, 5);
  EXPECT_EQ(card.alpha, 1);
  EXPECT_THAT(calls, ElementsAre("other"));

  FadeTo(other, 1, 1).OnComplete(Note("all"));
  KillAllTweens();
  Wait(1);
  EXPECT_EQ(other.alpha, 0);
  EXPECT_THAT(calls, ElementsAre("other"));
}

TEST_F(TweenTest, KillTakesAlongWhatTheTweenKept) {
  auto other = std::make_shared<Card>();
  FadeTo(card, 0, 1).OnComplete([other] {});
  const Tween kept = FadeTo(*other, 0, 1);
  const Tween last = FadeTo(card, 0, 1);
  other.reset();
  KillAllTweens();
  EXPECT_FALSE(kept.IsActive());
  EXPECT_FALSE(last.IsActive());
}

TEST_F(TweenTest, DiesWithItsOwnerEvenWhenItsOwnCallbackEndsHim) {
  auto other = std::make_unique<Card>();
  Tween tween = FadeTo(*other, 0, 1).OnStep([&] { other.reset(); }).OnComplete(Note("end"));
  FadeTo(card, 0, 1);
  Wait(0.5);
  EXPECT_FALSE(tween.IsActive());
  Wait(1);
  EXPECT_TRUE(calls.empty());
  EXPECT_EQ(card.alpha, 0);
}

TEST_F(TweenTest, SequenceRunsWhatIsDueInOrder) {
  Sequence sequence(card);
  sequence.Append(MoveX(10, 1).SetEase(Ease::Linear).OnComplete(Note("there")))
      .Append(Note("between"))
      .Append(MoveX(0, 1).SetEase(Ease::Linear))
      .Insert(0.5f, Note("first"))
      .Insert(0.5f, Note("second"))
      .OnComplete(Note("end"));
  EXPECT_EQ(sequence.GetLength(), 2);
  EXPECT_TRUE(calls.empty());
  Wait(0.5);
  EXPECT_EQ(card.x, 5);
  EXPECT_THAT(calls, ElementsAre("first", "second"));
  Wait(1);
  EXPECT_EQ(card.x, 5);
  Wait(0.5);
  EXPECT_EQ(card.x, 0);
  EXPECT_THAT(calls, ElementsAre("first", "second", "there", "between", "end"));
}

TEST_F(TweenTest, CompleteRunsAllThatIsPendingAndKillNothing) {
  for (const bool complete : {true, false}) {
    calls.clear();
    Sequence deal(card);
    for (const char* name : {"a", "b", "c"}) deal.Append(Note(name)).AppendInterval(1);
    deal.OnComplete(Note("end"));
    Wait(0.5);
    complete ? deal.Complete() : deal.Kill();
    Wait(10);
    if (complete) EXPECT_THAT(calls, ElementsAre("a", "b", "c", "end"));
    if (!complete) EXPECT_THAT(calls, ElementsAre("a"));
  }
}

TEST_F(TweenTest, LoopsStartFromTheSameValues) {
  Sequence pulse(card);
  pulse.Append(MoveX(10, 1).SetEase(Ease::Linear)).Append(Note("turn")).Append(FadeTo(card, 0, 1)).SetLoops(3);
  Wait(2.25);
  EXPECT_FLOAT_EQ(card.x, 2.5);
  EXPECT_EQ(card.alpha, 1);
  Wait(10);
  EXPECT_EQ(card.x, 10);
  EXPECT_EQ(card.alpha, 0);
  EXPECT_THAT(calls, ElementsAre("turn", "turn", "turn"));

  Tween endless = MoveX(0, 1).SetLoops(-1);
  Wait(1000.5);
  EXPECT_TRUE(endless.IsActive());
  endless.Kill();
}

// The wheel and its ticking dial slow down together.
TEST_F(TweenTest, OneEaseBendsAWholeSequence) {
  Sequence ticks(card);
  ticks.Append(Note("tick")).AppendInterval(1).SetLoops(4);
  Sequence wheel(card);
  wheel.Append(MoveX(4, 4).SetEase(Ease::Linear)).Insert(0, ticks).SetEase(Ease::OutQuad);
  Wait(2);
  EXPECT_FLOAT_EQ(card.x, 3);
  EXPECT_EQ(calls.size(), 4u);
  Wait(1.9);
  EXPECT_EQ(calls.size(), 4u);
  Wait(0.1);
  EXPECT_EQ(card.x, 4);
  EXPECT_EQ(calls.size(), 4u);
}

TEST_F(TweenTest, PausedSequenceWaitsForPlay) {
  Sequence sequence(card);
  sequence.Append(Note("played")).Pause();
  Wait(5);
  EXPECT_TRUE(calls.empty());
  sequence.Play();
  loop.RunFrame();
  EXPECT_THAT(calls, ElementsAre("played"));
}

}  // namespace
}  // namespace engine
