#include "service/sticker_functions.h"

#include <limits>
#include <random>

#include "service/test_service.h"
#include "shared/design/item_list.h"
#include "shared/domains/inbox.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using namespace shared::CheatsRequests;
using namespace shared::StickerCollectionRequests;
using shared::StickerCollectionExtensions;
using shared::StickerCollectionProgress;
using shared::StickerRarity;

constexpr const char* Pack = "item_sticker_pack_1";

class StickerFunctionsTest : public testing::Test {
 protected:
  StickerFunctionsTest() { stickers.AddCheats(functions); }

  template <class Function>
  Reply<Function> Call(const typename Function::RequestPayload& payload = {}) {
    const std::string body = base::ToJson(payload, {.writeNulls = false});
    return base::FromJson<Reply<Function>>(functions.Run({"anna", "", Function::RequestType, body}));
  }
  template <class Function>
  std::string Refused(const typename Function::RequestPayload& payload = {}) {
    try {
      Call<Function>(payload);
      return "done";
    } catch (const Refusal& refusal) {
      return refusal.what();
    }
  }
  template <class Action>
  void Change(Action change) {
    Attempt(store, "Test", [&] {
      ledger.Open("anna").Update<StickerCollectionProgress>(
          shared::StickerCollectionConstants::GetStickerCollectionProgressPath, change);
    });
  }
  void Give(const std::vector<shared::Item>& items) {
    Attempt(store, "Test", [&] { ledger.Open("anna").Credit(items); });
  }

  StickerCollectionProgress Collection() {
    return ledger.Open("anna").Load<StickerCollectionProgress>(
        shared::StickerCollectionConstants::GetStickerCollectionProgressPath);
  }
  shared::StickerSeasonProgress Season() { return Collection().CurrentSeasonProgress.value(); }
  int Chips() {
    return shared::ItemListExtensions::GetAmount(ledger.Open("anna").Inventory(), shared::ItemConstants::SC);
  }
  shared::SystemInboxMessage LetterFor(int albumId) {
    const std::string letter = "sticker_album_" + std::to_string(albumId);
    return Load<shared::SystemInboxMessage>(
        store, shared::InboxConstants::GetSystemMessageDocumentPath("Default/v1", "anna", letter));
  }

  void StartAutumn() { Call<ForceStartStickerSeason>({1, clock.UtcNow(), clock.UtcNow() + 24h * 91, 0, 0}); }
  void FillAlbum() {
    for (const auto& chapter : Season().CurrentAlbumProgress.ChapterProgress)
      Call<FillChapterInCurrentAlbum>({chapter.ChapterId});
  }
  void CompleteAlbum() {
    FillAlbum();
    const int album = Season().CurrentAlbumProgress.SubAlbumId;
    for (const auto& chapter : Season().CurrentAlbumProgress.ChapterProgress)
      Call<GetChapterReward>({1, album, chapter.ChapterId});
    Call<GetAlbumReward>({1, album});
  }
  void EndSeason() {
    Call<ForceFinishCurrentStickerSeason>();
    Call<FinishStickerSeason>();
  }

  // How much of the album somebody fills in a season.
  float Play(int matchesADay, const char* tableId) {
    const auto drops = StickerCollectionExtensions::GetStickerPackDropChances(design.StickerTableDrops.front(),
                                                                              "FixedEntryKneipenSkat", tableId);
    StartAutumn();
    for (const auto& drop : drops.value())
      Give({{drop.StickerPackId, std::binomial_distribution(91 * matchesADay, double{drop.Chance})(random)}});
    for (auto season = Season(); !season.Inventory.empty() || !season.PendingDuplicateRewards.empty();
         season = Season()) {
      for (const shared::Item& pack : season.Inventory) Call<OpenStickerPack>({pack.Id});
      for (const int rank : season.PendingDuplicateRewards) Call<GetDuplicateReward>({rank - 1});
    }
    return StickerCollectionExtensions::GetCompletionRate(Season().CurrentAlbumProgress);
  }

  TemporaryFolder folder;
  Database database{folder.Path() + "/stickers.db"};
  DocumentStore store{database};
  GameDesign design{shared::DesignFolder(ASSET_FOLDER "/design", shared::GameId::Skat)};
  base::SteppedClock clock;
  const Ledger ledger{store, design, clock};
  Functions functions{database, store, clock};
  StickerFunctions stickers{functions, ledger};
  std::mt19937 random{std::random_device{}()};
};

