#pragma once

#include "service/ledger.h"
#include "shared/domains/cheats.h"
#include "shared/domains/sticker_collection.h"

namespace service {

// The seasons of the sticker collection, from entering one to its last reward.
class StickerFunctions {
 public:
  StickerFunctions(Functions& functions, const Ledger& gameLedger);
  // For developers who want to see a certain screen.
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
  // A player's progress at the start of the season that runs now.
  shared::StickerSeasonProgress NewSeason() const;
  shared::StickerSeasonProgress NewSeason(const shared::StickerSeasonDefinition& definition,
                                          const shared::StickerAlbumDefinition& album) const;
  shared::StickerAlbumProgress NewProgress(int albumId, int subAlbumId) const;
  // The rewards of a chapter or an album, raised by the player's VIP rank.
  Rewards Scaled(const Player& player, const Rewards& rewards) const;

  // Keeps the album, and sends a letter with the rewards that still wait.
  void EndSeason(Player& player) const;
  // Turns unopened packs into points, then takes all rewards that still wait.
  Rewards TakeWaitingRewards(const Player& player, shared::StickerSeasonProgress& season) const;
  void SendGifts(const Player& player, int albumId, Rewards gifts) const;

  // Draws one sticker for a slot and puts it into the album, or onto the ladder of duplicates.
  shared::StickerDrop Draw(const shared::StickerPackSlot& slot, shared::StickerSeasonProgress& season) const;
  const shared::StickerDefinition& ChooseSticker(const shared::StickerPackGroup& group,
                                                 const shared::StickerSeasonProgress& season) const;
  void AddDuplicatePoints(int points, shared::StickerSeasonProgress& season) const;

  const Ledger& ledger;
};

// Takes a player out of a later season that he entered while the clock was ahead. He finds it again when it comes.
void LeaveLaterSeason(const Ledger& ledger, const std::string& userId);

}  // namespace service
