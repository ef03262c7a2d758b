#include "service/hub/romme_host.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "rules/romme/followed_player.h"
#include "service/hub/stepped_table.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using romme::RommePileType;
using Keys = romme::RommeGameServerMessageKey;

// Every card with a face in a message, whatever it is part of.
void CollectFaces(const boost::json::value& json, std::vector<int>& ids) {
  if (json.is_array())
    for (const auto& item : json.get_array()) CollectFaces(item, ids);
  if (!json.is_object()) return;
  const auto& object = json.get_object();
  if (object.contains("Rank")) ids.push_back(static_cast<int>(object.contains("Id") ? object.at("Id").as_int64() : 0));
  for (const auto& member : object) CollectFaces(member.value(), ids);
}

// Follows all seats of a match from their steps alone. Checks after each step that every player sees the host's table,
// and that nobody was told what he must not know.
class Game {
 public:
  Game(const char* ruleset, int seats, int seed, std::set<int> humans = {})
      : Game({.Ruleset = ruleset, .NumberOfRounds = 3, .NumberOfPlayers = seats, .RandomSeed = seed},
             std::move(humans)) {}
  Game(const shared::CoreGameDefinition& definition, std::set<int> humans) : table(definition) {
    table.humans = std::move(humans);
    for (int seat = 0; seat < definition.NumberOfPlayers; ++seat)
      players.emplace_back(definition.RandomSeed * 10 + seat);
    known.resize(players.size());
    taken.resize(players.size());
  }
  void Start() {
    host.emplace(table);
    host->Start();
    Follow();
  }

