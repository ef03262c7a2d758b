#include "service/hub/hosts.h"
#include "service/hub/test_matchmaking.h"
#include "service/leagues.h"
#include "shared/design/player_statistics.h"
#include "shared/domains/leagues.h"
#include "shared/domains/sticker_collection.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using namespace shared::MatchMakingRequests;
using Keys = shared::TicketDataConstants;
using Profiles = shared::PlayerProfileConstants;
using Statistics = shared::BasePlayerStatistics;
using shared::Match;
using shared::Ticket;
using shared::TicketData;
using shared::TicketResolveType;

TEST_F(MatchmakingTest, AFullTableTakesNobodyElse) {
  std::vector<std::string> tickets;
  for (const char* name : {"anna", "ben", "carl", "dora"}) {
    AddPlayer(name);
    tickets.push_back(Play(name));
  }
  Wait(0s);
  ASSERT_EQ(tables.size(), 1u);
  EXPECT_EQ(tables[0]->PlayerOrder(), (std::vector<std::string>{"anna", "ben", "carl"}));
  EXPECT_EQ(Read(tickets[3]).Assignment.MatchId, "");
  Wait(3s);
  ASSERT_EQ(tables.size(), 2u);
  EXPECT_EQ(tables[1]->SeatCount(), 3);
  EXPECT_NE(Read(tickets[3]).Assignment.MatchId, Read(tickets[0]).Assignment.MatchId);
}

TEST_F(MatchmakingTest, WaitsLongerWhileAFriendIsInTheLobby) {
  for (const char* name : {"anna", "ben", "carl"}) AddPlayer(name);
  const auto annas = Open("anna"), bens = Open("ben");
  const std::string givenUp = Play("anna");
  Wait(2s);
  Call<ResolveTicket>("anna", {.TicketId = givenUp, .ResolvedFrom = shared::FinishedFromValue::CancelMatchmaking});
  Play("anna");
  Wait(5s);
  EXPECT_EQ(tables.size(), 0u);
  Play("ben");
  Wait(0s);
  ASSERT_EQ(tables.size(), 1u);
  EXPECT_EQ(tables[0]->PlayerOrder()[1], "ben");

  // Now both play, so carl needn't wait for them.
  const auto carls = Open("carl");
  Play("carl");
  Wait(3s);
  EXPECT_EQ(tables.size(), 2u);
}

TEST_F(MatchmakingTest, WhoWantsAnotherGameWaitsForHisFriendWhileSheCouldCome) {
  for (const char* name : {"anna", "ben", "carl"}) AddPlayer(name);
  const TicketData again{"FixedEntryKneipenSkat", "table_1", {{"StartedFrom", shared::StartedFromValue::Rematch}}};
  const auto cancel = [this](const std::string& user, const std::string& ticketId) {
    Call<ResolveTicket>(user, {.TicketId = ticketId, .ResolvedFrom = shared::FinishedFromValue::CancelMatchmaking});
  };
  std::unique_ptr<DocumentSession> annas;
  const auto bens = Open("ben");
  struct Case {
    const char* event;
    std::function<void()> happens;
    base::Duration wait;
    bool leavesEarly = false;
  };
  for (const Case& evening :
       {Case{"she still looks at what she has won", [] {}, 15s}, Case{"she left before the end", [] {}, 6s, true},
        Case{"she comes", [&] { Play("anna", again); }, 2s},
        Case{"she plays elsewhere", [&] { Play("anna", {"FixedEntryKneipenSkat", "table_2", {}}); }, 3s},
        Case{"she goes home", [&] { annas.reset(); }, 3s},
        Case{"a stranger comes, who doesn't know her", [&] { Play("carl"); }, 8s},
        Case{"a stranger comes, and gives up at once", [&] { cancel("carl", Play("carl")); }, 15s}}) {
    Restart();
    annas = Open("anna");
    const std::string first = Play("anna");
    Play("ben");
    Wait(0s);
    if (evening.leavesEarly) Call<ResolveTicket>("anna", {first, true, shared::FinishedFromValue::LeaveTable});
    tables.back()->Finish({{9, 0, 0}, {0, 1, 1}});

    const std::string second = Play("ben", again);
    Wait(2s);
    evening.happens();
    Wait(0s);
    base::Duration waited = 2s;
    for (; Read(second).Assignment.MatchId.empty() && waited < 1min; waited += 1s) Wait(1s);
    EXPECT_EQ(waited, evening.wait) << evening.event;
  }
}

TEST_F(MatchmakingTest, WhoeverClosesHisAppEndsHisSearch) {
  for (const char* name : {"anna", "ben"}) AddPlayer(name);
  auto annas = Open("anna");
  const std::string kept = Play("anna");
  annas.reset();
  Wait(1s);
  annas = Open("anna");
  Wait(2s);
  EXPECT_NE(Read(kept).Assignment.MatchId, "") << "she was only away for a moment";
  Call<ResolveTicket>("anna", {.TicketId = kept, .ResolvedFrom = shared::FinishedFromValue::CancelMatchmaking});

  const std::string annasTicket = Play("anna");
  const std::string bensTicket = Play("ben");
  Wait(0s);
  ASSERT_EQ(tables.back()->PlayerOrder()[0], "anna");
  annas.reset();
  SayReady("ben", bensTicket);
  Wait(3s);
  EXPECT_TRUE(matchmaking->FindMatch(Read(bensTicket).Assignment.MatchId, "ben")->HasStarted()) << "without her";
  EXPECT_EQ(Read(annasTicket).Id, "");
  EXPECT_EQ(Spent("anna"), 0);

  const std::string played = Play("anna");
  Wait(3s);
  SayReady("anna", played);
  annas.reset();
  Wait(3s);
  EXPECT_GT(Spent("anna"), 0) << "the match goes on, and she can come back";
}

