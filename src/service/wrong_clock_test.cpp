#include "service/game_design.h"
#include "service/test_service.h"
#include "shared/design/item_list.h"
#include "shared/domains/leagues.h"
#include "shared/domains/meta_game_requests.h"
#include "shared/domains/missions.h"
#include "shared/domains/sticker_collection.h"
#include "shared/domains/tournaments.h"
#include "shared/firebase/document_record.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using namespace shared::MetaGameRequests;
using namespace shared::StickerCollectionRequests;
using shared::TournamentsConstants;

constexpr const char* Wheel = "pack_free_daily_spin";
constexpr const char* StickerPack = "item_sticker_pack_1";

// Time passes only when the test says so; besides, the clock can be turned to another day.
struct Turns {
  std::atomic<base::Duration> passed{};
  std::atomic<base::Duration> ahead{};
};

class TurnedClock final : public base::Clock {
 public:
  explicit TurnedClock(std::shared_ptr<Turns> clockTurns) : turns(std::move(clockTurns)) {}
  base::TimePoint UtcNow() const override { return start + turns->passed.load() + turns->ahead.load(); }
  base::Duration SinceStart() const override { return turns->passed; }
  base::Duration UtcOffset() const override { return {}; }

 private:
  // A Monday.
  const base::TimePoint start = *base::ParseIsoTime("2026-09-21T12:00:00Z");
  const std::shared_ptr<Turns> turns;
};

// The parameter is how many days the clock is ahead during one visit, or behind if it is negative.
class WrongClockTest : public testing::TestWithParam<int> {
 protected:
  ServiceOptions Options() {
    ServiceOptions options = TestOptions(folder);
    for (const char* ruleset : {"skat-kneipe", "skat-turnier"}) options.hosts[ruleset] = {shared::GameId::Skat, {}};
    return options;
  }
  // The app starts, and takes what there is.
  void Visit() {
    // Seasons and tournaments are looked after every minute.
    Pass(1min);
    app.session = app.Account(shared::AccountRoutes::RefreshSession, app.session.RefreshToken);
    app.Call<Login>({});
    app.Call<RefreshOffers>({});
    const auto missions = Read<shared::MissionsProgress>("Missions");
    const auto& tasks = missions.CurrentSeasonProgress;
    if (!tasks || tasks->DailyTasksReset < clock.UtcNow()) app.Call<shared::MissionsRequests::RefreshMissions>({});
    const auto season = Read<shared::StickerCollectionProgress>("StickerCollection").CurrentSeasonProgress;
    if (season && season->EndDate < clock.UtcNow()) Try<FinishStickerSeason>({});
    Try<StartStickerSeason>({});
  }
  void Pass(base::Duration time) {
    turns->passed = turns->passed.load() + time;
    running.DoWhatIsDue();
  }
  template <class Function>
  bool Try(const typename Function::RequestPayload& payload) {
    return app.PostJson(Function::RequestType, base::ToJson(payload, {.writeNulls = false})).ErrorText.empty();
  }
  bool Takes(const char* gift) { return Try<BuyPack>({.PackId = gift}); }
  // How many sticker packs the wheel brings: hardly ever one, and none while it waits.
  int SpinForStickers() {
    const auto reply = app.PostJson(BuyPack::RequestType, base::ToJson(BuyPack::RequestPayload{.PackId = Wheel}));
    if (!reply.ErrorText.empty()) return 0;
    const auto won = base::FromJson<BuyPack::ResponsePayload>(*reply.Payload).DropTablePayout;
    return shared::ItemListExtensions::GetAmount(won, StickerPack);
  }

  std::vector<shared::DocumentContent> Find(const std::string& path) {
    DocumentTalk talk(network, app.address, app.session.IdToken);
    talk.Send({.Id = 1, .Path = path});
    return talk.Next().Documents;
  }
  template <class Record>
  Record ReadAt(const std::string& path) {
    const auto fields = Find(path).at(0).Fields;
    return fields ? shared::FromDocument<Record>(shared::FieldsFromJson(*fields)) : Record{};
  }
  template <class Record>
  Record Read(const std::string& collection) {
    return ReadAt<Record>(app.Own(collection));
  }

  TemporaryFolder folder;
  const std::shared_ptr<Turns> turns = std::make_shared<Turns>();
  const TurnedClock clock{turns};
  Service running{Options(), std::make_unique<TurnedClock>(turns)};
  AppNetwork network;
  TestApp app{network, shared::GameAddress(running.Info(), "skt")};
};

TEST_P(WrongClockTest, LeavesEverythingAsItIsToday) {
  app.SignIn();
  Visit();
  ASSERT_TRUE(Takes("pack_free_chips_timer"));
  ASSERT_TRUE(Takes(Wheel));
  while (Try<OpenStickerPack>({StickerPack})) {
  }
  const auto album = Read<shared::StickerCollectionProgress>("StickerCollection").CurrentSeasonProgress.value();

  turns->ahead = 24h * GetParam();
  Visit();
  Takes("pack_free_chips_timer");
  const int wonStickers = SpinForStickers();
  turns->ahead = base::Duration{};
  Visit();
  const base::TimePoint now = clock.UtcNow();

  EXPECT_FALSE(Takes("pack_free_chips_timer")) << "turning the clock gains nothing";
  EXPECT_FALSE(Takes(Wheel));
  const auto tasks = Read<shared::MissionsProgress>("Missions").CurrentSeasonProgress.value();
  EXPECT_LE(tasks.DailyTasksReset, now + 24h);
  EXPECT_LE(tasks.EndDate, now + 24h * 14);
  for (const auto& offer : app.Call<RefreshOffers>({}).RunningOffers)
    for (const auto& pack : offer.Packs) EXPECT_LE(pack.EndTime.value_or(now), now + 8h) << pack.PackageId;

  const auto season = Read<shared::StickerCollectionProgress>("StickerCollection").CurrentSeasonProgress.value();
  EXPECT_EQ(season.SeasonId, album.SeasonId);
  EXPECT_EQ(season.CurrentAlbumProgress.ChapterProgress, album.CurrentAlbumProgress.ChapterProgress);
  EXPECT_LE(shared::ItemListExtensions::GetAmount(season.Inventory, StickerPack), wonStickers)
      << "those to begin with come once";

  const auto league = ReadAt<shared::LeagueInfo>("Default/v1/Leagues/Permanent/Meta/LeagueInfo");
  EXPECT_TRUE(league.IsRunning(now));
  EXPECT_LE(league.EndTime, now + 24h * 7);
  int tournaments = 0;
  for (const auto& document : Find(TournamentsConstants::GetScheduledTournamentsCollectionPath("Default/v1"))) {
    const auto one = shared::FromDocument<shared::Tournament>(shared::FieldsFromJson(*document.Fields));
    if (shared::TournamentExtensions::JoinPossible(one, now)) ++tournaments;
  }
  EXPECT_EQ(tournaments, 1);

  Pass(4h);
  Visit();
  EXPECT_TRUE(Takes("pack_free_chips_timer")) << "after the usual time";
  Pass(20h);
  Visit();
  EXPECT_TRUE(Takes(Wheel));
}

INSTANTIATE_TEST_SUITE_P(Days, WrongClockTest, testing::Values(400, 3, -400), [](const auto& info) {
  return info.param < 0 ? "Behind" + std::to_string(-info.param) : "Ahead" + std::to_string(info.param);
});

}  // namespace
}  // namespace service
