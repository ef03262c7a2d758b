#pragma once

#include <functional>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/task.h"
#include "engine/drawing/sprites.h"
#include "foundation/message_bus.h"
#include "foundation/ui_data.h"
#include "shared/domains/sticker_collection.h"

namespace interfaces {

// Which album the collection opens with.
enum class PreferredAlbumViewState { ActiveMainAlbum, ActiveSubAlbum, OldAlbum };

// How a screen shows an album.
enum class AlbumViewState { Invalid, NoActiveSeason, RunningAlbum, RunningAlbumComplete, OldAlbum, UseJokers };

struct StickerCollectionMessages {
  // A sticker, a pack, a reward or the season has changed.
  struct ProgressUpdated : foundation::IBusMessage {};
};

struct CollectionsChapterOverviewScreenUiData : foundation::IUiData {
  PreferredAlbumViewState PreferredViewState = PreferredAlbumViewState::ActiveMainAlbum;
  // Needed for an old album.
  std::optional<int> OldAlbumId;
  std::string UiReferrer;
};

struct CollectionsStickerOverviewScreenUiData : foundation::IUiData {
  int AlbumId = 0;
  int SubAlbumId = 0;
  // The chapter to begin with.
  int ChapterId = 0;
  interfaces::AlbumViewState AlbumViewState = interfaces::AlbumViewState::Invalid;
  std::optional<shared::StickerAlbumProgress> AlbumProgress;
};

struct CollectionsStickerZoomScreenUiData : foundation::IUiData {
  int AlbumId = 0;
  std::string AlbumName;
  std::string ChapterName;
  shared::StickerDefinition StickerDefinition;
  bool IsCollected = false;
  bool IsNewSticker = false;
};

struct CollectionsCompleteScreenUiData : foundation::IUiData {
  int AlbumId = 0;
  int SubAlbumId = 0;
  // None: the whole album is complete.
  std::optional<int> ChapterId;
  // Called when the reward is collected and the screen closes. If it isn't called, the reward still waits.
  std::function<void()> CompleteAction;
};

struct CollectionsShortAlbumSelectionScreenUiData : foundation::IUiData {};

struct CollectionsPackGrantingPopupUiData : foundation::IUiData {
  std::string StickerPackId;
};

// The albums that a player fills with stickers from packs.
class IStickerCollectionService {
 public:
  virtual ~IStickerCollectionService() = default;
  virtual base::Task<> StartService() = 0;
  // Null when no season runs, or the player's level is too low for one. What it points to changes with the next
  // ProgressUpdated, as do the old albums.
  virtual const shared::StickerSeasonProgress* GetCurrentSeasonProgress() const = 0;
  virtual const std::vector<shared::StickerAlbumProgress>& GetOldAlbumProgress() const = 0;
  // Null when the player had no such album.
  virtual const shared::StickerAlbumProgress* GetOldAlbumProgress(int albumId) const = 0;
  // None when the design has no such album.
  virtual std::optional<shared::StickerCollectionAlbum> GetStickerCollectionAlbum(int albumId) const = 0;
  virtual std::optional<shared::StickerChapterProgress> GetStickerChapterProgress(int albumId, int chapterId,
                                                                                  bool isOldAlbum) const = 0;
  // What this player gets; empty for a chapter or album that the design doesn't have.
  virtual std::vector<shared::Item> GetChapterCompletionReward(int albumId, int subAlbumId, int chapterId) const = 0;
  virtual std::vector<shared::Item> GetAlbumCompletionReward(int albumId, int subAlbumId) const = 0;
  // Those of the album and of all its chapters, summed up by item.
  virtual std::vector<shared::Item> GetTotalRewards(int albumId, int subAlbumId) const = 0;

  virtual void OpenStickerCollectionScreen(PreferredAlbumViewState preferredAlbumViewState,
                                           std::optional<int> oldAlbumId, const std::string& uiReferrer) = 0;
  virtual void OpenPackOpeningScreen(const std::string& uiReferrer) = 0;
  // None when the service refuses.
  virtual base::Task<std::optional<std::vector<shared::StickerDrop>>> OpenStickerCollectionPack(
      std::string stickerPackId) = 0;
  // The player level that unlocks stickers.
  virtual int GetFeatureUnlockLevel() const = 0;
  virtual std::optional<shared::StickerDefinition> GetStickerDefinition(int albumId, int stickerId) const = 0;
  // Celebrates each finished chapter, then the album; ends when the player has seen it all.
  virtual base::Task<> CheckForCompletion() = 0;
  // Offers a short album to a player whose album is full.
  virtual void CheckShortAlbumStartFlow() = 0;
  virtual base::Task<> StartShortAlbum(int subAlbumId) = 0;

  // Stickers that the player hasn't looked at yet.
  virtual void AddNewUnseenSticker(int albumId, int stickerId) = 0;
  virtual void ViewUnseenSticker(int albumId, int stickerId) = 0;
  virtual std::set<int> GetUnseenSticker(int albumId) const = 0;
};

// The pictures of the albums. Null where there is none.
class IStickerAssets {
 public:
  virtual ~IStickerAssets() = default;
  virtual base::Task<engine::Sprite*> LoadChapterIcon(std::string albumName, std::string chapterName) = 0;
  virtual base::Task<engine::Sprite*> LoadStickerIcon(std::string albumName, std::string chapterName,
                                                      std::string stickerName) = 0;
  virtual void UnloadAlbum(const std::string& albumName) = 0;
};

}  // namespace interfaces