TEST_F(MatchmakingTest, WhoClosesOneOfTwoWindowsWhileItSearchesCanPlayInTheOther) {
  for (const char* name : {"anna", "ben"}) AddPlayer(name);
  auto other = Open("anna", "second");
  for (const auto pause : {0s, 30s}) {
    Restart();
    auto first = Open("anna");
    Play("anna");
    const std::string bens = Play("ben");
    Wait(0s);
    first.reset();
    SayReady("ben", bens);
    Wait(pause);
    EXPECT_NO_THROW(PlayInSecondWindow("anna")) << pause.count();
    EXPECT_EQ(Spent("anna"), Spent("ben")) << "one fee each";
    EXPECT_TRUE(matchmaking->FindMatch(Read(bens).Assignment.MatchId, "ben")->HasStarted()) << "without her";
  }
  const auto first = Open("anna");
  const std::string kept = Play("anna");
  other.reset();
  Wait(3s);
  EXPECT_NE(Read(kept).Assignment.MatchId, "") << "it was the other window";
}

TEST_F(MatchmakingTest, NobodySearchesWhoseWindowIsClosedWhileItsCallIsOnTheWay) {
  AddPlayer("anna");
  std::unique_ptr<DocumentSession> other;
  for (const bool hasOther : {false, true}) {
    if (hasOther) {
      other = Open("anna", "second");
      PlayInSecondWindow("anna");
    }
    Open("anna").reset();
    const std::string late = Play("anna");
    Wait(3s);
    EXPECT_EQ(Read(late).Id, "") << hasOther;
    EXPECT_EQ(Spent("anna"), 0) << hasOther;
  }
}

TEST_F(MatchmakingTest, WhoIsBackBeforeHisOldLineEndsKeepsHisSeat) {
  AddPlayer("anna");
  auto old = Open("anna");
  const std::string kept = Play("anna");
  auto back = Open("anna");
  old.reset();
  Wait(30s);
  EXPECT_NE(Read(kept).Assignment.MatchId, "") << "he still reads that his app wants to reload";
  back.reset();
  Wait(3s);
  EXPECT_EQ(Read(kept).Id, "") << "now he has closed it";
}

TEST_F(MatchmakingTest, WhoClosesOneOfTwoWindowsThatAskHimKeepsHisSeat) {
  AddPlayer("anna");
  auto first = Open("anna"), second = Open("anna", "second");
  const std::string kept = Play("anna");
  Wait(3s);
  Call<GetMatch>("anna", {.MatchId = Read(kept).Assignment.MatchId}, "second");
  first.reset();
  Wait(3s);
  EXPECT_NE(Read(kept).Assignment.MatchId, "") << "the second still asks";
  second.reset();
  Wait(3s);
  EXPECT_EQ(Read(kept).Id, "");
}

TEST_F(MatchmakingTest, ARecordThatCantBeReadStopsNobodyElse) {
  for (const char* name : {"anna", "ben"}) AddPlayer(name);
  const std::string annas = Play("anna");
  const std::string bens = Play("ben");
  Attempt(store, "Test", [&] {
    TurnLeagueSeasons(store, design, clock.UtcNow());
    clock.Step(24h);
    for (const char* name : {"anna", "ben"}) ledger.Open(name).Credit({{shared::ItemConstants::LeaguePoint, 10}});
  });
  Ruin("PublicProfile", "anna");
  Wait(3s);
  EXPECT_NE(Read(bens).Assignment.MatchId, "");
  EXPECT_NE(Read(annas).Assignment.Error, "");

  Attempt(store, "Test", [&] { TurnLeagueSeasons(store, design, clock.UtcNow() + 24h * 8); });
  const std::string path = shared::LeaguesConstants::GetParticipantInfoPath("Default/v1", "Permanent", "ben");
  EXPECT_EQ(Load<shared::ParticipantInfo>(store, path).PendingSeasonResults.size(), 1u);

  Ruin("Matchmaking", annas);
  tables[0]->Finish({{0, 0, 0}, {0, 1, 1}});
  clock.Step(4h);
  Attempt(store, "Test", [this] { matchmaking->CleanUp(); });
  EXPECT_TRUE(Read(bens).Expired) << "settled, though another ticket can't be read";
}

TEST_F(MatchmakingTest, AFullDiskTakesNobodysResult) {
  AddPlayer("anna");
  const std::string ticket = Play("anna");
  Wait(3s);
  const std::string match = Read(ticket).Assignment.MatchId;
  SayReady("anna", ticket);
  Wait(0s);
  tables.back()->Finish({{100, 0, 0}, {0, 1, 2}});
  // The result is only in memory, and the settlement can't be saved either.
  Attempt(store, "Test", [&] { store.Remove("Default/v1/MatchResults/" + match); });
  Attempt(store, "Test", [&] {
    Call<ResolveTicket>("anna", {.TicketId = ticket});
    throw DatabaseFull("Test");
  });
  Wait(0s);
  EXPECT_EQ(Call<ResolveTicket>("anna", {.TicketId = ticket}).ResolveType, TicketResolveType::Reward);
  Wait(0s);
  EXPECT_FALSE(matchmaking->FindMatch(match, "anna")) << "settled";
}

