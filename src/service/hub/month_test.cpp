#include <random>

#include "rules/places.h"
#include "service/hub/test_hub_talk.h"
#include "service/test_service.h"
#include "shared/design/item_list.h"
#include "shared/domains/meta_game_requests.h"
#include "shared/domains/tournaments.h"
#include "shared/firebase/document_record.h"

namespace service {
namespace {

using namespace shared::MatchMakingRequests;
using namespace shared::MetaGameRequests;
using shared::ItemConstants;

// Stands still until the test moves it; the service's thread reads it.
class CalendarClock final : public base::Clock {
 public:
  explicit CalendarClock(std::shared_ptr<std::atomic<base::Duration>> shownTime) : passed(std::move(shownTime)) {}
  base::TimePoint UtcNow() const override { return start + passed->load(); }
  base::Duration SinceStart() const override { return passed->load(); }
  base::Duration UtcOffset() const override { return {}; }

 private:
  const base::TimePoint start = base::FromUnixMilliseconds(1'790'000'000'000);
  std::shared_ptr<std::atomic<base::Duration>> passed;
};

// A match that ends at once, with everybody as likely to win, and to win as much as the made-up players do.
class DiceHost final : public MatchHost {
 public:
  DiceHost(MatchTable& matchTable, const TournamentScores& usualScores) : table(matchTable), usual(usualScores) {}
  void Start() override {
    std::mt19937 random{std::random_device{}()};
    std::normal_distribution<> points(usual.Usual, usual.Spread);
    std::vector<int> scores(static_cast<std::size_t>(table.SeatCount()));
    for (int& score : scores) score = static_cast<int>(points(random));
    table.Publish(std::vector<rules::CoreGameStep>(scores.size()));
    table.Finish({scores, rules::PlacesWithGaps(scores)});
  }
  void OnMove(int, int, const rules::ByteLists&) override {}

 private:
  MatchTable& table;
  const TournamentScores& usual;
};

// Somebody who pays nothing: he takes what is free, and plays some matches every evening, at the best table that
// doesn't cost him more than a fifth of his chips.
class MonthTest : public testing::Test {
 protected:
  struct Month {
    int leastChips = std::numeric_limits<int>::max();
    int chips = 0;
    int level = 0;
    int matches = 0;
    int daysWithoutTable = 0;
    int tournaments = 0;
    // What they have brought, without their fees.
    int tournamentChips = 0;
  };

  ServiceOptions Options() {
    ServiceOptions options = TestOptions(folder);
    // Lets players sit down alone, without a search.
    options.allowsCheats = true;
    const auto open = [this](MatchTable& table) { return std::make_unique<DiceHost>(table, design.TournamentScores); };
    for (const char* ruleset : {"skat-kneipe", "skat-turnier"}) options.hosts[ruleset] = {shared::GameId::Skat, open};
    return options;
  }

  // By the last part of their path.
  template <class Record>
  std::map<std::string, Record> ReadAll(TestApp& app, const std::string& path) {
    DocumentTalk talk(network, app.address, app.session.IdToken);
    talk.Send({.Id = 1, .Path = path});
    std::map<std::string, Record> records;
    for (const auto& document : talk.Next().Documents)
      records[document.Path.substr(document.Path.rfind('/') + 1)] =
          shared::FromDocument<Record>(shared::FieldsFromJson(*document.Fields));
    return records;
  }
  template <class Record>
  Record Read(TestApp& app, const std::string& collection) {
    return ReadAll<Record>(app, app.Own(collection)).at(app.UserId());
  }
  int Chips(TestApp& app) {
    return shared::ItemListExtensions::GetAmount(Read<shared::ItemContainer>(app, "Inventory").Items,
                                                 ItemConstants::SC);
  }
  void Pass(std::chrono::hours time) {
    *passed = passed->load() + time;
    running.DoWhatIsDue();
  }

  // False when the player can't afford any.
  bool PlayMatch(TestApp& app) {
    const int chips = Chips(app);
    const int level = Read<shared::PublicProfile>(app, "PublicProfile").Level;
    const shared::TableDefinition* chosen = nullptr;
    for (const auto& table : design.FindTableGroup(Group)->Tables) {
      const int cost = table.EntryCost.front().Amount;
      if (table.UnlockLevel <= level && cost <= (chosen ? chips / 5 : chips)) chosen = &table;
    }
    if (!chosen) return false;
    Play(app, {Group, chosen->TableId, {}});
    return true;
  }

  void Play(TestApp& app, shared::TicketData table) {
    table.Data["NumberOfHumanPlayers"] = "1";
    const std::string ticketId = app.Call<CreateTicket>({table}).TicketId;
    HubTalk hub(app, WaitForMatch(app, ticketId), app.UserId());
    hub.Call("ReadyToStart", -1);
    hub.NextStep();
    EXPECT_EQ(app.Call<ResolveTicket>({.TicketId = ticketId}).ResolveType, shared::TicketResolveType::Reward);
    for (const int reached : Read<shared::PrivateProfile>(app, "PrivateProfile").PendingLevelUpRewards)
      app.Call<ClaimLevelUpReward>({reached});
  }

