#include "games/skat/screens/round_calculation.h"

#include <gmock/gmock.h>

#include "games/skat/screens/announce_choice.h"

namespace skat {
namespace {

using GameType = SimSkatAnnounceGameTypeAction;
using HandGame = SimSkatAnnounceHandGameAction;
using Multiplier = SimSkatAnnounceMultiplierAction;
using ContraRe = SimSkatAnnounceContraReAction;
using testing::ElementsAre;

// Each line as "label | value". Texts are their keys, without the part before the dot.
std::vector<std::string> Lines(const RoundCalculation& calculation) {
  std::vector<std::string> lines;
  for (const auto& row : calculation.Rows) lines.push_back(row.Label + " | " + row.Value);
  return lines;
}

RoundCalculation Calculate(const SkatLocalModel& model, bool showsAllLevels = false) {
  return CalculateRound(model, {.Localize = [](const std::string& key) { return key.substr(key.find('.') + 1); },
                                .PlayerName = [](int seat) { return std::string(1, static_cast<char>('A' + seat)); },
                                .DeckPrefix = "Default",
                                .ShowsAllLevels = showsAllLevels});
}

// Seat 0 is the local player; seat 1 has played alone.
SkatLocalModel SoloRound(GameType game, HandGame hand, Multiplier announced, bool hasWon) {
  SkatLocalModel model;
  model.LocalPlayerIndex = 0;
  model.AnnouncedGameType = game;
  model.AnnouncedHandGame[1] = hand;
  model.AnnouncedMultiplier = announced;
  model.BiddingInfo.BiddingValues = {18, 24, 0};
  SkatCoreGameRoundInfo& round = model.Round.emplace_back();
  round.SoloPlayerIndex = 1;
  round.ScoreInfo = {.RoundScores = {0, 48, 0}, .SoloPlayerWon = hasWon, .Points = {20, 96, 4}, .RoundScore = 48};
  return model;
}

TEST(RoundCalculation, CountsTopsAndTheLastLevel) {
  SkatLocalModel model = SoloRound(GameType::Grand, HandGame::HandGame, Multiplier::Basic, true);
  model.CurrentRound().ScoreInfo.HadJackOfClubs = true;
  model.CurrentRound().ScoreInfo.NumberOfTops = 2;
  model.CurrentRound().ScoreInfo.WinLevelReached = Multiplier::Schneider;
  const RoundCalculation brief = Calculate(model);
  EXPECT_EQ(brief.Title, "Grand.Default Hand");
  EXPECT_THAT(Lines(brief),
              ElementsAre("B | (96)", "With 2, Play | 3", "Schneider | 5", "Grand.Default 24 × 5 = | 120"));
  EXPECT_FALSE(brief.HasWon) << "the local player has played against the winner";
  EXPECT_EQ(brief.Scorers, "B");
  EXPECT_THAT(Lines(Calculate(model, true)),
              ElementsAre("B | (96)", "With 2, Play | 3", "Hand | 4", "Schneider | 5", "Grand.Default 24 × 5 = | 120"));
}

TEST(RoundCalculation, NamesWhatHasDoubledTheGame) {
  struct {
    ContraRe said;
    bool hasWon;
    const char* line;
  } const cases[] = {{ContraRe::Unknown, false, "Lost | ×2"}, {ContraRe::PassContra, false, "Lost | ×2"},
                     {ContraRe::Contra, true, "Contra | ×2"}, {ContraRe::Contra, false, "Lost (Contra) | ×4"},
                     {ContraRe::PassRe, true, "Contra | ×2"}, {ContraRe::PassRe, false, "Lost (Contra) | ×4"},
                     {ContraRe::Re, true, "Re | ×4"},         {ContraRe::Re, false, "Lost (Re) | ×8"}};
  for (const auto& [said, hasWon, line] : cases) {
    SkatLocalModel model = SoloRound(GameType::NullGame, HandGame::TakeSkat, Multiplier::Basic, hasWon);
    model.AnnouncedContraReAction = said;
    EXPECT_EQ(Lines(Calculate(model)).back(), line);
  }
  EXPECT_THAT(Lines(Calculate(SoloRound(GameType::NullGame, HandGame::TakeSkat, Multiplier::Ouvert, true))),
              ElementsAre("B | (96)", "Null.Default Ouvert | 46"));
}

TEST(RoundCalculation, NamesTheGameThatAnOverbidNullIsChargedAs) {
  SkatLocalModel model = SoloRound(GameType::NullGame, HandGame::TakeSkat, Multiplier::Basic, false);
  model.CurrentRound().ScoreInfo.OverBidMultiplier = 1;
  EXPECT_THAT(Lines(Calculate(model)),
              ElementsAre("B | (96)", "Overbid | 2", "Clubs.Default 12 × 2 = | 24", "Lost | ×2"));
  // No other game is worth exactly that much.
  model.BiddingInfo.BiddingValues[1] = 35;
  EXPECT_THAT(Lines(Calculate(model)), ElementsAre("B | (96)", "Overbid | 35", "Lost | ×2"));
}

TEST(RoundCalculation, TellsWhatAFailedClaimHasCost) {
  SkatLocalModel model = SoloRound(GameType::Grand, HandGame::TakeSkat, Multiplier::Basic, false);
  model.HasClaimFailed = true;
  model.RefusedClaimerIndex = 1;
  EXPECT_THAT(Lines(Calculate(model)), ElementsAre("B | (96)", "SoloistMissedRest | ", "Without 0, Play | 1",
                                                   "Grand.Default 24 × 1 = | 24", "Lost | ×2"));
  model.RefusedClaimerIndex = 2;
  EXPECT_EQ(Lines(Calculate(model))[1], "DefendersMissedRest | ");
  model.AnnouncedGameType = GameType::NullGame;
  EXPECT_NE(Lines(Calculate(model))[1], "DefendersMissedRest | ");
}

TEST(RoundCalculation, TellsWhoLosesARamsch) {
  SkatLocalModel model = SoloRound(GameType::Ramsch, HandGame::HandGame, Multiplier::Basic, false);
  model.AnnouncedHandGame[2] = HandGame::HandGame;
  model.CurrentRound() = {
      .ScoreInfo = {
          .RoundScores = {-60, -60, 0}, .Points = {50, 50, 20}, .PointsInSkat = 10, .SkatPointReceiverPlayerIndex = 1}};
  EXPECT_THAT(Lines(Calculate(model)), ElementsAre("A | 50", "B | 40", "InSkat (B) | +10", "2 × HandGame  | ×4"));
  EXPECT_EQ(Calculate(model).Scorers, "You, B");
  EXPECT_FALSE(Calculate(model).HasWon);
  model.LocalPlayerIndex = 2;
  EXPECT_TRUE(Calculate(model).HasWon);

  model.CurrentRound().ScoreInfo.DurchmarschPlayerIndex = 1;
  EXPECT_EQ(Lines(Calculate(model)).front(), "MarchThrough (B) | 40");
  EXPECT_FALSE(Calculate(model).HasWon) << "only who has marched through";
}

class AnnounceChoiceTest : public testing::Test {
 protected:
  // A hand without any of the four jacks.
  AnnounceChoiceTest() : model(SoloRound(GameType::Unknown, HandGame::Unknown, Multiplier::Unknown, false)) {
    model.LocalPlayerIndex = 1;
    for (const int card : {0, 1, 2, 8, 9, 16, 17, 24, 25, 26}) {
      model.CardsOnHand.push_back(static_cast<SimSkatPlayAction>(card));
    }
  }
  void Choose(GameType game, Multiplier multiplier, HandGame hand, int bid) {
    model.AnnouncedHandGame[1] = hand;
    model.BiddingInfo.BiddingValues[1] = bid;
    choice.Game = game;
    choice.Announced = multiplier;
    choice.Refresh(model);
  }

