#pragma once

#include "service/ledger.h"
#include "shared/domains/sticker_collection.h"

namespace service {

// The seasons of the sticker collection, from entering one to its last reward.
class StickerFunctions {
 public:
  StickerFunctions(Functions& functions, const Ledger& gameLedger);

 private:
  using Id = const std::string&;

  shared::EmptyPayload EnterSeason(Id userId, const shared::EmptyPayload&);
  shared::EmptyPayload FinishSeason(Id userId, const shared::EmptyPayload&);
  shared::EmptyPayload StartAlbum(Id userId,
                                  const shared::StickerCollectionRequests::StartSubAlbum::RequestPayload& request);
  shared::StickerCollectionRequests::OpenStickerPack::ResponsePayload OpenPack(
      Id userId, const shared::StickerCollectionRequests::OpenStickerPack::RequestPayload& request);
  shared::EmptyPayload GetChapterReward(
      Id userId, const shared::StickerCollectionRequests::GetChapterReward::RequestPayload& request);
  shared::EmptyPayload GetAlbumReward(Id userId,
                                      const shared::StickerCollectionRequests::GetAlbumReward::RequestPayload& request);
  shared::EmptyPayload GetDuplicateReward(
      Id userId, const shared::StickerCollectionRequests::GetDuplicateReward::RequestPayload& request);

  const shared::StickerSubAlbumDefinition& SubAlbumOf(int albumId, int subAlbumId) const;
  shared::StickerAlbumProgress NewProgress(int albumId, int subAlbumId) const;
  std::vector<shared::Item> Scaled(const Player& player, const std::vector<shared::Item>& rewards) const;
  // Draws one sticker for a slot and puts it into the album, or onto the ladder of duplicates.
  shared::StickerDrop Draw(const shared::StickerPackSlot& slot, shared::StickerSeasonProgress& season) const;
  int CountDuplicate(const shared::StickerDefinition& sticker, shared::StickerSeasonProgress& season) const;

  const Ledger& ledger;
};

}  // namespace service
