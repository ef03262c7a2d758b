#include <gtest/gtest.h>

#include "base/error.h"
#include "rules/skat/accounting.h"
#include "rules/skat/messages.h"
#include "rules/skat/player_statistics.h"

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

TEST(SkatAccountingTest, RoundsLikeEveryPeer) {
  using Accounting = CentSkatAccountingHelper;
  EXPECT_EQ(Accounting::GetPlainAmount(0.5f, 5), 2);
  EXPECT_EQ(Accounting::GetPlainAmount(0.5f, 7), 4);
  const auto solo = Accounting::GetRoundResult({0, 20, 0}, 0.5f, 0.1f, 1, 1);
  EXPECT_EQ(std::tuple(solo.Coins, solo.Obolus, solo.TotalCoins, solo.IsWinner), std::tuple(20, 2, 18, true));
  const auto defender = Accounting::GetRoundResult({0, 20, 0}, 0.5f, 0.1f, 1, 2);
  EXPECT_EQ(std::tuple(defender.Coins, defender.Obolus, defender.Score), std::tuple(-10, 0, -20));
  EXPECT_FALSE(Accounting::GetRoundResult({0, 20, 0}, 0.5f, 0.1f, -3, 0).IsWinner);

  const auto game = Accounting::GetGameResult({{0, 0, 0}, {-100, 0, 0}, {0, 50, 0}}, 1, 0, 100, 0, 0);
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