TEST_F(MatchmakingTest, TheDesignDecidesHowATableIsPlayed) {
  AddPlayer("anna");
  const std::map<std::string, std::string> wishes{
      {"Ruleset", "skat-turnier"},       {"NumberOfPlayers", "2"},
      {"NumberOfRounds", "1"},           {"NumberOfHumanPlayers", "1"},
      {"NonHumanAiType", "easy"},        {"AccountingMode", "cent-skat"},
      {"FreeTermination", "true"},       {"MoveTimeoutFactor", "99"},
      {"UnresponsiveMovesFactor", "99"}, {"RandomSeedKey", "7"},
      {"FakeCardSetKey", "Aces"},        {"Ftue", "true"},
      {"StartedFrom", "homeScreen"},     {"Rubbish", std::string(1 << 16, 'x')}};
  const Ticket ticket = Read(Play("anna", {"FixedEntryKneipenSkat", "table_1", wishes}));
  EXPECT_EQ(ticket.Ruleset, "skat-kneipe");
  EXPECT_EQ(ticket.NumberOfPlayers, 3);
  EXPECT_EQ(ticket.NumberOfRounds, 3);
  EXPECT_EQ(ticket.RandomSeed, -1);
  EXPECT_EQ(ticket.FakeCardSet, "");
  EXPECT_EQ(ticket.FtueType, shared::FtueType::None);
  const auto* group = design.FindTableGroup("FixedEntryKneipenSkat");
  auto expected = group->Tables.front().TableTicketData;
  expected.insert(group->GroupTicketData.begin(), group->GroupTicketData.end());
  expected["StartedFrom"] = "homeScreen";
  EXPECT_EQ(ticket.TicketData.Data, expected);

  EXPECT_THROW(Play("anna", {"Tutorial", "table_1", {{"Ruleset", "maumau-german32"}}}), Refusal);
  EXPECT_THROW(Play("anna", {"Tutorial", "table_1", {{"Ruleset", std::string(200, 'x')}}}), Refusal);
}

TEST_F(MatchmakingTest, RecordsTellWhoHasPlayedAndWhoseMovesAgentsMade) {
  using Counts = std::map<std::string, int>;
  AddPlayer("anna");
  const std::string ticket = Play("anna");
  EXPECT_EQ(Read(ticket).NumberOfGamesPlayed, 0);
  Wait(3s);
  tables[0]->CountMove(0, true);
  tables[0]->CountMove(0, false);
  tables[0]->MissMove(0);
  for (int agents = 0; agents < 2; ++agents) tables[0]->CountMove(0, false);
  tables[0]->CountMove(1, false);
  tables[0]->Finish({{9, 0, 0}, {0, 1, 1}});
  const auto status = Call<ResolveTicket>("anna", {.TicketId = ticket}).Match->GameStatus;
  EXPECT_EQ(status.MovesTotal, (Counts{{"anna", 4}, {tables[0]->PlayerOrder()[1], 1}}));
  EXPECT_EQ(status.AgentMovesActiveTotal, (Counts{{"anna", 1}}));
  EXPECT_EQ(status.AgentMovesUnresponsiveTotal, (Counts{{"anna", 2}}));
  EXPECT_EQ(Read(Play("anna")).NumberOfGamesPlayed, 1);
}

TEST_F(MatchmakingTest, NobodySitsAtTwoTablesOrWinsAtATournamentHeIsNotIn) {
  AddPlayer("anna");
  EXPECT_THROW(Play("anna", {"ListTournament", "table_1", {{"Ruleset", "skat-turnier"}}}), Refusal);

  const std::string first = Play("anna");
  const int fee = Spent("anna");
  const std::string second = Play("anna");
  EXPECT_EQ(Spent("anna"), fee) << "the first search is paid back";
  EXPECT_EQ(Read(first).Id, "");
  const std::string third = Play("anna");
  Wait(0s);
  EXPECT_TRUE(tables.empty()) << "three tickets of one player fill no table";
  Wait(3s);
  EXPECT_EQ(tables.size(), 1u);
  SayReady("anna", third);
  EXPECT_THROW(Play("anna"), Refusal);
  tables[0]->Finish({{9, 0, 0}, {0, 1, 1}});
  Play("anna");
  EXPECT_EQ(Count("anna", Statistics::GamesWon), 1) << "settled by the next search";
}

TEST_F(MatchmakingTest, AResultOutlivesTheService) {
  AddPlayer("anna");
  AddPlayer("ben");
  const std::string annas = Play("anna");
  const std::string bens = Play("ben");
  const int fee = Spent("ben");
  Wait(3s);
  tables[0]->Finish({{0, 24, 0}, {2, 0, 1}, {{{0, 24, 0}}}, {{{"1", {Statistics::RoundsWon}}}}});
  Restart();
  const std::string match = Read(bens).Assignment.MatchId;
  EXPECT_TRUE(Call<GetMatch>("ben", {match}).Match->GameStatus.GameOver);
  EXPECT_THROW(Call<GetMatch>("carl", {match}), Refusal) << "he was not there";
  EXPECT_EQ(Call<ResolveTicket>("anna", {.TicketId = annas}).ResolveType, TicketResolveType::Reward);
  EXPECT_EQ(Spent("anna"), fee - LastPrize()) << "the last one gets little back";
  const auto prize = Call<ResolveTicket>("ben", {.TicketId = bens});
  EXPECT_EQ(prize.ResolveType, TicketResolveType::Reward);
  EXPECT_LT(Spent("ben"), 0);
  for (const char* name : {"anna", "ben"}) {
    EXPECT_EQ(Count(name, "GamesStarted"), 1);
    EXPECT_EQ(Count(name, "RoundsPlayed_skat-kneipe"), 1);
    EXPECT_EQ(Count(name, "RoundsWon_skat-kneipe"), name == std::string("ben") ? 1 : 0);
  }
}

