#pragma once

#include "service/ledger.h"
#include "shared/domains/sticker_collection.h"

namespace service {

// The seasons of the sticker collection, from entering one to its last reward.
class StickerFunctions {
 public:
  StickerFunctions(Functions& functions, const Ledger& gameLedger);

 private:
  shared::EmptyPayload EnterSeason(UserId userId, const shared::EmptyPayload&);
  shared::EmptyPayload FinishSeason(UserId userId, const shared::EmptyPayload&);
  shared::EmptyPayload StartAlbum(UserId userId, Request<shared::StickerCollectionRequests::StartSubAlbum> request);
  Reply<shared::StickerCollectionRequests::OpenStickerPack> OpenPack(
      UserId userId, Request<shared::StickerCollectionRequests::OpenStickerPack> request);
  shared::EmptyPayload GetChapterReward(UserId userId,
                                        Request<shared::StickerCollectionRequests::GetChapterReward> request);
  shared::EmptyPayload GetAlbumReward(UserId userId,
                                      Request<shared::StickerCollectionRequests::GetAlbumReward> request);
  shared::EmptyPayload GetDuplicateReward(UserId userId,
                                          Request<shared::StickerCollectionRequests::GetDuplicateReward> request);

  const shared::StickerSubAlbumDefinition& SubAlbumOf(int albumId, int subAlbumId) const;
  shared::StickerSeasonProgress NewSeason() const;
  shared::StickerAlbumProgress NewProgress(int albumId, int subAlbumId) const;
  std::vector<shared::Item> Scaled(const Player& player, const std::vector<shared::Item>& rewards) const;
  // Draws one sticker for a slot and puts it into the album, or onto the ladder of duplicates.
  shared::StickerDrop Draw(const shared::StickerPackSlot& slot, shared::StickerSeasonProgress& season) const;
  int CountDuplicate(const shared::StickerDefinition& sticker, shared::StickerSeasonProgress& season) const;

  const Ledger& ledger;
};

}  // namespace service
