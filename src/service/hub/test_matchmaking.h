#pragma once

#include "service/document_session.h"
#include "service/hub/matchmaking.h"
#include "service/test_service.h"
#include "service/tournament_schedule.h"
#include "shared/design/item_list.h"

namespace service {

inline constexpr int Wealth = 1'000'000;

// A table where nothing happens until the test says so.
class WaitingHost final : public MatchHost {
 public:
  WaitingHost(const std::vector<int>& firstRound, const std::optional<MatchResult>& roundEnd, const bool& isShown,
              const bool& areRulesBroken)
      : scores(firstRound), afterRound(roundEnd), isStillShown(isShown), isBroken(areRulesBroken) {}
  void Start() override {}
  void OnMove(int, int, const rules::ByteLists&) override {}
  void OnPlayerChanged(int) override {
    if (isBroken) throw base::Error("The rules are broken");
  }
  std::vector<shared::CoreGameRoundScore> RoundScores() const override { return {{scores}}; }
  std::optional<MatchResult> ResultAfterRound() const override { return afterRound; }
  bool IsStillShown() const override { return isStillShown; }

 private:
  const std::vector<int>& scores;
  const std::optional<MatchResult>& afterRound;
  const bool& isStillShown;
  const bool& isBroken;
};

class SilentPeer final : public TextPeer {
  void Send(std::string) override {}
  void Close(std::string) override {}
};

// Players at tables of a service that lives in the test.
class MatchmakingTest : public testing::Test {
 protected:
  static inline const shared::TicketData UsualTable{"FixedEntryKneipenSkat", "table_1", {}};

  explicit MatchmakingTest(shared::GameId game = shared::GameId::Skat)
      : design(shared::DesignFolder(ASSET_FOLDER "/design", game)) {
    const auto open = [this](MatchTable& table) {
      tables.push_back(&table);
      return std::make_unique<WaitingHost>(firstRound, afterRound, isStillShown, isBroken);
    };
    hosts = {{"skat-kneipe", {shared::GameId::Skat, open, 3, 3}},
             {"skat-turnier", {shared::GameId::Skat, open, 3, 3}},
             {"maumau-german32", {shared::GameId::MauMau, open, 2, 4}},
             {"romme-classic", {shared::GameId::Romme, open, 2, 4}}};
    Restart();
  }

  // Only what is on disk remains.
  void Restart() {
    matchmaking.reset();
    functions.emplace(database, store, clock);
    tournamentFunctions.emplace(*functions, ledger, tournaments, tournamentBoards);
    matchmaking.emplace(*functions, ledger, alarms, apps, *tournamentFunctions,
                        MatchSettings{hosts, "1.0.0", allowsCheats});
    Attempt(store, "Test", [this] { matchmaking->Resume(); });
  }
  void AddPlayer(const std::string& name) {
    Attempt(store, "Test", [&] {
      Player player = ledger.Open(name);
      player.Save(shared::PlayerProfileConstants::GetPublicProfileDocumentPath,
                  shared::PublicProfile{.PlayerName = name, .Level = 30});
      player.Credit({{shared::ItemConstants::SC, Wealth}});
    });
  }
  template <class Function>
  Reply<Function> Call(const std::string& user, const typename Function::RequestPayload& payload,
                       const std::string& runId = "first") {
    const std::string body = base::ToJson(payload, {.writeNulls = false});
    return base::FromJson<Reply<Function>>(functions->Run({user, "", Function::RequestType, body, runId}));
  }
  std::string Play(const std::string& user, const shared::TicketData& table = UsualTable) {
    return Call<shared::MatchMakingRequests::CreateTicket>(user, {table}).TicketId;
  }
  std::string PlayInSecondWindow(const std::string& user) {
    return Call<shared::MatchMakingRequests::CreateTicket>(user, {UsualTable}, "second").TicketId;
  }
  // An open app. It has the same run id when it connects again.
  std::unique_ptr<DocumentSession> Open(const std::string& user, const std::string& runId = "first") {
    const base::TimePoint now = clock.UtcNow();
    return std::make_unique<DocumentSession>(store, apps, alarms, TokenClaims{"id", user, now + std::chrono::hours{1}},
                                             runId, now, peer);
  }
  // As the app does when its table has loaded.
  void SayReady(const std::string& user, const std::string& ticketId) {
    matchmaking->FindMatch(Read(ticketId).Assignment.MatchId, user)
        ->Connect(user)
        ->OnCall(rules::ICoreGameServer::ReadyToStart, {base::FreeValue(base::ParseJson("-1"))});
  }
  void Wait(base::Duration time) {
    clock.Step(time);
    while (alarms.Ring()) {
    }
  }
  shared::Ticket Read(const std::string& ticketId) {
    return Load<shared::Ticket>(store, shared::MatchmakingConstants::GetTicketDocumentPath("Default/v1", ticketId));
  }
  int Spent(const std::string& user) {
    return Wealth - shared::ItemListExtensions::GetAmount(ledger.Open(user).Inventory(), shared::ItemConstants::SC);
  }
  // What the last player gets at the table of Play().
  int LastPrize() const {
    const auto& rewards = design.FindTable("FixedEntryKneipenSkat", "table_1")->Rewards;
    return shared::ItemListExtensions::GetAmount(rewards.back(), shared::ItemConstants::SC);
  }
  int Count(const std::string& user, const std::string& counter) {
    return ledger.Open(user).Public().GetStatistic(counter);
  }
  // As on a full disk.
  void LetNothingBeSaved(bool isFull) { database.Run(isFull ? "PRAGMA query_only = 1" : "PRAGMA query_only = 0"); }
  void Ruin(const std::string& collection, const std::string& name) {
    database.Prepare("UPDATE documents SET fields = '{\"AvatarSource\":\"' WHERE collection = ? AND name = ?")
        .Bind("Default/v1/" + collection)
        .Bind(name)
        .Run();
  }

  TemporaryFolder folder;
  Database database{folder.Path() + "/matches.db"};
  DocumentStore store{database};
  GameDesign design;
  base::SteppedClock clock;
  const Ledger ledger{store, design, clock};
  Alarms alarms{clock};
  OpenApps apps;
  SilentPeer peer;
  std::vector<int> firstRound{0, 0, 0};
  // The result, if the players have nothing more to decide in the round.
  std::optional<MatchResult> afterRound;
  bool isStillShown = false;
  bool isBroken = false;
  // From the next Restart() on.
  bool allowsCheats = false;
  std::vector<MatchTable*> tables;
  MatchHosts hosts;
  std::optional<Functions> functions;
  Tournaments tournaments{ledger};
  TournamentBoards tournamentBoards{ledger, tournaments, [this] { matchmaking->CleanUp(); }};
  TournamentSchedule tournamentSchedule{ledger, hosts, tournaments, tournamentBoards};
  std::optional<TournamentFunctions> tournamentFunctions;
  std::optional<Matchmaking> matchmaking;
};

}  // namespace service