TEST_F(MatchmakingTest, LeavingCostsTheStakeAndWhatIsLostBeyondIt) {
  AddPlayer("anna");
  const TicketData table{"CentSkat", "table_1", {}};
  const int stake = design.FindTable("CentSkat", "table_1")->EntryCost.at(0).Amount;
  for (const int score : {0, 1000, -1000}) {
    const int before = Spent("anna");
    firstRound = {score, 0, 0};
    const std::string ticket = Play("anna", table);
    Wait(3s);
    const auto left = Call<ResolveTicket>("anna", {ticket, true, shared::FinishedFromValue::LeaveTable});
    EXPECT_EQ(left.ResolveType, TicketResolveType::Closed);
    // A point is worth 3 chips, with each of the two others.
    EXPECT_EQ(Spent("anna") - before, score < 0 ? 6000 : stake);
  }
  EXPECT_EQ(Count("anna", "GamesAbandoned_skat-turnier"), 3);
}

TEST_F(MatchmakingTest, WhoGetsTheMostChipsWinsWherePointsArePaid) {
  hosts = AllHosts();
  allowsCheats = true;
  Restart();
  AddPlayer("anna");
  struct Case {
    const char* seed;
    std::vector<int> points;
    std::vector<int> places;
  };
  for (const auto& [seed, points, places] : {
           // With the bonuses of tournaments, the first player would win.
           Case{"26", {36, 0, 96}, {1, 2, 0}},
           // The last has lost again what he had won, and paid the house twice as much as the others.
           Case{"43", {0, 0, 0}, {0, 0, 1}},
       }) {
    const std::string ticket =
        Play("anna", {"CentSkat", "table_6", {{Keys::RandomSeedKey, seed}, {Keys::NonHumanAiTypeKey, "1"}}});
    Wait(0s);
    SayReady("anna", ticket);
    auto& match = *matchmaking->FindMatch(Read(ticket).Assignment.MatchId, "anna");
    const auto& status = match.Record().GameStatus;
    for (int second = 0; second < 1000 && !status.GameOver; ++second) Wait(1s);
    EXPECT_EQ(status.Scores, points) << seed;
    EXPECT_EQ(status.Places, places) << seed;
  }
}

TEST_F(MatchmakingTest, WhoSharesAPlaceSharesItsPrizes) {
  using Amounts = std::vector<int>;
  struct Case {
    std::vector<int> places;
    Amounts chips, vipPoints;
  };
  const std::vector<std::string> names{"anna", "ben", "carl"};
  for (const auto& name : names) AddPlayer(name);
  const TicketData table{"FixedEntryKneipenSkat", "table_2", {}};
  // Three places are worth 2400, 700 and 150 chips, the first one also 5 VIP points.
  for (const Case& result :
       {Case{{0, 1, 2}, {2400, 700, 150}, {5, 0, 0}}, Case{{0, 0, 0}, {1083, 1083, 1083}, {1, 1, 1}},
        Case{{1, 0, 0}, {150, 1550, 1550}, {0, 2, 2}}, Case{{2, 0, 0}, {150, 1550, 1550}, {0, 2, 2}},
        Case{{1, 0, 1}, {425, 2400, 425}, {0, 5, 0}}}) {
    std::vector<std::string> tickets;
    for (const auto& name : names) tickets.push_back(Play(name, table));
    Wait(0s);
    tables.back()->Finish({{0, 0, 0}, result.places});
    Amounts chips, vipPoints;
    for (std::size_t seat = 0; seat < names.size(); ++seat) {
      const int before = Spent(names[seat]);
      const auto rewards = Call<ResolveTicket>(names[seat], {.TicketId = tickets[seat]}).Rewards;
      const auto won = [&](const char* item) { return shared::ItemListExtensions::GetAmount(rewards, item); };
      chips.push_back(won(shared::ItemConstants::SC));
      vipPoints.push_back(won(shared::ItemConstants::VipPoint));
      EXPECT_EQ(before - Spent(names[seat]), chips.back()) << "the result shows what is paid";
      EXPECT_EQ(won(shared::ItemConstants::XP), result.places[seat] == 0 ? 16 : 8);
    }
    EXPECT_EQ(chips, result.chips);
    EXPECT_EQ(vipPoints, result.vipPoints);
  }
}

