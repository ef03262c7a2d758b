#pragma once

#include "backend/functions/backend_function.h"
#include "shared/domains/sticker_collection.h"

namespace backend {

// Collecting stickers: seasons, packs and rewards.
struct StickerCollectionFunctions {
  Quiet<shared::StickerCollectionRequests::StartStickerSeason> StartStickerSeason;
  Quiet<shared::StickerCollectionRequests::FinishStickerSeason> FinishStickerSeason;
  Blocking<shared::StickerCollectionRequests::GetAlbumReward> GetAlbumReward;
  Blocking<shared::StickerCollectionRequests::GetChapterReward> GetChapterReward;
  Blocking<shared::StickerCollectionRequests::GetDuplicateReward> GetDuplicateReward;
  Blocking<shared::StickerCollectionRequests::OpenStickerPack> OpenStickerPack;
  Blocking<shared::StickerCollectionRequests::StartSubAlbum> StartSubAlbum;
};

}  // namespace backend