  void Pass(base::Duration time) {
    table.Pass(time);
    Follow();
  }
  void Send(int seat, const rules::ClientMessage& message) {
    Send(seat, table.LastStep(seat), {rules::EncodeMessage(message, romme::RommeJson())});
  }
  void Send(int seat, int previousStepIndex, const rules::ByteLists& move) {
    host->OnMove(seat, previousStepIndex, move);
    Follow();
  }
  // Humans act in each interval.
  void PlayToTheEnd(const std::function<void()>& disturb = [] {}) {
    for (int count = 0; table.places.empty(); ++count) {
      ASSERT_LT(count, 200'000);
      Pass(100ms);
      for (const int seat : std::set<int>(table.humans))
        if (const auto message = players[static_cast<std::size_t>(seat)].Decide()) Send(seat, *message);
      disturb();
    }
  }
  void WaitFor(const std::function<bool()>& condition) {
    for (int count = 0; !condition(); ++count) {
      ASSERT_LT(count, 100'000);
      Pass(100ms);
    }
  }
  bool IsHisTurn(int seat) const {
    return player(seat).Heard().Key == Keys::TurnStarted && host->Round().ActiveSeat() == seat;
  }

  const romme::RommePlayer& player(int seat) const { return players[static_cast<std::size_t>(seat)]; }

  SteppedTable table;
  std::optional<RommeHost> host;
  std::vector<romme::RommePlayer> players;

 private:
  void Follow() {
    for (int seat = 0; seat < table.SeatCount(); ++seat) {
      auto& next = taken[static_cast<std::size_t>(seat)];
      if (static_cast<int>(next) > table.LastStep(seat)) continue;
      std::vector<int> faces;
      for (const auto& steps = table.steps[static_cast<std::size_t>(seat)]; next < steps.size(); ++next)
        FollowStep(seat, steps[next], faces);
      CheckFaces(seat, faces);
      if (!host->IsDealt()) continue;
      ASSERT_TRUE(romme::FitsTable(host->Round(), player(seat).PilesHashCode(), {}))
          << "seat " << seat << " after " << player(seat).Heard().Key;
    }
  }
  void FollowStep(int seat, const rules::CoreGameStep& step, std::vector<int>& faces) {
    players[static_cast<std::size_t>(seat)].Follow(step);
    const std::string& key = player(seat).Heard().Key;
    // Each deal gives the ids new faces.
    if (key == Keys::RoundSetup) known[static_cast<std::size_t>(seat)].clear();
    if (step.Messages.empty() || key == Keys::RoundResult) return;
    CollectFaces(base::ParseJson(romme::CoreGameUtils::GetUncompressedGameServerMessage(step.Messages[0])), faces);
  }
  void CheckFaces(int seat, const std::vector<int>& faces) {
    auto& seen = known[static_cast<std::size_t>(seat)];
    if (!host->IsDealt()) return;
    const romme::Table& piles = host->Round().Piles();
    const auto see = [&](const romme::RommeCards& cards) {
      for (const auto& card : cards) seen.insert(card.Id);
    };
    see(piles.Hands[static_cast<std::size_t>(seat)]);
    see(piles.DiscardPile);
    for (const auto& meld : piles.Melds) see(meld);
    for (const auto& card : piles.DrawPile) seen.erase(card.Id);
    for (const int id : faces) ASSERT_TRUE(seen.contains(id)) << "card " << id << " is not for seat " << seat;
  }

  std::vector<std::set<int>> known;
  std::vector<std::size_t> taken;
};

TEST(RommeHostTest, EverySeatFollowsWholeMatches) {
  for (const char* ruleset : {"romme-casual", "romme-classic"}) {
    for (int seats = 2; seats <= 3; ++seats) {
      Game game(ruleset, seats, 5, seats == 2 ? std::set{0} : std::set{0, 1});
      game.Start();
      game.PlayToTheEnd();
      EXPECT_EQ(game.table.places.size(), static_cast<std::size_t>(seats));
      EXPECT_EQ(game.table.missedMoves, 0);
      const auto& last = dynamic_cast<const romme::RoundResultMessageValue&>(*game.player(1).Heard().Value);
      EXPECT_EQ(last.CurrentRoundIndex, 2);
      EXPECT_EQ(last.RoundResults.back().FinalPlacement, game.table.places);
    }
  }
}

// Nonsense from all seats and at any time: each gets one answer, and the others notice nothing.
TEST(RommeHostTest, NonsenseIsAnsweredAndChangesNothing) {
  Game game("romme-classic", 3, 8, {0, 1});
  game.Start();
  rules::CoreGameRandom random(4);
  const auto encode = [](const rules::ClientMessage& message) {
    return rules::EncodeMessage(message, romme::RommeJson());
  };
  const auto nonsense = [&]() -> rules::ByteLists {
    romme::CreateMeldMessageValue meld;
    for (int count = random.Next(5); count > 0; --count) meld.CreateMeldAction.Cards.push_back({random.Next(-2, 112)});
    romme::ExtendMeldMessageValue extension;
    extension.ExtendMeldAction = {romme::RommeCardVo{random.Next(110)},
                                  romme::RommePileVo{static_cast<RommePileType>(random.Next(8)), random.Next(-3, 9)},
                                  random.Next(-3, 15), random.Next(-2, 110)};
    auto cut = encode({"createMeld", std::make_shared<romme::CreateMeldMessageValue>(meld)});
    cut.resize(cut.size() / 2);
    const std::vector<rules::ByteLists> all{
        {},
        {{}},
        {{1, 2, 3, 4}},
        {cut},
        {encode({"drawCard", nullptr})},
        {encode({"", nullptr})},
        {encode({"discardCard", std::make_shared<romme::RevokeBoardMessageValue>()})},
        {encode({"discardCard", std::make_shared<romme::DiscardCardMessageValue>()})},
        {encode({"createMeld", std::make_shared<romme::CreateMeldMessageValue>(meld)})},
        {encode({"extendMeld", std::make_shared<romme::ExtendMeldMessageValue>(extension)})}};
    return all[random.Next(std::uint64_t{0}, all.size())];
  };
  int answers = 0;
  game.PlayToTheEnd([&] {
    if (random.Next(4) > 0) return;
    const int seat = random.Next(2);
    const int before[] = {game.table.LastStep(0), game.table.LastStep(1), game.table.LastStep(2)};
    game.Send(seat, game.table.LastStep(seat) - random.Next(2), nonsense());
    // A random lay-off can be legal.
    const bool isMove = game.table.LastStep(2) > before[2];
    for (int other = 0; other < 3; ++other) {
      const int got = game.table.LastStep(other) - before[other];
      if (!isMove) ASSERT_LE(got, other == seat ? 1 : 0);
      answers += got;
    }
  });
  EXPECT_GT(answers, 100);
}

TEST(RommeHostTest, SleepersArePlayedForAndCanComeBack) {
  Game game("romme-classic", 2, 3, {0});
  game.Start();
  game.WaitFor([&] { return game.IsHisTurn(0); });
  const auto first = dynamic_cast<const romme::TurnStartedMessageValue&>(*game.player(0).Heard().Value);
  EXPECT_EQ(first.DrawCardActions.size(), 2u);
  game.Pass(30500ms);
  EXPECT_EQ(game.table.missedMoves, 1);
  const auto& drawn = dynamic_cast<const romme::CardDrawnMessageValue&>(*game.player(0).Heard().Value);
  EXPECT_TRUE(drawn.IsAutoMove);
  EXPECT_FALSE(drawn.AllowedMoveCardActions) << "it is no longer his turn";
  EXPECT_TRUE(drawn.PileSnapshots) << "what he did last may not have arrived";
  EXPECT_EQ(game.table.moves[0], 1);
  game.PlayToTheEnd();
  EXPECT_EQ(game.table.missedMoves, 1);
}

TEST(RommeHostTest, WhoStaysAwayIsPlayedForNoBetterThanHisOpponents) {
  const auto scoresWith = [](std::set<int> humans) {
    Game game({.Ruleset = "romme-classic",
               .NumberOfRounds = 3,
               .NumberOfPlayers = 2,
               .RandomSeed = 5,
               .NonHumanAiType = shared::AiType::Easy},
              std::move(humans));
    game.Start();
    game.WaitFor([&] { return !game.table.places.empty(); });
    return dynamic_cast<const romme::RoundResultMessageValue&>(*game.player(0).Heard().Value).RoundResults.back();
  };
  EXPECT_EQ(scoresWith({0}).FinalScores, scoresWith({}).FinalScores);
}

TEST(RommeHostTest, WhoReconnectsInHisTurnGoesOnWhereTheTableStands) {
  Game game("romme-classic", 2, 3, {0});
  game.Start();
  game.WaitFor([&] { return game.IsHisTurn(0); });
  game.host->OnReconnected(0);
  game.Pass(0s);
  const auto asked = [&]() -> const romme::InvalidRequestMessageValue& {
    return dynamic_cast<const romme::InvalidRequestMessageValue&>(*game.player(0).Heard().Value);
  };
  EXPECT_EQ(asked().InvalidMessageKey, "drawCard");
  EXPECT_EQ(asked().DrawCardActions.size(), 2u);
  game.Send(0, *game.players[0].Decide());
  game.host->OnReconnected(0);
  game.Pass(0s);
  EXPECT_EQ(asked().InvalidMessageKey, "discardCard");
  EXPECT_GE(asked().AllowedMoveCardActions->size(), 14u);
  const int others = game.table.LastStep(1);
  game.host->OnReconnected(1);
  EXPECT_EQ(game.table.LastStep(1), others) << "there is nothing to tell him";
}

// A board that differs is corrected with the next answer, and only this board.
TEST(RommeHostTest, AWrongTableIsMendedWithoutARefusal) {
  Game game("romme-casual", 2, 3, {0});
  game.Start();
  game.WaitFor([&] { return game.IsHisTurn(0); });
  auto draw = *game.players[0].Decide();
  dynamic_cast<romme::DrawCardMessageValue&>(*draw.Value).PilesHashCode = "another table";
  game.Send(0, draw);
  EXPECT_TRUE(dynamic_cast<const romme::CardDrawnMessageValue&>(*game.player(0).Heard().Value).PileSnapshots);
  EXPECT_FALSE(dynamic_cast<const romme::CardDrawnMessageValue&>(*game.player(1).Heard().Value).PileSnapshots);
}

TEST(RommeHostTest, WhoMovesBeforeHisTableHasArrivedGetsItAgain) {
  Game game("romme-classic", 2, 3, {0});
  game.Start();
  game.WaitFor([&] { return game.IsHisTurn(0); });
  const int seen = game.table.LastStep(0);
  const auto draw = *game.players[0].Decide();
  game.host->OnReconnected(0);
  game.Send(0, seen, {rules::EncodeMessage(draw, romme::RommeJson())});
  EXPECT_TRUE(dynamic_cast<const romme::CardDrawnMessageValue&>(*game.player(0).Heard().Value).PileSnapshots);
}

TEST(RommeHostTest, TheNextRoundWaitsForThosePlayersWhoStay) {
  Game game("romme-casual", 3, 2, {0, 1});
  game.Start();
  for (int count = 0; game.player(0).Heard().Key != Keys::RoundResult; ++count) {
    ASSERT_LT(count, 100'000);
    for (const int seat : {0, 1})
      if (const auto message = game.players[static_cast<std::size_t>(seat)].Decide()) game.Send(seat, *message);
    if (game.player(0).Heard().Key != Keys::RoundResult) game.Pass(100ms);
  }
  game.Pass(1s);
  game.Send(0, *game.players[0].Decide());
  game.Pass(1s);
  EXPECT_EQ(game.player(0).Heard().Key, Keys::RoundResult);
  game.table.humans = {0};
  game.host->OnPlayerChanged(1);
  game.Pass(0s);
  EXPECT_EQ(game.player(0).Heard().Key, Keys::RoundSetup);
}

const shared::CoreGameDefinition Lesson{.Ruleset = "romme-classic",
                                        .NumberOfRounds = 1,
                                        .NumberOfPlayers = 3,
                                        .FtueType = shared::FtueType::InteractiveTutorial};

TEST(RommeHostTest, TheLessonOffersOnePileAfterTheOther) {
  Game game(Lesson, {0});
  game.Start();
  std::vector<romme::DrawCardAction> offers;
  for (const romme::Move& move : romme::MovesInLesson(game.host->Round().Piles(), 0)) {
    game.WaitFor([&] { return game.player(0).IsOnTheMove(); });
    if (move.kind == romme::Move::Kind::Draw) {
      // He reads for a while.
      game.Pass(5min);
      const auto& turn = dynamic_cast<const romme::TurnStartedMessageValue&>(*game.player(0).Heard().Value);
      EXPECT_EQ(turn.DrawCardActions.size(), 1u);
      EXPECT_EQ(turn.DrawCardActions.front().DrawCardType, move.source);
    }
    game.Send(0, game.player(0).Ask(move));
  }
  game.WaitFor([&] { return !game.table.places.empty(); });
  EXPECT_EQ(game.table.places.front(), 0);
  EXPECT_EQ(game.table.missedMoves, 0);
}

TEST(RommeHostTest, TheLessonEndsAsAMatchForWhoDoesSomethingElse) {
  Game game(Lesson, {0});
  game.Start();
  game.PlayToTheEnd();
  Game sleeper(Lesson, {0});
  sleeper.Start();
  sleeper.Pass(10min);
  sleeper.WaitFor([&] { return !sleeper.table.places.empty(); });
  EXPECT_GT(sleeper.table.missedMoves, 0);
}

// The joker of a player who leaves goes back to its meld, or on the table, and the match goes on.
TEST(RommeHostTest, WhoLeavesWithATakenJokerStopsNobody) {
  int taken = 0;
  for (int seed = 1; seed <= 12 && taken < 3; ++seed) {
    Game game("romme-classic", 2, seed, {0});
    game.Start();
    bool hasLeft = false;
    game.PlayToTheEnd([&] {
      if (hasLeft || game.host->Round().ActiveSeat() != 0 || game.host->Round().TakenJokers().empty()) return;
      hasLeft = true;
      ++taken;
      game.table.humans.clear();
      game.host->OnPlayerChanged(0);
    });
  }
  EXPECT_GT(taken, 0);
}

TEST(RommeHostTest, EveryResultWaitsForItsReader) {
  Game game("romme-casual", 3, 2, {0});
  game.Start();
  for (int round = 0; round < 2; ++round) {
    for (int count = 0; game.player(0).Heard().Key != Keys::RoundResult; ++count) {
      ASSERT_LT(count, 100'000);
      if (const auto message = game.players[0].Decide()) game.Send(0, *message);
      if (game.player(0).Heard().Key != Keys::RoundResult) game.Pass(100ms);
    }
    game.Pass(1s);
    ASSERT_EQ(game.player(0).Heard().Key, Keys::RoundResult) << round;
    const auto confirmation = game.players[0].Decide();
    ASSERT_TRUE(confirmation) << "the match is over: nobody could read the result before";
    game.Send(0, *confirmation);
    game.Pass(0s);
    EXPECT_EQ(game.player(0).Heard().Key, Keys::RoundSetup) << round;
  }
}

}  // namespace
}  // namespace service