  // Takes the prize of the last one, then joins the one that runs and plays all of its games. False when there is none
  // to join.
  bool PlayTournament(TestApp& app) {
    using namespace shared::TournamentsRequests;
    using shared::TournamentsConstants;
    const std::string root = "Default/v1";
    const std::string own = TournamentsConstants::GetParticipantProgressCollectionPath(root, app.UserId());
    const base::TimePoint now = clock.UtcNow();
    for (const auto& [id, progress] : ReadAll<shared::TournamentProgress>(app, own)) {
      if (now <= progress.EndTime) {
        if (progress.HasJoined) return false;
        continue;
      }
      if (app.Call<FinishTournament>({id}).TournamentResult.HasJoined) app.Call<ClaimTournamentReward>({id});
    }
    const int level = Read<shared::PublicProfile>(app, "PublicProfile").Level;
    const auto& definition = design.Tournaments.at(0);
    for (const auto& [id, tournament] :
         ReadAll<shared::Tournament>(app, TournamentsConstants::GetScheduledTournamentsCollectionPath(root))) {
      if (level < definition.MinLevel || !shared::TournamentExtensions::JoinPossible(tournament, now)) continue;
      app.Call<AssignTournament>({id});
      const int segment = ReadAll<shared::TournamentProgress>(app, own).at(id).AssignedSegment;
      if (Chips(app) / 5 < definition.Segments.at(static_cast<std::size_t>(segment)).EntryCost.front().Amount) continue;
      app.Call<JoinTournament>({id});
      for (std::size_t game = 0; game < definition.Games.size(); ++game)
        Play(app, {definition.TableGroupId, "table_" + std::to_string(segment + 1), {{"TournamentId", id}}});
      return true;
    }
    return false;
  }

  Month Live(bool playsTournaments) {
    constexpr int Days = 30;
    constexpr int MatchesADay = 6;
    TestApp app(network, shared::GameAddress(running.Info(), "skt"));
    app.SignIn();
    app.Call<Login>({});
    app.Call<BuyPack>({.PackId = "pack_welcome_gift"});
    Month month;
    for (int day = 0; day < Days; ++day) {
      // Two visits a day; the second one is to play.
      app.Call<BuyPack>({.PackId = "pack_free_chips_timer"});
      Pass(std::chrono::hours{9});
      app.session = app.Account(shared::AccountRoutes::RefreshSession, app.session.RefreshToken);
      app.Call<BuyPack>({.PackId = "pack_free_chips_timer"});
      app.Call<BuyPack>({.PackId = "pack_free_daily_spin"});
      int played = 0;
      while (played < MatchesADay && PlayMatch(app)) ++played;
      month.matches += played;
      if (playsTournaments) {
        const int before = Chips(app);
        if (PlayTournament(app)) ++month.tournaments;
        month.tournamentChips += Chips(app) - before;
      }
      if (played == 0) ++month.daysWithoutTable;
      month.leastChips = std::min(month.leastChips, Chips(app));
      Pass(std::chrono::hours{15});
      app.session = app.Account(shared::AccountRoutes::RefreshSession, app.session.RefreshToken);
    }
    month.chips = Chips(app);
    month.level = Read<shared::PublicProfile>(app, "PublicProfile").Level;
    return month;
  }

  static constexpr const char* Group = "FixedEntryKneipenSkat";
  TemporaryFolder folder;
  const GameDesign design{shared::DesignFolder(ASSET_FOLDER "/design", shared::GameId::Skat)};
  std::shared_ptr<std::atomic<base::Duration>> passed = std::make_shared<std::atomic<base::Duration>>();
  const CalendarClock clock{passed};
  Service running{Options(), std::make_unique<CalendarClock>(passed)};
  AppNetwork network;
};

TEST_F(MonthTest, WhoPaysNothingNeitherStarvesNorDrowns) {
  constexpr int Players = 4;
  int chips = 0;
  for (int player = 1; player <= Players; ++player) {
    const bool playsTournaments = player % 2 == 0;
    const Month month = Live(playsTournaments);
    const std::string told = fmt::format(
        "player {}: {} matches, level {}, {} chips, never less than {}, {} days without a table, {} tournaments for {} "
        "chips",
        player, month.matches, month.level, month.chips, month.leastChips, month.daysWithoutTable, month.tournaments,
        month.tournamentChips);
    RecordProperty("player" + std::to_string(player), told);
    EXPECT_LE(month.daysWithoutTable, 1) << told;
    EXPECT_GT(month.matches, 150) << told;
    if (playsTournaments) EXPECT_GT(month.tournaments, 5) << told;
    chips += month.chips;
  }
  // Less than a pack for 20 euros brings. One player alone may be lucky.
  EXPECT_LT(chips / Players, 80'000);
}

}  // namespace
}  // namespace service
