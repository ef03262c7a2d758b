#include "games/tarot/logic/test_match.h"
#include "games/test_card_indices.h"
#include "match/gameplay/match_chat_model.h"
#include "match/gameplay/match_messages.h"

namespace tarot {
namespace {

using Key = TarotGameServerMessageKey;

class TarotTableTest : public TarotMatchTest, public testing::WithParamInterface<const char*> {};

// The saved pictures show whether the cards fly to their places instead of popping up there.
TEST_P(TarotTableTest, ShowsTheDeal) {
  Open(GetParam());
  Save(std::string{GetParam()} + "_search");
  ApplyUntil(Key::RoundSetup);
  for (const match::PileCardView* card : Get<TarotPilesManager>().GetPileView({TarotPileType::Deal})->GetCardViews()) {
    for (const engine::Image* image : card->GetNode().GetAllInChildren<engine::Image>(true))
      EXPECT_TRUE(image->GetSprite()) << card->GetId() << " " << image->GetNode().GetName();
  }
  for (int picture = 0; picture < 8; ++picture) {
    scene.Wait(picture == 0 ? 1.2 : picture < 4 ? 0.15 : 0.8);
    Save(fmt::format("{}_deal_{}", GetParam(), picture));
  }
  scene.Wait(3);
  for (int seat = 0; seat < static_cast<int>(recorded.Match.PlayerOrder.size()); ++seat)
    Bus().Publish(match::MatchChatMessages::MatchChatMessageReceived{
        {}, seat, match::MatchChatContext::Text, "CoreGame.Contract.GuardAgainst"});
  SaveAllSizes(GetParam());
}

// At a table of three, the player then has 30 cards.
TEST_P(TarotTableTest, TheHandCanBeReadAlsoWithTheDog) {
  Open(GetParam());
  ApplyUntil(Key::DogTurnStarted, true);
  scene.Wait(1);
  Save(std::string{GetParam()} + "_dog");
  EXPECT_THAT(games::FindHiddenIndices(scene.stage.GetRoot(), Get<shell::CardAssetsCatalog>()), testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(All, TarotTableTest, testing::Values("three_1", "four_0", "five_1"));

}  // namespace
}  // namespace tarot