TEST_F(MatchmakingTest, TheProfileCountsChipsThatWereWonAndNoStakes) {
  struct Case {
    const char* group;
    std::vector<int> places;
    int score;
    bool hasVoucher;
    int won;
  };
  AddPlayer("anna");
  const char* const prizes = "FixedEntryKneipenSkat";
  // The stake is 300. Three places are worth 720, 210 and 45 chips; a point at the other table 3 with each opponent.
  for (const Case& match : {Case{prizes, {0, 1, 2}, 0, false, 420}, Case{prizes, {1, 0, 2}, 0, false, 0},
                            Case{prizes, {2, 0, 1}, 0, false, 0}, Case{prizes, {0, 0, 0}, 0, false, 25},
                            Case{prizes, {0, 1, 2}, 0, true, 720}, Case{"CentSkat", {0, 0, 0}, 0, false, 0},
                            Case{"CentSkat", {0, 1, 1}, 100, false, 600}, Case{"CentSkat", {2, 0, 0}, -10, false, 0}}) {
    if (match.hasVoucher) {
      const std::string voucher = shared::ItemConstants::GetTableTicketId("FixedEntry", "table_1");
      Attempt(store, "Test", [&] { ledger.Open("anna").Credit({{voucher, 1}}); });
    }
    const int before = Count("anna", Statistics::ChipsWon);
    const std::string ticket = Play("anna", {match.group, "table_1", {}});
    Wait(3s);
    tables.back()->Finish({{match.score, 0, 0}, match.places, {{{match.score, 0, 0}}}});
    Call<ResolveTicket>("anna", {.TicketId = ticket});
    EXPECT_EQ(Count("anna", Statistics::ChipsWon) - before, match.won)
        << match.group << ", place " << match.places.front() << ", score " << match.score;
  }
}

TEST_F(MatchmakingTest, NobodyGetsRichByPassing) {
  AddPlayer("anna");
  for (const auto& group : design.TableGroups) {
    for (const auto& table : group.Tables) {
      const int stake = shared::ItemListExtensions::GetAmount(table.EntryCost, shared::ItemConstants::SC);
      const bool isForPrizes = stake > 0 && table.CentSkat.PointItem.empty();
      if (!isForPrizes) continue;
      const int before = Spent("anna");
      const std::string ticket = Play("anna", {group.TableGroupId, table.TableId, {}});
      Wait(3s);
      tables.back()->Finish({{0, 0, 0}, {0, 0, 0}});
      Call<ResolveTicket>("anna", {.TicketId = ticket});
      EXPECT_GE(Spent("anna"), before - 83) << group.TableGroupId << " " << table.TableId;
    }
  }
}

TEST_F(MatchmakingTest, AHigherTableCountsMoreForTheLeague) {
  using shared::ItemConstants;
  AddPlayer("anna");
  Attempt(store, "Test", [&] { TurnLeagueSeasons(store, design, clock.UtcNow()); });
  const auto play = [&](const char* table) {
    const std::string ticket = Play("anna", {"FixedEntryKneipenSkat", table, {}});
    Wait(3s);
    tables.back()->Finish({{50, 20, 10}, {0, 1, 2}});
    return Call<ResolveTicket>("anna", {ticket, false, shared::FinishedFromValue::MatchOver}).Rewards;
  };
  const auto rewards = play("table_2");
  const auto won = [&rewards](const char* item) { return shared::ItemListExtensions::GetAmount(rewards, item); };
  ASSERT_GT(won(ItemConstants::XP), 0);
  EXPECT_EQ(won(ItemConstants::LeaguePoint), 2 * won(ItemConstants::XP));
  EXPECT_EQ(ledger.Open("anna").Public().VipRankInfo.VipPoints, won(ItemConstants::VipPoint));

  Attempt(store, "Test",
          [&] { ledger.Open("anna").UpdatePublic([](shared::PublicProfile& profile) { profile.Level = 1; }); });
  EXPECT_EQ(shared::ItemListExtensions::GetAmount(play("table_1"), ItemConstants::LeaguePoint), 0)
      << "nobody is promised what wouldn't count";
}

TEST_F(MatchmakingTest, WhoLeavesBetweenTwoRoundsIsPaidForThoseHePlayed) {
  AddPlayer("anna");
  const TicketData table{"FixedEntryKneipenSkat", "table_1", {}};
  const int prize = shared::ItemListExtensions::GetAmount(
      design.FindTable(table.TableGroupId, table.TableId)->Rewards.at(0), shared::ItemConstants::SC);
  const std::string ticket = Play("anna", table);
  Wait(3s);
  ASSERT_EQ(Read(ticket).NumberOfRounds, 3);
  const int fee = Spent("anna");
  afterRound = {{24, 0, 0}, {0, 1, 1}, {{{24, 0, 0}}}, {{{"0", {Statistics::RoundsWon}}}}};
  matchmaking->FindMatch(Read(ticket).Assignment.MatchId, "anna")->Leave("anna");
  // The others play on, and her agent loses.
  afterRound.reset();
  tables[0]->Finish({{24, 50, 50}, {2, 0, 0}});
  const auto left = Call<ResolveTicket>("anna", {ticket, true, shared::FinishedFromValue::LeaveTable});
  EXPECT_EQ(left.ResolveType, TicketResolveType::Reward);
  EXPECT_NEAR(fee - Spent("anna"), prize / 3.0, 1);
  EXPECT_EQ(Count("anna", Statistics::RoundsPlayed), 1);
  EXPECT_EQ(Count("anna", Statistics::GamesWon), 1);
  EXPECT_EQ(Count("anna", Statistics::GamesAbandoned), 0);
}

TEST_F(MatchmakingTest, ASearchCanBeCancelledUntilTheMatchStarts) {
  for (const char* name : {"anna", "ben", "carl"}) AddPlayer(name);
  const auto cancel = [this](const std::string& user, const std::string& ticketId) {
    return Call<ResolveTicket>(user,
                               {.TicketId = ticketId, .ResolvedFrom = shared::FinishedFromValue::CancelMatchmaking})
        .ResolveType;
  };
  const std::string annas = Play("anna");
  const std::string bens = Play("ben");
  const std::string carls = Play("carl");
  Wait(0s);
  SayReady("anna", annas);
  EXPECT_EQ(cancel("carl", carls), TicketResolveType::ChargeBack);
  EXPECT_EQ(Spent("carl"), 0);
  const int fee = Spent("ben");
  Wait(20s);
  // Ben has never said that he is ready, but could follow the match.
  EXPECT_EQ(cancel("ben", bens), TicketResolveType::Closed);
  EXPECT_EQ(Spent("ben"), fee);
  EXPECT_EQ(Count("ben", Statistics::GamesAbandoned), 1);
  EXPECT_TRUE(matchmaking->HasRunningMatch()) << "the service stays for it";
}

