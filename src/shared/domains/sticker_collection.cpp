#include "shared/domains/sticker_collection.h"

#include <algorithm>

#include "base/collections.h"
#include "base/error.h"
#include "shared/design/amounts.h"

namespace shared {

StickerCollectionAlbum::StickerCollectionAlbum(shared::StickerAlbumDefinition album,
                                               shared::StickerListDefinition stickers)
    : StickerAlbumDefinition(std::move(album)), StickerListDefinition(std::move(stickers)) {
  for (const StickerDefinition& sticker : StickerListDefinition.Sticker)
    stickersByChapter[sticker.ChapterId].push_back(sticker);
}

const StickerSubAlbumDefinition* StickerCollectionAlbum::GetDefaultAlbum() const {
  return StickerCollectionExtensions::GetSubAlbumDefinition(StickerAlbumDefinition, StickerAlbumDefinition.AlbumId);
}

std::vector<StickerSubAlbumDefinition> StickerCollectionAlbum::GetShortAlbums() const {
  auto albums = StickerAlbumDefinition.Albums;
  std::erase_if(albums, [&](const auto& album) { return album.SubAlbumId == StickerAlbumDefinition.AlbumId; });
  return albums;
}

const StickerCollectionAlbum::Stickers& StickerCollectionAlbum::GetStickerForChapter(int chapterId) const {
  const auto found = stickersByChapter.find(chapterId);
  if (found == stickersByChapter.end()) throw base::Error("No stickers in chapter " + std::to_string(chapterId));
  return found->second;
}

StickerCollectionAlbum::Stickers StickerCollectionAlbum::GetStickerForSubAlbum(int subAlbumId) const {
  const auto* album = StickerCollectionExtensions::GetSubAlbumDefinition(StickerAlbumDefinition, subAlbumId);
  if (!album) throw base::Error("There is no album " + std::to_string(subAlbumId));
  Stickers all;
  for (const StickerChapter& chapter : album->Chapters) {
    const Stickers& stickers = GetStickerForChapter(chapter.ChapterId);
    all.insert(all.end(), stickers.begin(), stickers.end());
  }
  return all;
}

int StickerCollectionAlbum::GetTotalStickerCount(int subAlbumId) const {
  return static_cast<int>(GetStickerForSubAlbum(subAlbumId).size());
}

int StickerCollectionExtensions::GetCollectedStickerCount(const StickerChapterProgress& chapter) {
  return static_cast<int>(chapter.StickerIds.size());
}

int StickerCollectionExtensions::GetCollectedStickerCount(const StickerAlbumProgress& album) {
  int count = 0;
  for (const StickerChapterProgress& chapter : album.ChapterProgress) count += GetCollectedStickerCount(chapter);
  return count;
}

int StickerCollectionExtensions::GetTotalStickerCount(const StickerAlbumProgress& album) {
  int count = 0;
  for (const StickerChapterProgress& chapter : album.ChapterProgress) count = AddAmounts(count, chapter.TotalStickers);
  return count;
}

float StickerCollectionExtensions::GetCompletionRate(const StickerAlbumProgress& album) {
  return static_cast<float>(GetCollectedStickerCount(album)) / static_cast<float>(GetTotalStickerCount(album));
}

bool StickerCollectionExtensions::AllChapterCompleted(const StickerAlbumProgress& album) {
  const auto& chapters = album.ChapterProgress;
  return !chapters.empty() &&
         std::all_of(chapters.begin(), chapters.end(), [](const auto& chapter) { return chapter.RewardCollected; });
}

int StickerCollectionExtensions::GetTotalStickerPackCount(const StickerSeasonProgress& season) {
  int count = 0;
  for (const Item& pack : season.Inventory) count = AddAmounts(count, pack.Amount);
  return count;
}

bool StickerCollectionExtensions::IsDefaultAlbumActive(const StickerSeasonProgress& season) {
  return season.AlbumId == season.CurrentAlbumProgress.SubAlbumId;
}

const StickerSubAlbumDefinition* StickerCollectionExtensions::GetSubAlbumDefinition(const StickerAlbumDefinition& album,
                                                                                    int subAlbumId) {
  return base::FindBy(album.Albums, &StickerSubAlbumDefinition::SubAlbumId, subAlbumId);
}

const StickerChapterDefinition* StickerCollectionExtensions::GetChapterDefinition(const StickerAlbumDefinition& album,
                                                                                  int chapterId) {
  return base::FindBy(album.Chapters, &StickerChapterDefinition::ChapterId, chapterId);
}

const StickerChapterProgress* StickerCollectionExtensions::GetChapterProgress(const StickerAlbumProgress& album,
                                                                              int chapterId) {
  return base::FindBy(album.ChapterProgress, &StickerChapterProgress::ChapterId, chapterId);
}

std::optional<std::vector<StickerPackDropChance>> StickerCollectionExtensions::GetStickerPackDropChances(
    const StickerTableDropsDefinition& drops, std::string_view tableGroupId, std::string_view tableId) {
  const auto& tables = drops.StickerTableDrops;
  const auto table = std::find_if(tables.begin(), tables.end(), [&](const auto& one) {
    return one.TableGroupId == tableGroupId && one.TableId == tableId;
  });
  if (table == tables.end()) return std::nullopt;
  auto chances = table->DropList;
  std::erase_if(chances, [](const StickerPackDropChance& drop) { return !(drop.Chance > 0); });
  return chances;
}

std::map<int, StickerDefinition> StickerCollectionExtensions::ToStickerDict(const StickerListDefinition& stickers) {
  std::map<int, StickerDefinition> byId;
  for (const StickerDefinition& sticker : stickers.Sticker) byId[sticker.StickerId] = sticker;
  return byId;
}

void StickerCollectionExtensions::AddStickerId(StickerChapterProgress& chapter, int stickerId, base::TimePoint now) {
  if (!chapter.StickerGranted.try_emplace(std::to_string(stickerId), now).second)
    throw base::Error("The player has the sticker " + std::to_string(stickerId) + " already");
  chapter.StickerIds.push_back(stickerId);
}

}  // namespace shared
