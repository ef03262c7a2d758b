#include "games/romme/logic/test_match.h"

namespace romme {
namespace {

using Key = RommeGameServerMessageKey;

// A recorded match as the player sees it.
class RommeScreenTest : public RommeMatchTest {
 protected:
  // Catches up with the match, and sees live how this comes true.
  void SeeHow(const std::function<bool()>& condition) {
    do {
      ApplyNext(true);
      scene.Wait(0.02);
    } while (!condition());
    scene.Wait(1);
  }
  bool IsOwnTurn(const char* key) { return LastKey() == key && Model().IsLocalPlayerActive(); }
};

TEST_F(RommeScreenTest, ShowsATurnFromTheDealToTheDiscard) {
  Open("classic_0");
  Save("search");
  ApplyNext();
  ApplyNext();
  scene.Wait(1.9);
  Save("deal");
  scene.Wait(4);
  SeeHow([&] { return IsOwnTurn(Key::TurnStarted) && Piles().GetNextEmptyMeldIndex() > 2; });
  SaveAllSizes("table");
  SeeHow([&] { return IsOwnTurn(Key::CardDrawn); });
  scene.Click("SortButton/Button");
  scene.Wait(0.5);
  SaveAllSizes("melds");
}

TEST_F(RommeScreenTest, CountsTheCardsAndShowsTheScores) {
  Open("classic_0");
  SeeHow([&] { return LastKey() == Key::RoundResult; });
  Save("going_out");
  scene.Wait(2);
  Save("layoff_1");
  scene.Wait(3);
  Save("layoff_2");
  scene.Wait(2.5);
  Save("layoff_3");
  scene.Wait(8);
  SaveAllSizes("round_result");
}

}  // namespace
}  // namespace romme
