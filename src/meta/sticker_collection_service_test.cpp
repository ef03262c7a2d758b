#include "meta/sticker_collection_service.h"

#include "interfaces/blimp_messages.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"
#include "meta/test_surroundings.h"

namespace meta {
namespace {

using namespace std::chrono_literals;
using interfaces::CollectionsCompleteScreenUiData;
using interfaces::PreferredAlbumViewState;
using interfaces::UiCanvasList;
using shared::StickerAlbumProgress;
using shared::StickerSeasonProgress;

constexpr const char* Path = "Default/v1/StickerCollection/anna";
constexpr int UnlockLevel = 3;

class StickerCollectionTest : public PlayerTest {
 protected:
  StickerCollectionTest() {
    std::ofstream(viewFolder / "CollectionsCompleteScreen.xml") << "<View/>";
    flags.Values[backend::BaseFeatureFlags::StickerCollectionEnabled] = true;
    container.Single<backend::StickerCollectionFunctions>();
    container.Single<StickerCollectionService, interfaces::IStickerCollectionService>();
  }

  // `answers`: how many successful replies the service will need.
  void StartWith(std::optional<StickerSeasonProgress> season, int level = UnlockLevel, int answers = 0) {
    Start();
    Deliver(shared::PublicProfile{.Level = level});
    Deliver(shared::PrivateProfile{});
    const auto ready = Service().StartService();
    for (int answer = 0; answer < answers; ++answer) http.Reply(200, "{}");
    Put(std::move(season));
    EXPECT_TRUE(ready.IsDone());
  }
  void Put(std::optional<StickerSeasonProgress> season) {
    shared::StickerCollectionProgress progress;
    progress.CurrentSeasonProgress = std::move(season);
    Deliver(Path, progress);
  }
  StickerSeasonProgress SeasonUntil(base::Duration time, StickerAlbumProgress album = {.SubAlbumId = 1}) const {
    return {.AlbumId = 1, .EndDate = clock.UtcNow() + time, .CurrentAlbumProgress = std::move(album)};
  }
  // The functions that were called since the last time.
  std::string Calls() {
    std::string routes;
    for (const auto& request : std::exchange(http.requests, {}))
      routes += request.Url.substr(request.Url.rfind('/') + 1) + ' ';
    return routes;
  }
  void Tick(base::Duration time) {
    clock.Step(time);
    Bus().Publish(interfaces::TickMessages::EverySecond{});
  }
  void CloseCompleteScreen() {
    views.UiClosed.Raise(container.Get<interfaces::UiCatalog>().CollectionsCompleteScreen,
                         UiCanvasList::ForegroundScreens);
    loop.RunFrame();
  }
  interfaces::IStickerCollectionService& Service() { return container.Get<interfaces::IStickerCollectionService>(); }
};

TEST_F(StickerCollectionTest, OneSeasonFollowsTheOther) {
  StartWith(SeasonUntil(10s));
  EXPECT_EQ(Calls(), "");
  EXPECT_TRUE(Service().GetCurrentSeasonProgress());
  Tick(10s);
  EXPECT_FALSE(Service().GetCurrentSeasonProgress());
  Tick(1s);
  EXPECT_EQ(Calls(), "") << "a second of grace";
  http.Reply(200, R"({"ErrorCode":6})");
  Tick(1s);
  EXPECT_EQ(Calls(), "FinishStickerSeason ");
  http.Reply(200, "{}");
  http.Reply(200, "{}");
  Tick(1s);
  EXPECT_EQ(Calls(), "FinishStickerSeason EnterStickerSeason ") << "a refusal is tried again";
  Tick(1s);
  EXPECT_EQ(Calls(), "");
}

TEST_F(StickerCollectionTest, PlayersEnterTheirFirstSeasonAtItsLevel) {
  StartWith(std::nullopt, UnlockLevel - 1);
  EXPECT_EQ(Calls(), "");
  Put(SeasonUntil(1h));
  EXPECT_FALSE(Service().GetCurrentSeasonProgress());
  std::string notice;
  Bus().Subscribe<interfaces::BlimpMessages::Show>(*this, [&](const auto& shown) { notice = shown.Text; });
  Service().OpenStickerCollectionScreen(PreferredAlbumViewState::ActiveMainAlbum, {}, "Test");
  EXPECT_EQ(notice, "Generic.PlayerLevelUnlock 3");
  EXPECT_TRUE(views.opened.empty());

  Put(std::nullopt);
  http.Reply(200, "{}");
  Deliver(shared::PublicProfile{.Level = UnlockLevel + 1});
  EXPECT_EQ(Calls(), "EnterStickerSeason ") << "also who comes by it two levels at a time";
}

TEST_F(StickerCollectionTest, ACollectionThatCantBeReadLocksNobodyOut) {
  Start();
  Deliver(shared::PublicProfile{.Level = UnlockLevel});
  Deliver(shared::PrivateProfile{});
  const auto ready = Service().StartService();
  documents.contents[Path] = {{"OldAlbumProgress", "many"}};
  documents.Deliver(Path);
  EXPECT_TRUE(ready.IsDone());
  EXPECT_FALSE(ready.Error());
}

TEST_F(StickerCollectionTest, CelebratesEachFullChapterAndThenTheAlbum) {
  StartWith(SeasonUntil(1h, {.SubAlbumId = 1,
                             .ChapterProgress = {{.ChapterId = 1, .TotalStickers = 1, .StickerIds = {1}},
                                                 {.ChapterId = 2, .RewardCollected = true},
                                                 {.ChapterId = 3, .TotalStickers = 1, .StickerIds = {3}}}}));
  const auto seen = Service().CheckForCompletion();
  const auto seenToo = Service().CheckForCompletion();
  const auto shown = [this] { return views.data.back().As<CollectionsCompleteScreenUiData>(); };
  for (const int chapter : {1, 3}) {
    EXPECT_EQ(shown()->ChapterId, chapter);
    shown()->CompleteAction();
    CloseCompleteScreen();
  }
  EXPECT_FALSE(shown()->ChapterId);
  EXPECT_FALSE(seen.IsDone());
  CloseCompleteScreen();
  EXPECT_TRUE(seen.IsDone() && seenToo.IsDone());
  EXPECT_EQ(views.opened.size(), 3u);
}

TEST_F(StickerCollectionTest, AChapterWhoseRewardWasRefusedComesAgain) {
  StartWith(
      SeasonUntil(1h, {.SubAlbumId = 1, .ChapterProgress = {{.ChapterId = 1, .TotalStickers = 1, .StickerIds = {1}}}}));
  for (std::size_t check = 1; check <= 2; ++check) {
    const auto seen = Service().CheckForCompletion();
    CloseCompleteScreen();
    EXPECT_TRUE(seen.IsDone());
    EXPECT_EQ(views.opened.size(), check) << "the album isn't complete";
  }
}

TEST_F(StickerCollectionTest, RemembersWhichStickersAreNew) {
  StartWith(SeasonUntil(1h));
  http.Reply(
      200,
      R"({"Payload":"{\"AlbumId\":1,\"DropResult\":[{\"StickerId\":7},{\"StickerId\":8,\"DuplicatePoints\":2}]}"})");
  std::set<int> shown;
  Bus().Subscribe<interfaces::StickerCollectionMessages::ProgressUpdated>(
      *this, [&](const auto&) { shown = Service().GetUnseenSticker(1); });
  EXPECT_EQ(Service().OpenStickerCollectionPack("item_sticker_pack_1").Result()->size(), 2u);
  loop.RunFrame();
  EXPECT_EQ(shown, std::set{7}) << "the album marks them at once";
  EXPECT_EQ(Service().GetUnseenSticker(1), std::set{7});
  http.Reply(200, R"({"ErrorCode":6})");
  EXPECT_FALSE(Service().OpenStickerCollectionPack("item_sticker_pack_1").Result());
  Service().ViewUnseenSticker(1, 7);
  Service().ViewUnseenSticker(2, 7);
  EXPECT_TRUE(Service().GetUnseenSticker(1).empty());
}

TEST_F(StickerCollectionTest, SumsUpWhatAnAlbumPays) {
  StartWith(SeasonUntil(1h));
  const auto chapter = Service().GetChapterCompletionReward(1, 1, 101).at(0);
  const auto album = Service().GetAlbumCompletionReward(1, 1);
  const auto total = Service().GetTotalRewards(1, 1);
  ASSERT_EQ(total.size(), album.size());
  EXPECT_EQ(total.at(0).Amount, album.at(0).Amount + 8 * chapter.Amount);
  EXPECT_EQ(total.at(1), album.at(1));
  EXPECT_TRUE(Service().GetTotalRewards(1, 99).empty());
  EXPECT_EQ(Service().GetStickerDefinition(1, 1001)->StickerName, "Acorn");
  EXPECT_FALSE(Service().GetStickerDefinition(2, 1001));
  EXPECT_FALSE(Service().GetStickerCollectionAlbum(99));
}

}  // namespace
}  // namespace meta
