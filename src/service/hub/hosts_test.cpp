#include "service/hub/hosts.h"

#include <gtest/gtest.h>
#include <limits>
#include <random>

#include "rules/messages.h"
#include "rules/romme/messages.h"
#include "rules/tarot/messages.h"
#include "service/hub/stepped_table.h"

namespace service {
namespace {

using namespace std::chrono_literals;

// A match that fails costs nobody anything, so a losing player has a reason to break it.
class Saboteur {
 public:
  int Pick(int least, int most) { return std::uniform_int_distribution(least, most)(random); }

  rules::ByteLists Decide() {
    rules::ByteLists move;
    for (int count = Pick(0, 3); count >= 0; --count) move.push_back(Pick(0, 1) ? Action() : Message());
    return move;
  }

 private:
  std::vector<std::uint8_t> Action() {
    constexpr int Extremes[] = {std::numeric_limits<int>::min(), -2, -1, std::numeric_limits<int>::max()};
    return rules::EncodeAction({Pick(0, 5) ? Pick(-5, 300) : Extremes[Pick(0, 3)]});
  }
  std::vector<std::uint8_t> Message() {
    const auto number = [this] { return Pick(0, 5) ? Pick(-3, 30) : std::numeric_limits<int>::max(); };
    if (Pick(0, 1)) {
      auto bid = std::make_shared<tarot::BiddingTurnPlayerSelectionMessageValue>();
      bid->SelectedContract = static_cast<tarot::TarotContractType>(number());
      auto call = std::make_shared<tarot::CallKingTurnPlayerSelectionMessageValue>();
      call->SelectedCard = {number(), static_cast<tarot::TarotRank>(number()), static_cast<tarot::TarotSuit>(number())};
      const std::shared_ptr<rules::IClientMessageValue> values[] = {bid, call, nullptr};
      return rules::EncodeMessage(rules::ClientMessage{"biddingTurnPlayerSelection", values[Pick(0, 2)]},
                                  tarot::TarotJson());
    }
    auto discard = std::make_shared<romme::DiscardCardMessageValue>();
    discard->DiscardCardAction = {romme::RommeCardVo{number()},
                                  romme::RommePileVo{static_cast<romme::RommePileType>(number()), number()}, number(),
                                  number()};
    auto extend = std::make_shared<romme::ExtendMeldMessageValue>();
    extend->ExtendMeldAction = discard->DiscardCardAction;
    auto draw = std::make_shared<romme::DrawCardMessageValue>();
    draw->DrawCardAction.DrawCardType = static_cast<romme::DrawCardType>(number());
    const std::pair<const char*, std::shared_ptr<rules::IClientMessageValue>> values[] = {
        {"discardCard", discard}, {"extendMeld", extend}, {"drawCard", draw}};
    const auto& [key, value] = values[Pick(0, 2)];
    return rules::EncodeMessage(rules::ClientMessage{key, value}, romme::RommeJson());
  }

  std::mt19937 random{7};
};

TEST(HostsTest, NobodyCanBreakAMatchThatHeIsLosing) {
  for (const auto& [ruleset, game] : AllHosts()) {
    const int seats = game.MaxSeats;
    Saboteur saboteur;
    SteppedTable table({.Ruleset = ruleset, .NumberOfRounds = 1, .NumberOfPlayers = seats, .RandomSeed = 1});
    for (int seat = 0; seat < seats; ++seat) table.humans.insert(seat);
    const auto host = game.Open(table);
    host->Start();
    for (int moves = 0; moves < 10'000 && table.places.empty(); ++moves) {
      const int seat = saboteur.Pick(0, seats - 1);
      host->OnMove(seat, table.LastStep(seat) + saboteur.Pick(0, 1), saboteur.Decide());
      if (saboteur.Pick(0, 9) == 0) host->OnReconnected(seat);
      table.Pass(5s);
    }
    EXPECT_EQ(table.places.size(), static_cast<std::size_t>(seats)) << ruleset;
  }
}

TEST(HostsTest, ATurnBeginsAnewWhenTheMachineHasSlept) {
  for (const auto& [ruleset, game] : AllHosts()) {
    SteppedTable table(ruleset, 1);
    table.humans = {0};
    const auto host = game.Open(table);
    host->Start();
    const auto isHisTurn = [&] { return table.steps[0].back().NextPlayerIndex == 0; };
    for (int second = 0; second < 1000 && !isHisTurn(); ++second) table.Pass(1s);
    const int steps = table.LastStep(0);
    for (int night = 1; night <= 30; ++night) {
      table.Pass(9h);
      EXPECT_GE(table.LastStep(0), steps + night) << ruleset << " doesn't tell him";
    }
    EXPECT_TRUE(isHisTurn()) << ruleset;
    EXPECT_EQ(table.missedMoves, 0) << ruleset;
    for (int second = 0; second < 60; ++second) table.Pass(1s);
    EXPECT_GT(table.missedMoves, 0) << ruleset << " waits for ever";
  }
}

}  // namespace
}  // namespace service