TEST_F(MatchmakingTest, WithoutAnybodyThereNoMatchStarts) {
  AddPlayer("anna");
  const std::string late = Play("anna");
  Wait(3s);
  Wait(60s);
  EXPECT_FALSE(matchmaking->HasRunningMatch());
  SayReady("anna", late);
  EXPECT_TRUE(matchmaking->HasRunningMatch());
  tables[0]->Finish({{0, 0, 0}, {0, 1, 1}});
  EXPECT_FALSE(matchmaking->HasRunningMatch());
  EXPECT_EQ(Call<ResolveTicket>("anna", {.TicketId = late}).ResolveType, TicketResolveType::Reward);

  const int before = Spent("anna");
  const std::string forgotten = Play("anna");
  Wait(3s);
  Wait(20s);
  Wait(2min);
  EXPECT_EQ(Call<ResolveTicket>("anna", {.TicketId = forgotten}).ResolveType, TicketResolveType::ChargeBack);
  EXPECT_EQ(Spent("anna"), before) << "nobody pays for an empty table";
}

TEST_F(MatchmakingTest, ALostMatchIsStillLostForWhoSettlesLast) {
  AddPlayer("anna");
  AddPlayer("ben");
  Play("anna");
  clock.Step(2s);
  const std::string bens = Play("ben");
  const int fee = Spent("ben");
  Wait(3s);
  tables[0]->Finish({{0, 0, 0}, {0, 2, 1}});
  clock.Step(3h - 4s);
  for (int chore = 0; chore < 2; ++chore) {
    Attempt(store, "Test", [this] { matchmaking->CleanUp(); });
    clock.Step(1min);
  }
  EXPECT_EQ(Spent("ben"), fee - LastPrize());
  // He hears of it when he comes, and gets nothing more.
  const auto news = Call<ResolveTicket>("ben", {.TicketId = bens});
  EXPECT_EQ(news.ResolveType, TicketResolveType::Reward);
  EXPECT_EQ(shared::ItemListExtensions::GetAmount(news.Rewards, shared::ItemConstants::SC), LastPrize());
  EXPECT_EQ(Spent("ben"), fee - LastPrize());
  EXPECT_EQ(Read(bens).Id, "");
}

TEST_F(MatchmakingTest, NoClockEndsAMatchThatIsStillPlayed) {
  const auto cleanUp = [this] { Attempt(store, "Test", [this] { matchmaking->CleanUp(); }); };
  AddPlayer("anna");
  const std::string ticket = Play("anna");
  const int fee = Spent("anna");
  Wait(3s);
  SayReady("anna", ticket);
  Wait(0s);
  // The computer has slept.
  clock.Step(4h);
  cleanUp();
  ASSERT_TRUE(matchmaking->HasRunningMatch());
  EXPECT_TRUE(tables[0]->IsPlayedByHuman(0));
  const Ticket kept = Read(ticket);
  EXPECT_TRUE(kept.ClientExpireTime == base::NoTime || kept.ClientExpireTime > clock.UtcNow()) << "apps ask for it";
  EXPECT_FALSE(Call<GetMatch>("anna", {kept.Assignment.MatchId}).Match->GameStatus.GameOver);

  tables[0]->Finish({{0, 50, 20}, {2, 0, 1}});
  cleanUp();
  EXPECT_EQ(Call<ResolveTicket>("anna", {.TicketId = ticket}).ResolveType, TicketResolveType::Reward)
      << "there is time to read how it ended";
  EXPECT_EQ(Spent("anna"), fee - LastPrize());
}

TEST_F(MatchmakingTest, ATableThatStillShowsItsLastRoundIsThereAfterANight) {
  const auto cleanUp = [this] { Attempt(store, "Test", [this] { matchmaking->CleanUp(); }); };
  AddPlayer("anna");
  const std::string ticket = Play("anna");
  Wait(3s);
  SayReady("anna", ticket);
  Wait(0s);
  const std::string match = Read(ticket).Assignment.MatchId;
  isStillShown = true;
  tables[0]->Finish({{0, 50, 20}, {2, 0, 1}});
  clock.Step(10h);
  cleanUp();
  Wait(0s);
  EXPECT_TRUE(matchmaking->FindMatch(match, "anna"));
  isStillShown = false;
  cleanUp();
  Wait(0s);
  EXPECT_FALSE(matchmaking->FindMatch(match, "anna"));
}

TEST_F(MatchmakingTest, ALostMatchWaitsForItsPlayerToPayHimBack) {
  AddPlayer("anna");
  const std::string ticket = Play("anna");
  Wait(3s);
  Restart();
  clock.Step(24h);
  Attempt(store, "Test", [this] { matchmaking->CleanUp(); });
  EXPECT_EQ(Call<ResolveTicket>("anna", {.TicketId = ticket}).ResolveType, TicketResolveType::ChargeBack);
  EXPECT_EQ(Spent("anna"), 0);
}

