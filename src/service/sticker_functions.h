#pragma once

#include "service/ledger.h"
#include "shared/domains/cheats.h"
#include "shared/domains/sticker_collection.h"

namespace service {

// The seasons of the sticker collection, from entering one to its last reward.
class StickerFunctions {
 public:
  StickerFunctions(Functions& functions, const Ledger& gameLedger);
  // Those that put a collection where a developer wants to see a screen.
  void AddCheats(Functions& functions);

 private:
  using Rewards = std::vector<shared::Item>;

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

  shared::EmptyPayload ForceStartSeason(UserId userId,
                                        Request<shared::CheatsRequests::ForceStartStickerSeason> request);
  shared::EmptyPayload ForceFinishSeason(UserId userId, const shared::EmptyPayload&);
  shared::EmptyPayload FillChapter(UserId userId, Request<shared::CheatsRequests::FillChapterInCurrentAlbum> request);

  const shared::StickerSubAlbumDefinition& SubAlbumOf(int albumId, int subAlbumId) const;
  const std::vector<shared::StickerDefinition>& StickersOf(int albumId) const;
  const shared::StickerDuplicatesDefinition& LadderOf(const shared::StickerSeasonProgress& season) const;
  // The album of a season that runs now.
  shared::StickerSeasonProgress NewSeason() const;
  shared::StickerSeasonProgress NewSeason(const shared::StickerSeasonDefinition& definition,
                                          const shared::StickerAlbumDefinition& album) const;
  shared::StickerAlbumProgress NewProgress(int albumId, int subAlbumId) const;
  // What a chapter or an album brings this player.
  Rewards Scaled(const Player& player, const Rewards& rewards) const;

  // Keeps the album, and sends what still waits as a letter.
  void EndSeason(Player& player) const;
  // Turns unopened packs into points, then marks all rewards that wait as taken.
  Rewards TakeWaitingRewards(const Player& player, shared::StickerSeasonProgress& season) const;
  void SendGifts(const Player& player, int albumId, Rewards gifts) const;

  // Draws one sticker for a slot and puts it into the album, or onto the ladder of duplicates.
  shared::StickerDrop Draw(const shared::StickerPackSlot& slot, shared::StickerSeasonProgress& season) const;
  const shared::StickerDefinition& ChooseSticker(const shared::StickerPackGroup& group,
                                                 const shared::StickerSeasonProgress& season) const;
  void AddDuplicatePoints(int points, shared::StickerSeasonProgress& season) const;

  const Ledger& ledger;
};

// A player whom a clock that was ahead has led into a later season leaves it, and finds it again when it comes.
void LeaveLaterSeason(const Ledger& ledger, const std::string& userId);

}  // namespace service
