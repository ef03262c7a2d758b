#include <algorithm>
#include <gtest/gtest.h>

#include "base/error.h"
#include "rules/skat/accounting.h"
#include "rules/skat/automatic_player.h"
#include "rules/skat/messages.h"
#include "rules/skat/player_statistics.h"
#include "rules/skat/seat_view.h"

namespace skat {
namespace {

std::string TextOf(const std::vector<std::uint8_t>& bytes) {
  return std::string{base::AsText(rules::CompressionHelper::DecompressBytes(bytes))};
}

TEST(SkatMessagesTest, TravelAsPeersExpectThem) {
  const auto write = [](auto value) {
    return TextOf(SkatGameServerMessageUtils::GetSerializedMessage(SkatGameServerMessageUtils::MakeMessage(value)));
  };
  EXPECT_EQ(write(PhaseChangedMessageValue{}),
            "{\n  \"Key\": \"PhaseChanged\",\n  \"Value\": {\n    \"$type\": \"PhaseChangedMessageValue\",\n"
            "    \"LastPhase\": -1,\n    \"Phase\": -1\n  }\n}");
  EXPECT_EQ(write(AnnouncingContraStartedMessage{}),
            "{\n  \"Key\": \"AnnouncingContraStarted\",\n  \"Value\": {\n"
            "    \"$type\": \"AnnouncingContraStartedMessage\",\n    \"RequestPlayerIndices\": null\n  }\n}");
  EXPECT_NE(
      write(AnnouncingHandGameActionMessageValue{}).find("\"AnnouncedHandGame\": [\n      -1,\n      -1,\n      -1"),
      std::string::npos);
}

TEST(SkatMessagesTest, ComeBackAsTheyWere) {
  ActionTimeoutMessageValue timeout;
  timeout.Phase = SimSkatPhase::Play;
  timeout.CurrentPlayerIndices = {2};
  timeout.TimeoutTimeStamp = base::FromUnixMilliseconds(1'700'000'000'123);
  timeout.LegalActionsClientPrediction["13"].NextPlayerIndex = 0;
  const auto bytes = SkatGameServerMessageUtils::GetSerializedMessage(SkatGameServerMessageUtils::MakeMessage(timeout));
  const auto message = SkatGameServerMessageUtils::GetGameServerMessage(bytes);
  EXPECT_EQ(message.Key, SkatGameServerMessageKey::ActionTimeout);
  const auto& read = dynamic_cast<const ActionTimeoutMessageValue&>(*message.Value);
  EXPECT_EQ(read.TimeoutTimeStamp, timeout.TimeoutTimeStamp);
  EXPECT_EQ(read.LegalActionsClientPrediction.at("13").NextPlayerIndex, 0);
  EXPECT_EQ(SkatGameServerMessageUtils::GetSerializedMessage(message), bytes);
}

template <class Value>
const Value* Find(const std::vector<rules::GameServerMessage>& messages) {
  for (const auto& message : messages) {
    if (const auto* value = dynamic_cast<const Value*>(message.Value.get())) return value;
  }
  return nullptr;
}

// Follows a whole match through the messages to one seat.
TEST(SkatSeatViewTest, ASeatHearsWhatItMayDoAndNoCardOfOthers) {
  const SimSkatGame game{8, 3, SkatRuleSet::KneipenSkat};
  SimSkatState state{game};
  rules::CoreGameRandom random{3};
  const int seat = 1;
  std::vector<rules::GameServerMessage> messages;
  while (!state.IsTerminal()) {
    const auto* turn = Find<ActionTimeoutMessageValue>(messages);
    const rules::SimPlayer player = state.CurrentPlayer();
    state.SetLastPhase();
    PlayStep(state, random);
    const int did = state.History().back().Actions.front().Value;
    if (player.Value == seat) ASSERT_TRUE(turn->LegalActionsClientPrediction.contains(std::to_string(did)));

    messages = MessagesForSeat(state, seat, {"anna", "ben", "carla"}, {});
    const SimSkatRound& round = state.GetCurrentRound();
    if (const auto* deal = Find<DealActionMessageValue>(messages)) {
      std::vector<int> known;
      for (const SimSkatPlayAction card : deal->Cards)
        if (card != SimSkatPlayAction::Unknown) known.push_back(static_cast<int>(card));
      std::sort(known.begin(), known.end());
      EXPECT_EQ(known, round.CardsOf({seat}));
    }
    const auto* taken = Find<AnnouncingHandGameActionMessageValue>(messages);
    if (taken &&
        taken->AnnouncedHandGame.at(static_cast<std::size_t>(player.Value)) == SimSkatAnnounceHandGameAction::TakeSkat)
      EXPECT_EQ(taken->TakeSkatInfo.SkatCard1 != SimSkatPlayAction::Unknown, player.Value == seat);
    const auto* discarded = Find<AnnouncingDiscardSkatActionMessageValue>(messages);
    if (discarded) EXPECT_EQ(discarded->Card != SimSkatPlayAction::Unknown, player.Value == seat);
    const auto* played = Find<PlayCardActionMessageValue>(messages);
    if (played && played->TrickInfo.AllCardsPlayed())
      EXPECT_EQ(played->TrickInfo.WinnerIndex, state.PreviousTrickWinner().Value);
  }
  const auto* over = Find<GameOverStartedMessageValue>(messages);
  ASSERT_TRUE(over);
  EXPECT_TRUE(over->ScoreInfo.RoundScoreComplete);
  EXPECT_NE(over->SkatInfo.InitialSkatCard1, SimSkatPlayAction::Unknown);
}

TEST(SkatAccountingTest, RoundsAmountsLikeEveryPeer) {
  using Accounting = CentSkatAccountingHelper;
  EXPECT_EQ(Accounting::GetPlainAmount(0.5f, 5), 2);
  EXPECT_EQ(Accounting::GetPlainAmount(0.5f, 7), 4);
  const auto solo = Accounting::GetRoundResult({0, 20, 0}, 0.5f, 0.1f, 1, 1);
  EXPECT_EQ(std::tuple(solo.Coins, solo.Obolus, solo.TotalCoins, solo.IsWinner), std::tuple(20, 2, 18, true));
  const auto defender = Accounting::GetRoundResult({0, 20, 0}, 0.5f, 0.1f, 1, 2);
  EXPECT_EQ(std::tuple(defender.Coins, defender.Obolus, defender.Score), std::tuple(-10, 0, -20));
  EXPECT_FALSE(Accounting::GetRoundResult({0, 20, 0}, 0.5f, 0.1f, -3, 0).IsWinner);

  const auto game = Accounting::GetGameResult({{{0, 0, 0}}, {{-100, 0, 0}}, {{0, 50, 0}}}, 1, 0, 100, 0, 0);
  EXPECT_EQ(game.RoundCoins, (std::vector{-200, -50}));
  EXPECT_EQ(game.TotalCoins, -100);
}

TEST(SkatPlayerStatisticsTest, TheFavoriteRulesHaveMoreRounds) {
  const auto favorite = [](int pub, int tournament) {
    return SkatPlayerStatistics::GetFavoriteRuleSet(
        {{"RoundsPlayed_skat-kneipe", pub}, {"RoundsPlayed_skat-turnier", tournament}}, "default");
  };
  EXPECT_EQ(favorite(10, 10), "default");
  EXPECT_EQ(favorite(11, 10), "skat-kneipe");
  EXPECT_EQ(favorite(1, 2), "skat-turnier");
}

}  // namespace
}  // namespace skat