TEST_F(MatchmakingTest, TheThirdMissedMoveInARowCostsTheSeat) {
  AddPlayer("anna");
  const std::string ticket = Play("anna");
  Wait(3s);
  SayReady("anna", ticket);
  for (int missed = 0; missed < 2; ++missed) tables.at(0)->MissMove(0);
  // She is back.
  SayReady("anna", ticket);
  for (int missed = 0; missed < 3; ++missed) {
    EXPECT_TRUE(tables.at(0)->IsPlayedByHuman(0)) << missed;
    tables[0]->MissMove(0);
  }
  EXPECT_FALSE(tables[0]->IsPlayedByHuman(0));
}

TEST_F(MatchmakingTest, WhoHasLostHisSeatIsToldForAMonth) {
  const TicketData table{"CentSkat", "table_1", {}};
  const auto cleanUp = [this] { Attempt(store, "Test", [this] { matchmaking->CleanUp(); }); };
  for (const auto& [name, absence, news] :
       {std::tuple{"anna", base::Duration{1min}, TicketResolveType::Closed},
        std::tuple{"ben", base::Duration{24h * 29}, TicketResolveType::Closed},
        std::tuple{"carl", base::Duration{24h * 31}, TicketResolveType::TicketNotFound}}) {
    AddPlayer(name);
    const std::string ticket = Play(name, table);
    Wait(3s);
    SayReady(name, ticket);
    // A point is worth 3 chips, with each of the two others.
    firstRound = {-1000, 0, 0};
    for (int missed = 0; missed < 3; ++missed) tables.back()->MissMove(0);
    EXPECT_EQ(Spent(name), 6000);
    // His agent is no better.
    firstRound = {-5000, 0, 0};
    tables.back()->Finish({{-5000, 0, 0}, {2, 0, 0}, {{firstRound}}});
    clock.Step(absence);
    cleanUp();
    cleanUp();
    Restart();
    EXPECT_EQ(Call<ResolveTicket>(name, {.TicketId = ticket}).ResolveType, news) << name;
    EXPECT_EQ(Read(ticket).Id, "") << "told once";
    EXPECT_EQ(Spent(name), 6000) << "settled once";
    EXPECT_EQ(Count(name, Statistics::GamesAbandoned), 1);
  }
}

TEST_F(MatchmakingTest, WhoHasLostHisSeatMayPlayBeforeHeIsTold) {
  AddPlayer("anna");
  const std::string lost = Play("anna");
  Wait(3s);
  SayReady("anna", lost);
  for (int missed = 0; missed < 3; ++missed) tables.back()->MissMove(0);
  const int fee = Spent("anna");
  const std::string next = Play("anna");
  EXPECT_EQ(Spent("anna"), 2 * fee);
  Call<ResolveTicket>("anna", {next, false, shared::FinishedFromValue::CancelMatchmaking});
  EXPECT_EQ(Call<ResolveTicket>("anna", {.TicketId = lost}).ResolveType, TicketResolveType::Closed);
  EXPECT_EQ(Spent("anna"), fee);
}

TEST_F(MatchmakingTest, ATableTicketPaysInPlaceOfChips) {
  AddPlayer("anna");
  const std::string voucher = shared::ItemConstants::GetTableTicketId("FixedEntry", "table_1");
  Attempt(store, "Test", [&] { ledger.Open("anna").Credit({{voucher, 1}}); });
  const auto held = [&] { return shared::ItemListExtensions::GetAmount(ledger.Open("anna").Inventory(), voucher); };
  const std::string search = Play("anna");
  EXPECT_EQ(Spent("anna"), 0);
  EXPECT_EQ(held(), 0);
  Call<ResolveTicket>("anna", {search, false, shared::FinishedFromValue::CancelMatchmaking});
  EXPECT_EQ(held(), 1);
}

TEST_F(MatchmakingTest, WhoLeavesTheTutorialHasBeenThere) {
  AddPlayer("anna");
  const std::string ticket = Play("anna", {"Tutorial", "table_1", {{"Ruleset", "skat-kneipe"}}});
  Wait(0s);
  ASSERT_EQ(tables.size(), 1u) << "a newcomer waits for nobody";
  const auto left = Call<ResolveTicket>("anna", {ticket, true, shared::FinishedFromValue::LeaveTable});
  EXPECT_EQ(left.ResolveType, TicketResolveType::ChargeBack);
  EXPECT_EQ(Count("anna", Statistics::GamesAbandoned), 1);
}

TEST_F(MatchmakingTest, AMatchThatCantGoOnCostsNothing) {
  AddPlayer("anna");
  const std::string ticket = Play("anna");
  Wait(3s);
  const Alarm broken = tables[0]->After(1s, [] { throw base::Error("The rules are broken"); });
  Wait(1s);
  EXPECT_EQ(Call<ResolveTicket>("anna", {.TicketId = ticket}).ResolveType, TicketResolveType::ChargeBack);
  EXPECT_EQ(Spent("anna"), 0);

  // It ends with her leaving, or with the last turn that she misses, and no connection holds it any more.
  for (const bool isAsleep : {false, true}) {
    const std::string left = Play("anna");
    Wait(3s);
    SayReady("anna", left);
    isBroken = true;
    const Alarm lastTurn = tables.back()->After(0s, [&] {
      if (!isAsleep) return;
      for (int missed = 0; missed < 3; ++missed) tables.back()->MissMove(0);
      tables.back()->Finish({{0, 0, 0}, {2, 0, 1}});
    });
    Wait(0s);
    const auto settled = Call<ResolveTicket>("anna", {left, true, shared::FinishedFromValue::CancelRejoin});
    EXPECT_EQ(settled.ResolveType, TicketResolveType::ChargeBack) << isAsleep;
    EXPECT_EQ(Spent("anna"), 0) << isAsleep;
    isBroken = false;
  }

  // A newer service may no longer host the rules.
  const std::string hopeless = Play("anna");
  hosts.erase("skat-kneipe");
  Restart();
  EXPECT_NE(Read(hopeless).Assignment.Error, "");
}

