#pragma once

#include <map>
#include <optional>

#include "base/time.h"
#include "shared/design/levels.h"
#include "shared/design/sticker_design.h"
#include "shared/wire/backend_response.h"

namespace shared {

struct StickerChapterProgress {
  int ChapterId = 0;
  bool RewardCollected = false;
  int TotalStickers = 0;
  // In the order in which they came.
  std::vector<int> StickerIds;
  // When each came, by its id.
  std::map<std::string, base::TimePoint> StickerGranted;
  bool operator==(const StickerChapterProgress&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerChapterProgress, (),
                      (ChapterId, RewardCollected, TotalStickers, StickerIds, StickerGranted))

// Progress in one sub-album.
struct StickerAlbumProgress {
  int SubAlbumId = 0;
  bool RewardCollected = false;
  std::vector<StickerChapterProgress> ChapterProgress;
  bool operator==(const StickerAlbumProgress&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerAlbumProgress, (), (SubAlbumId, RewardCollected, ChapterProgress))

struct StickerSeasonProgress {
  int SeasonId = 0;
  // Also the id of the album's default sub-album.
  int AlbumId = 0;
  int StickerTableDropsId = 0;
  int StickerDuplicatesId = 0;
  base::TimePoint StartDate = base::NoTime;
  base::TimePoint EndDate = base::NoTime;
  StickerAlbumProgress CurrentAlbumProgress;
  // Unopened packs.
  std::vector<Item> Inventory;
  LevelRankInfo DuplicateRank;
  std::vector<int> PendingDuplicateRewards;
  int ItemValueInterpolationStartHour = 0;
  int ItemValueInterpolationEndHour = 0;
  bool operator==(const StickerSeasonProgress&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerSeasonProgress, (),
                      (SeasonId, AlbumId, StickerTableDropsId, StickerDuplicatesId, StartDate, EndDate,
                       CurrentAlbumProgress, Inventory, DuplicateRank, PendingDuplicateRewards,
                       ItemValueInterpolationStartHour, ItemValueInterpolationEndHour))

struct StickerCollectionProgress {
  // None before the player has entered a season.
  std::optional<StickerSeasonProgress> CurrentSeasonProgress;
  std::vector<StickerAlbumProgress> OldAlbumProgress;
  bool operator==(const StickerCollectionProgress&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerCollectionProgress, (), (CurrentSeasonProgress, OldAlbumProgress))

// One sticker out of an opened pack.
struct StickerDrop {
  int StickerId = 0;
  // For a sticker that the player already had.
  std::optional<int> DuplicatePoints;
  bool operator==(const StickerDrop&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerDrop, (), (StickerId, DuplicatePoints))

// An album with its stickers. Throws for a chapter or sub-album that the design lacks.
class StickerCollectionAlbum {
 public:
  using Stickers = std::vector<StickerDefinition>;

  StickerCollectionAlbum(shared::StickerAlbumDefinition album, shared::StickerListDefinition stickers);

  // The sub-album that stands for the whole album; null when there is none.
  const StickerSubAlbumDefinition* GetDefaultAlbum() const;
  std::vector<StickerSubAlbumDefinition> GetShortAlbums() const;
  const Stickers& GetStickerForChapter(int chapterId) const;
  Stickers GetStickerForSubAlbum(int subAlbumId) const;
  int GetTotalStickerCount(int subAlbumId) const;

  const shared::StickerAlbumDefinition StickerAlbumDefinition;
  const shared::StickerListDefinition StickerListDefinition;

 private:
  std::map<int, Stickers> stickersByChapter;
};

// The rules of the collection that app and service share.
struct StickerCollectionExtensions {
  static int GetCollectedStickerCount(const StickerChapterProgress& chapter);
  static int GetCollectedStickerCount(const StickerAlbumProgress& album);
  static int GetTotalStickerCount(const StickerAlbumProgress& album);
  static float GetCompletionRate(const StickerAlbumProgress& album);
  // A chapter is complete when its reward is collected.
  static bool AllChapterCompleted(const StickerAlbumProgress& album);
  static int GetTotalStickerPackCount(const StickerSeasonProgress& season);
  static bool IsDefaultAlbumActive(const StickerSeasonProgress& season);