TEST_F(StickerFunctionsTest, PacksFillTheAlbumOrTheLadderOfDuplicates) {
  Give({{Pack, 4}});
  Call<StartStickerSeason>();
  const int packs = shared::ItemListExtensions::GetAmount(Season().Inventory, Pack);
  EXPECT_EQ(packs, 4 + 3) << "those from before, and those to begin with";
  std::size_t fresh = 0;
  int points = 0;
  for (int opened = 0; opened < packs; ++opened) {
    for (const auto& drop : Call<OpenStickerPack>({Pack}).DropResult) {
      fresh += drop.DuplicatePoints ? 0 : 1;
      points += drop.DuplicatePoints.value_or(0);
    }
  }
  EXPECT_EQ(StickerCollectionExtensions::GetCollectedStickerCount(Season().CurrentAlbumProgress), fresh);
  if (points < design.StickerDuplicates.front().Rewards.front().PointsRewardGoal)
    EXPECT_EQ(Season().DuplicateRank.Points, points);
  EXPECT_EQ(Refused<OpenStickerPack>({Pack}), "The player has no such pack");
  EXPECT_EQ(Refused<FinishStickerSeason>(), "The season still runs");
}

TEST_F(StickerFunctionsTest, APackThatComesAfterTheEndIsForTheNextAlbum) {
  Call<StartStickerSeason>();
  clock.SetUtcNow(Season().EndDate + 1s);
  // The design of the next season no longer has it.
  std::erase_if(design.StickerAlbums, [id = Season().AlbumId](const auto& album) { return album.AlbumId == id; });
  ++design.StickerDuplicates.front().StickerDuplicatesId;
  Give({{Pack, 1}});
  Call<FinishStickerSeason>();
  Call<StartStickerSeason>();
  EXPECT_EQ(shared::ItemListExtensions::GetAmount(Season().Inventory, Pack), 1 + 3);
}

TEST_F(StickerFunctionsTest, APackHoldsTheNearestRarityThatTheAlbumHas) {
  StartAutumn();
  for (auto& sticker : design.StickerList.front().Sticker) sticker.Rarity = StickerRarity::Uncommon;
  for (auto& pack : design.StickerPacks) pack.Slots = {{{{1, StickerRarity::Legendary}}}};
  EXPECT_EQ(Call<OpenStickerPack>({Pack}).DropResult.size(), 1u);
}

TEST_F(StickerFunctionsTest, TheLadderPaysEachRankOnceAndEndsAtItsLastStep) {
  StartAutumn();
  FillAlbum();
  auto& ladder = design.StickerDuplicates.front();
  for (auto& worth : ladder.ItemRarityToDuplicatePoints) worth.DuplicatePoints = 5;
  ladder.Rewards = {{1, {{"item_sc", 10}}}, {1, {{"item_sc", 20}}}, {1, {}}};
  Call<OpenStickerPack>({Pack});
  EXPECT_EQ(Season().PendingDuplicateRewards, (std::vector{2, 3}));
  EXPECT_EQ(Season().DuplicateRank, (shared::LevelRankInfo{3, 1}));
  Call<GetDuplicateReward>({2});
  EXPECT_EQ(Chips(), 20);
  for (const int rank : {2, 0, 3, -1, std::numeric_limits<int>::min()})
    EXPECT_EQ(Refused<GetDuplicateReward>({rank}), "No reward waits at this rank");
  const auto steps = std::exchange(ladder.Rewards, {});
  EXPECT_EQ(Refused<GetDuplicateReward>({1}), "No reward waits at this rank") << "the design has lost it";
  ladder.Rewards = steps;
  Call<GetDuplicateReward>({1});
  EXPECT_EQ(Chips(), 30);
}

TEST_F(StickerFunctionsTest, AfterAFullAlbumComeShortOnes) {
  StartAutumn();
  EXPECT_EQ(Refused<StartSubAlbum>({101}), "The running album comes first");
  const int chapter = Season().CurrentAlbumProgress.ChapterProgress.front().ChapterId;
  EXPECT_EQ(Refused<GetChapterReward>({1, 1, chapter}), "No reward waits for this chapter");
  CompleteAlbum();
  EXPECT_EQ(Refused<GetAlbumReward>({1, 1}), "No reward waits for this album");
  EXPECT_EQ(Refused<StartSubAlbum>({1}), "The player has had the whole album");
  for (const int album : {101, 102}) {
    Call<StartSubAlbum>({album});
    EXPECT_EQ(Season().CurrentAlbumProgress.SubAlbumId, album);
    CompleteAlbum();
  }
  EndSeason();
  const auto old = Collection().OldAlbumProgress;
  ASSERT_EQ(old.size(), 1u) << "short ones are not kept";
  EXPECT_EQ(old.front().SubAlbumId, 1);
  EXPECT_EQ(StickerCollectionExtensions::GetCompletionRate(old.front()), 1);
}