TEST_F(MatchmakingTest, AFullDiskStopsNeitherASearchNorAMatch) {
  for (const char* name : {"anna", "ben", "carl"}) AddPlayer(name);
  for (const auto& names : {std::vector{"anna"}, {"anna", "ben", "carl"}}) {
    std::vector<std::string> tickets;
    for (const char* name : names) tickets.push_back(Play(name));
    LetNothingBeSaved(true);
    Wait(10s);
    LetNothingBeSaved(false);
    EXPECT_EQ(Read(tickets[0]).Assignment, shared::Assignment{});
    Wait(1s);
    const std::string match = Read(tickets[0]).Assignment.MatchId;
    ASSERT_NE(match, "");
    for (const std::string& ticket : tickets) EXPECT_EQ(Read(ticket).Assignment.MatchId, match);

    LetNothingBeSaved(true);
    EXPECT_NO_THROW(tables.back()->Finish({{9, 0, 0}, {0, 1, 1}})) << "the host may have more to show";
    LetNothingBeSaved(false);
    Attempt(store, "Test", [this] { matchmaking->CleanUp(); });
    Restart();
    for (std::size_t seat = 0; seat < names.size(); ++seat)
      EXPECT_EQ(Call<ResolveTicket>(names[seat], {.TicketId = tickets[seat]}).ResolveType, TicketResolveType::Reward);
  }
}

// The others would wait for him, and he would lose his stake.
TEST_F(MatchmakingTest, WhoGoesHomeWhileNothingCanBeSavedGetsNoSeat) {
  for (const char* name : {"anna", "ben"}) AddPlayer(name);
  const auto bens = Open("ben");
  for (const bool closesApp : {true, false}) {
    Restart();
    auto annas = Open("anna");
    const std::string left = Play("anna");
    const std::string kept = Play("ben");
    if (closesApp) {
      annas.reset();
    } else {
      Attempt(store, "Test", [&] {
        Call<ResolveTicket>("anna", {.TicketId = left, .ResolvedFrom = shared::FinishedFromValue::CancelMatchmaking});
        throw DatabaseFull("Her call isn't saved");
      });
    }
    LetNothingBeSaved(true);
    Wait(10s);
    LetNothingBeSaved(false);
    Wait(3s);
    EXPECT_EQ(Read(left).Id, "") << closesApp;
    EXPECT_EQ(Spent("anna"), 0) << closesApp;
    SayReady("ben", kept);
    EXPECT_TRUE(matchmaking->HasRunningMatch()) << "he waits for nobody";
  }
}

TEST_F(MatchmakingTest, WhoGaveUpInTimePaysNothingAlthoughItWasSavedAfterTheStart) {
  for (const char* name : {"anna", "ben"}) AddPlayer(name);
  for (const bool closesApp : {false, true}) {
    auto annas = Open("anna");
    const std::string left = Play("anna");
    const std::string kept = Play("ben");
    Wait(1s);
    if (closesApp) annas.reset();
    // Her call is still on the way when her window closes.
    Wait(2500ms);
    Attempt(store, "Test", [&] {
      Call<ResolveTicket>("anna", {.TicketId = left, .ResolvedFrom = shared::FinishedFromValue::CancelMatchmaking});
      throw DatabaseFull("Her call isn't saved");
    });
    SayReady("ben", kept);
    ASSERT_TRUE(matchmaking->HasRunningMatch());
    Wait(500ms);
    Wait(1s);
    EXPECT_EQ(Read(left).Id, "") << closesApp;
    EXPECT_EQ(Spent("anna"), 0) << closesApp;
    Restart();
  }
}

TEST_F(MatchmakingTest, StickerPacksAreKnownDuringTheMatch) {
  AddPlayer("anna");
  Attempt(store, "Test", [&] {
    ledger.Open("anna").Save(shared::StickerCollectionConstants::GetStickerCollectionProgressPath,
                             shared::StickerCollectionProgress{
                                 .CurrentSeasonProgress = shared::StickerSeasonProgress{
                                     .StickerTableDropsId = design.StickerTableDrops.at(0).StickerTableDropsId}});
  });
  const auto packsOf = [](std::vector<shared::Item> rewards) {
    std::erase_if(rewards, [](const auto& item) { return !shared::ItemConstants::IsStickerPackId(item.Id); });
    return rewards;
  };
  // Packs are won by chance, so it takes many matches.
  std::size_t won = 0;
  for (int match = 0; match < 150; ++match) {
    const std::string id = Play("anna");
    Wait(3s);
    const auto rewards = Read(id).PotentialTicketRewards;
    tables.back()->Finish({{0, 0, 0}, {match % 3, 0, 0}});
    const auto packs = packsOf(Call<ResolveTicket>("anna", {.TicketId = id}).Rewards);
    for (const char* place : {"0", "1", "2"}) EXPECT_EQ(packsOf(rewards.at(place)), packs);
    won += packs.size();
  }
  EXPECT_GT(won, 0u);
}

}  // namespace
}  // namespace service
