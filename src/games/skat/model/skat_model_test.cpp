#include <gmock/gmock.h>

#include "games/skat/model/skat_core_game_messages.h"

namespace skat {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(SkatLocalModel, IsNobodysTurnBeforeTheFirstStep) {
  const SkatLocalModel model;
  EXPECT_FALSE(model.IsLocalPlayersTurn());
  EXPECT_FALSE(model.IsItMultiplePlayersTurn());
  EXPECT_THAT(model.GetRemotePlayerIndexList(), IsEmpty());
}

TEST(SkatLocalModel, ListsTheOtherSeats) {
  SkatLocalModel model;
  model.NumberOfPlayers = 3;
  EXPECT_THAT(model.GetRemotePlayerIndexList(), ElementsAre(0, 1, 2));
  model.LocalPlayerIndex = 1;
  EXPECT_THAT(model.GetRemotePlayerIndexList(), ElementsAre(0, 2));
}

TEST(SkatLocalModel, KeepsRoundsAndScoresWhenANewOneStarts) {
  SkatLocalModel model;
  model.Round.push_back({.SoloPlayerIndex = 2});
  model.CurrentPlayerIndices = {1};
  model.AnnouncedHandGame[2] = SimSkatAnnounceHandGameAction::HandGame;
  model.SkatPreviewCards = {4, 7};
  model.ResetRoundSpecificData();

  EXPECT_EQ(model.CurrentRound().SoloPlayerIndex, 2);
  EXPECT_THAT(model.CurrentPlayerIndices, ElementsAre(1));
  EXPECT_THAT(model.AnnouncedHandGame, testing::Each(SimSkatAnnounceHandGameAction::Unknown));
  EXPECT_THAT(model.SkatPreviewCards, IsEmpty());
}

}  // namespace
}  // namespace skat
