#include <random>

#include "service/hub/test_hub_talk.h"
#include "service/test_service.h"
#include "shared/design/item_list.h"
#include "shared/domains/meta_game_requests.h"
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

// A match that ends at once, with everybody as likely to win.
class DiceHost final : public MatchHost {
 public:
  explicit DiceHost(MatchTable& matchTable) : table(matchTable) {}
  void Start() override {
    std::vector<int> places{0, 1, 2};
    std::shuffle(places.begin(), places.end(), std::mt19937{std::random_device{}()});
    table.Publish(std::vector<rules::CoreGameStep>(places.size()));
    table.Finish({std::vector<int>(places.size()), places});
  }
  void OnMove(int, int, const rules::ByteLists&) override {}

 private:
  MatchTable& table;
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
  };

  static ServiceOptions Options(const TemporaryFolder& folder) {
    ServiceOptions options = TestOptions(folder);
    // Lets players sit down alone, without a search.
    options.allowsCheats = true;
    options.hosts["skat-kneipe"] = {shared::GameId::Skat,
                                    [](MatchTable& table) { return std::make_unique<DiceHost>(table); }};
    return options;
  }

  template <class Record>
  Record Read(TestApp& app, const std::string& collection) {
    DocumentTalk talk(network, app.address, app.session.IdToken);
    talk.Send({.Id = 1, .Path = app.Own(collection)});
    return shared::FromDocument<Record>(shared::FieldsFromJson(*talk.Next().Documents.at(0).Fields));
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
    const shared::TicketData table{Group, chosen->TableId, {{"NumberOfHumanPlayers", "1"}}};
    const std::string ticketId = app.Call<CreateTicket>({table}).TicketId;
    HubTalk hub(app, WaitForMatch(app, ticketId), app.UserId());
    hub.Call("ReadyToStart", -1);
    hub.NextStep();
    EXPECT_EQ(app.Call<ResolveTicket>({.TicketId = ticketId}).ResolveType, shared::TicketResolveType::Reward);
    for (const int reached : Read<shared::PrivateProfile>(app, "PrivateProfile").PendingLevelUpRewards)
      app.Call<ClaimLevelUpReward>({reached});
    return true;
  }

  Month Live() {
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
  std::shared_ptr<std::atomic<base::Duration>> passed = std::make_shared<std::atomic<base::Duration>>();
  Service running{Options(folder), std::make_unique<CalendarClock>(passed)};
  AppNetwork network;
  const GameDesign design{shared::DesignFolder(ASSET_FOLDER "/design", shared::GameId::Skat)};
};

TEST_F(MonthTest, WhoPaysNothingNeitherStarvesNorDrowns) {
  for (int player = 1; player <= 4; ++player) {
    const Month month = Live();
    const std::string told =
        fmt::format("player {}: {} matches, level {}, {} chips, never less than {}, {} days without a table", player,
                    month.matches, month.level, month.chips, month.leastChips, month.daysWithoutTable);
    RecordProperty("player" + std::to_string(player), told);
    EXPECT_LE(month.daysWithoutTable, 1) << told;
    EXPECT_GT(month.matches, 150) << told;
    // Less than a pack for 20 euros brings.
    EXPECT_LT(month.chips, 80'000) << told;
  }
}

}  // namespace
}  // namespace service