  // Null when there is none.
  static const StickerSubAlbumDefinition* GetSubAlbumDefinition(const StickerAlbumDefinition& album, int subAlbumId);
  static const StickerChapterDefinition* GetChapterDefinition(const StickerAlbumDefinition& album, int chapterId);
  static const StickerChapterProgress* GetChapterProgress(const StickerAlbumProgress& album, int chapterId);
  // None for a table without drops.
  static std::optional<std::vector<StickerPackDropChance>> GetStickerPackDropChances(
      const StickerTableDropsDefinition& drops, std::string_view tableGroupId, std::string_view tableId);
  static std::map<int, StickerDefinition> ToStickerDict(const StickerListDefinition& stickers);

  // Throws, and changes nothing, when the player already has the sticker.
  static void AddStickerId(StickerChapterProgress& chapter, int stickerId, base::TimePoint now);
};

struct StickerCollectionConstants {
  static constexpr const char* FeatureUnlockName = "StickerCollection";

  static std::string GetStickerCollectionProgressPath(const std::string& root, const std::string& userId) {
    return root + "/StickerCollection/" + userId;
  }
};

namespace StickerCollectionRequests {

struct StartStickerSeason {
  static constexpr const char* RequestType = "EnterStickerSeason";
  using RequestPayload = EmptyPayload;
  using ResponsePayload = EmptyPayload;
};

struct FinishStickerSeason {
  static constexpr const char* RequestType = "FinishStickerSeason";
  using RequestPayload = EmptyPayload;
  using ResponsePayload = EmptyPayload;
};

struct GetAlbumReward {
  static constexpr const char* RequestType = "GetAlbumReward";
  struct RequestPayload {
    int AlbumId = 0;
    int SubAlbumId = 0;
    bool operator==(const RequestPayload&) const = default;
  };
  using ResponsePayload = EmptyPayload;
};
BOOST_DESCRIBE_STRUCT(GetAlbumReward::RequestPayload, (), (AlbumId, SubAlbumId))

struct GetChapterReward {
  static constexpr const char* RequestType = "GetChapterReward";
  struct RequestPayload {
    int AlbumId = 0;
    int SubAlbumId = 0;
    int ChapterId = 0;
    bool operator==(const RequestPayload&) const = default;
  };
  using ResponsePayload = EmptyPayload;
};
BOOST_DESCRIBE_STRUCT(GetChapterReward::RequestPayload, (), (AlbumId, SubAlbumId, ChapterId))

struct GetDuplicateReward {
  static constexpr const char* RequestType = "GetDuplicateReward";
  struct RequestPayload {
    int Rank = 0;
    bool operator==(const RequestPayload&) const = default;
  };
  using ResponsePayload = EmptyPayload;
};
BOOST_DESCRIBE_STRUCT(GetDuplicateReward::RequestPayload, (), (Rank))

struct OpenStickerPack {
  static constexpr const char* RequestType = "OpenStickerPack";
  struct RequestPayload {
    std::string StickerPackId;
    bool operator==(const RequestPayload&) const = default;
  };
  struct ResponsePayload {
    int AlbumId = 0;
    std::vector<StickerDrop> DropResult;
    bool operator==(const ResponsePayload&) const = default;
  };
};
BOOST_DESCRIBE_STRUCT(OpenStickerPack::RequestPayload, (), (StickerPackId))
BOOST_DESCRIBE_STRUCT(OpenStickerPack::ResponsePayload, (), (AlbumId, DropResult))

struct StartSubAlbum {
  static constexpr const char* RequestType = "StartAlbum";
  struct RequestPayload {
    int SubAlbumId = 0;
    bool operator==(const RequestPayload&) const = default;
  };
  using ResponsePayload = EmptyPayload;
};
BOOST_DESCRIBE_STRUCT(StartSubAlbum::RequestPayload, (), (SubAlbumId))

}  // namespace StickerCollectionRequests
}  // namespace shared