TEST_F(StickerFunctionsTest, TheEndOfASeasonLosesNothing) {
  StartAutumn();
  const int chapterId = Season().CurrentAlbumProgress.ChapterProgress.front().ChapterId;
  Call<FillChapterInCurrentAlbum>({chapterId});
  auto& ladder = design.StickerDuplicates.front();
  ladder.Rewards = {{7, {{"item_hc", 3}}}, {1000, {}}};
  ladder.StickerPackToDuplicatePoints = {{StickerRarity::Common, 3}};
  EndSeason();
  const auto& chapterReward = design.StickerAlbums.front().Albums.front().Chapters.front().CompletionReward;
  EXPECT_EQ(LetterFor(1).Collectables, (std::vector<shared::Item>{{"item_hc", 3}, chapterReward.front()}));
  EXPECT_TRUE(LetterFor(1).IsDeletable);
  EXPECT_EQ(ledger.Open("anna").Public().Albums, (std::vector<shared::AlbumInfo>{{1, 96, 12}}));
  EXPECT_FALSE(Collection().CurrentSeasonProgress);
  Call<FinishStickerSeason>();
  EXPECT_EQ(Collection().OldAlbumProgress.size(), 1u);
}

// As the app shows it: rewards of chapters rise with the VIP rank, those for duplicates don't.
TEST_F(StickerFunctionsTest, APlayerOfAnyVipRankGetsWhatHeSees) {
  auto& album = design.StickerAlbums.front().Albums.front();
  for (auto& chapter : album.Chapters) chapter.CompletionReward = {{"item_sc", 5}};
  design.StickerDuplicates.front().Rewards = {{1, {{"item_sc", 10}}}, {1, {{"item_sc", 10}}}, {1000, {}}};
  for (const auto& [tier, chapterReward] : {std::pair{0, 5}, {5, 8}}) {
    Attempt(store, "Test", [&, tier = tier] {
      ledger.Open("anna").UpdatePrivate(
          [&](auto& own) { own.EcoScalingTiers[shared::EcoScalingIds::VipScalingGroupId] = tier; });
    });
    StartAutumn();
    for (int chapter = 0; chapter < 3; ++chapter)
      Call<FillChapterInCurrentAlbum>({album.Chapters.at(static_cast<std::size_t>(chapter)).ChapterId});
    Change([](StickerCollectionProgress& all) {
      all.CurrentSeasonProgress->Inventory.clear();
      all.CurrentSeasonProgress->PendingDuplicateRewards = {2, 3};
    });
    const int before = Chips();
    Call<GetDuplicateReward>({1});
    EXPECT_EQ(Chips() - before, 10);
    Call<GetChapterReward>({1, 1, album.Chapters.front().ChapterId});
    EXPECT_EQ(Chips() - before, 10 + chapterReward);

    EndSeason();
    EXPECT_EQ(LetterFor(1).Collectables, (std::vector<shared::Item>{{"item_sc", 10 + 2 * chapterReward}}));
    Attempt(store, "Test", [&] {
      store.Remove(shared::InboxConstants::GetSystemMessageDocumentPath("Default/v1", "anna", "sticker_album_1"));
    });
  }
}

TEST_F(StickerFunctionsTest, NobodyPlaysASeasonTwice) {
  Call<StartStickerSeason>();
  const int albumId = Season().AlbumId;
  EndSeason();
  EXPECT_EQ(Refused<StartStickerSeason>(), "The player has finished this season");
  clock.Step(24h * 91);
  Call<StartStickerSeason>();
  EXPECT_NE(Season().AlbumId, albumId);
}

TEST_F(StickerFunctionsTest, ASeasonIsLongEnoughForKeenPlayers) {
  // Enough seasons for luck to even out.
  const auto playOften = [this](int seasons, int matchesADay, const char* tableId) {
    float filled = 0;
    for (int season = 0; season < seasons; ++season) filled += Play(matchesADay, tableId);
    return filled / static_cast<float>(seasons);
  };
  EXPECT_NEAR(playOften(6, 6, "table_3"), 0.75, 0.1);
  EXPECT_GT(playOften(3, 16, "table_4"), 0.97);
}

}  // namespace
}  // namespace service