  SkatLocalModel model;
  AnnounceChoice choice;
};

TEST_F(AnnounceChoiceTest, ANullOnlyReachesHighBidsWithOpenCards) {
  Choose(GameType::NullGame, Multiplier::Basic, HandGame::TakeSkat, 23);
  EXPECT_FALSE(choice.IsOuvertForced());
  Choose(GameType::NullGame, Multiplier::Basic, HandGame::TakeSkat, 33);
  EXPECT_TRUE(choice.IsOuvertForced());
  EXPECT_EQ(choice.Announced, Multiplier::Ouvert);
  EXPECT_FALSE(choice.IsOverbid()) << "the forced choice is what counts";
  for (const Multiplier chosen : {Multiplier::Basic, Multiplier::Ouvert}) {
    Choose(GameType::Grand, chosen, HandGame::HandGame, 59);
    for (const GameType game : {GameType::NullGame, GameType::Grand}) {
      choice.Game = game;
      choice.Refresh(model);
    }
    EXPECT_EQ(choice.Announced, chosen) << "only Null had forced it";
  }
  Choose(GameType::Unknown, Multiplier::Basic, HandGame::HandGame, 60);
  EXPECT_FALSE(choice.IsNullPossible());
}

TEST_F(AnnounceChoiceTest, TakesBackWhatTheGameDoesNotAllow) {
  Choose(GameType::Grand, Multiplier::SchneiderAnnounced, HandGame::HandGame, 18);
  EXPECT_EQ(choice.Announced, Multiplier::SchneiderAnnounced);
  Choose(GameType::Grand, Multiplier::SchneiderAnnounced, HandGame::TakeSkat, 18);
  EXPECT_EQ(choice.Announced, Multiplier::Basic);
}

TEST_F(AnnounceChoiceTest, WantsTwoCardsInTheSkatAndAGame) {
  Choose(GameType::Grand, Multiplier::Basic, HandGame::TakeSkat, 18);
  EXPECT_EQ(choice.GetObstacle(), "AnnouncePopup.NotEnoughCardsPushed");
  model.SkatPreviewCards = {0, 1};
  choice.Refresh(model);
  EXPECT_EQ(choice.GetObstacle(), "");
  Choose(GameType::Unknown, Multiplier::Basic, HandGame::HandGame, 18);
  EXPECT_EQ(choice.GetObstacle(), "AnnouncePopup.NothingSelected");
}

}  // namespace
}  // namespace skat
