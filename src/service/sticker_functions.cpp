#include "service/sticker_functions.h"

#include <algorithm>
#include <random>

#include "shared/design/amounts.h"
#include "shared/design/eco_scaling_helper.h"
#include "shared/design/item_list.h"

namespace service {
namespace {

using namespace shared::StickerCollectionRequests;
using shared::StickerAlbumProgress;
using shared::StickerCollectionExtensions;
using shared::StickerCollectionProgress;
using shared::StickerSeasonProgress;

template <class List, class Value, class Member>
auto* FindBy(List& list, Member member, const Value& value) {
  const auto found = std::find_if(list.begin(), list.end(), [&](const auto& one) { return one.*member == value; });
  return found == list.end() ? nullptr : &*found;
}

template <class List, class Value, class Member>
auto& GetBy(List& list, Member member, const Value& value) {
  auto* found = FindBy(list, member, value);
  if (!found) RefuseData("There is no such part of the collection");
  return *found;
}

StickerSeasonProgress& SeasonOf(StickerCollectionProgress& collection) {
  if (!collection.CurrentSeasonProgress) RefuseData("The player is in no season");
  return *collection.CurrentSeasonProgress;
}

constexpr auto CollectionPath = shared::StickerCollectionConstants::GetStickerCollectionProgressPath;

// Changes the season that the player is in.
template <class Change>
void UpdateSeason(Player& player, Change change) {
  player.Update<StickerCollectionProgress>(CollectionPath,
                                           [&](StickerCollectionProgress& all) { change(SeasonOf(all)); });
}

bool HoldsSticker(const StickerSeasonProgress& season, int stickerId) {
  const auto& chapters = season.CurrentAlbumProgress.ChapterProgress;
  return std::any_of(chapters.begin(), chapters.end(), [&](const auto& chapter) {
    return std::find(chapter.StickerIds.begin(), chapter.StickerIds.end(), stickerId) != chapter.StickerIds.end();
  });
}

}  // namespace

StickerFunctions::StickerFunctions(Functions& functions, const Ledger& gameLedger) : ledger(gameLedger) {
  using namespace shared::StickerCollectionRequests;
  functions.Add<StartStickerSeason>(*this, &StickerFunctions::EnterSeason);
  functions.Add<FinishStickerSeason>(*this, &StickerFunctions::FinishSeason);
  functions.Add<StartSubAlbum>(*this, &StickerFunctions::StartAlbum);
  functions.Add<OpenStickerPack>(*this, &StickerFunctions::OpenPack);
  functions.Add<shared::StickerCollectionRequests::GetChapterReward>(*this, &StickerFunctions::GetChapterReward);
  functions.Add<shared::StickerCollectionRequests::GetAlbumReward>(*this, &StickerFunctions::GetAlbumReward);
  functions.Add<shared::StickerCollectionRequests::GetDuplicateReward>(*this, &StickerFunctions::GetDuplicateReward);
}

shared::EmptyPayload StickerFunctions::EnterSeason(UserId userId, const shared::EmptyPayload&) {
  Player player = ledger.Open(userId);
  player.Update<StickerCollectionProgress>(CollectionPath, [this](StickerCollectionProgress& collection) {
    if (!collection.CurrentSeasonProgress) collection.CurrentSeasonProgress = NewSeason();
  });
  // Those that were won before the season.
  auto waiting = player.Inventory();
  std::erase_if(waiting, [](const auto& item) { return !shared::ItemConstants::IsStickerPackId(item.Id); });
  player.Pay(waiting);
  player.Credit(waiting);
  return Done;
}

StickerSeasonProgress StickerFunctions::NewSeason() const {
  const GameDesign& design = ledger.design;
  const base::TimePoint now = ledger.Now();
  const auto definition = std::find_if(design.StickerSeasons.begin(), design.StickerSeasons.end(),
                                       [&](const auto& one) { return one.StartDate <= now && now <= one.EndDate; });
  if (definition == design.StickerSeasons.end()) RefuseData("No season runs now");

  const shared::StickerAlbumDefinition* album = nullptr;
  for (const auto& one : design.StickerAlbums) {
    const bool isInSlot = FindBy(one.TimeSlots, &shared::StickerAlbumTimeSlot::TimeSlotId, definition->TimeSlotId);
    if (isInSlot && (!album || one.TimeSlotPriority > album->TimeSlotPriority)) album = &one;
  }
  if (!album) throw base::Error("The sticker season " + std::to_string(definition->SeasonId) + " has no album");

  StickerSeasonProgress season{.SeasonId = definition->SeasonId,
                               .AlbumId = album->AlbumId,
                               .StartDate = definition->StartDate,
                               .EndDate = definition->EndDate,
                               .CurrentAlbumProgress = NewProgress(album->AlbumId, album->AlbumId),
                               .Inventory = album->InitialPackInventoryItems,
                               .ItemValueInterpolationStartHour = definition->ItemValueInterpolationStartHour,
                               .ItemValueInterpolationEndHour = definition->ItemValueInterpolationEndHour};
  if (!design.StickerTableDrops.empty())
    season.StickerTableDropsId = design.StickerTableDrops.front().StickerTableDropsId;
  if (!design.StickerDuplicates.empty())
    season.StickerDuplicatesId = design.StickerDuplicates.front().StickerDuplicatesId;
  return season;
}

shared::EmptyPayload StickerFunctions::FinishSeason(UserId userId, const shared::EmptyPayload&) {
  ledger.Open(userId).Update<StickerCollectionProgress>(CollectionPath, [this](StickerCollectionProgress& collection) {
    if (!collection.CurrentSeasonProgress) return;
    if (ledger.Now() < collection.CurrentSeasonProgress->EndDate) RefuseData("The season still runs");
    StickerAlbumProgress album = collection.CurrentSeasonProgress->CurrentAlbumProgress;
    // Apps find old albums by the id of the whole album.
    album.SubAlbumId = collection.CurrentSeasonProgress->AlbumId;
    collection.OldAlbumProgress.push_back(std::move(album));
    collection.CurrentSeasonProgress.reset();
  });
  return Done;
}

shared::EmptyPayload StickerFunctions::StartAlbum(UserId userId, Request<StartSubAlbum> request) {
  Player player = ledger.Open(userId);
  UpdateSeason(player, [&](StickerSeasonProgress& season) {
    if (!season.CurrentAlbumProgress.RewardCollected) RefuseData("The running album comes first");
    season.CurrentAlbumProgress = NewProgress(season.AlbumId, request.SubAlbumId);
  });
  return Done;
}

Reply<OpenStickerPack> StickerFunctions::OpenPack(UserId userId, Request<OpenStickerPack> request) {
  Player player = ledger.Open(userId);
  Reply<OpenStickerPack> reply;
  UpdateSeason(player, [&](StickerSeasonProgress& season) {
    if (shared::ItemListExtensions::GetAmount(season.Inventory, request.StickerPackId) < 1)
      RefuseData("The player has no such pack");
    shared::ItemListExtensions::DeductItem(season.Inventory, {request.StickerPackId, 1});
    const auto& pack =
        GetBy(ledger.design.StickerPacks, &shared::StickerPackDefinition::StickerPackId, request.StickerPackId);
    reply.AlbumId = season.AlbumId;
    for (const shared::StickerPackSlot& slot : pack.Slots) reply.DropResult.push_back(Draw(slot, season));
  });
  return reply;
}

shared::EmptyPayload StickerFunctions::GetChapterReward(
    UserId userId, Request<shared::StickerCollectionRequests::GetChapterReward> request) {
  Player player = ledger.Open(userId);
  UpdateSeason(player, [&](StickerSeasonProgress& season) {
    StickerAlbumProgress& album = season.CurrentAlbumProgress;
    auto& chapter = GetBy(album.ChapterProgress, &shared::StickerChapterProgress::ChapterId, request.ChapterId);
    const bool isComplete = static_cast<int>(chapter.StickerIds.size()) == chapter.TotalStickers;
    if (album.SubAlbumId != request.SubAlbumId || chapter.RewardCollected || !isComplete)
      RefuseData("No reward waits for this chapter");
    chapter.RewardCollected = true;
  });
  const auto& definition = SubAlbumOf(request.AlbumId, request.SubAlbumId);
  player.Credit(Scaled(
      player, GetBy(definition.Chapters, &shared::StickerChapter::ChapterId, request.ChapterId).CompletionReward));
  return Done;
}

shared::EmptyPayload StickerFunctions::GetAlbumReward(
    UserId userId, Request<shared::StickerCollectionRequests::GetAlbumReward> request) {
  Player player = ledger.Open(userId);
  UpdateSeason(player, [&](StickerSeasonProgress& season) {
    StickerAlbumProgress& album = season.CurrentAlbumProgress;
    if (album.SubAlbumId != request.SubAlbumId || album.RewardCollected ||
        !StickerCollectionExtensions::AllChapterCompleted(album))
      RefuseData("No reward waits for this album");
    album.RewardCollected = true;
  });
  player.Credit(Scaled(player, SubAlbumOf(request.AlbumId, request.SubAlbumId).CompletionReward));
  return Done;
}

shared::EmptyPayload StickerFunctions::GetDuplicateReward(
    UserId userId, Request<shared::StickerCollectionRequests::GetDuplicateReward> request) {
  Player player = ledger.Open(userId);
  int ladderId = 0;
  UpdateSeason(player, [&](StickerSeasonProgress& season) {
    // Apps count the rewards from 0, the list of those that wait counts from 1.
    const auto pending = std::find(season.PendingDuplicateRewards.begin(), season.PendingDuplicateRewards.end(),
                                   shared::AddAmounts(request.Rank, 1));
    if (pending == season.PendingDuplicateRewards.end()) RefuseData("No reward waits at this rank");
    season.PendingDuplicateRewards.erase(pending);
    ladderId = season.StickerDuplicatesId;
  });
  const auto& ladder =
      GetBy(ledger.design.StickerDuplicates, &shared::StickerDuplicatesDefinition::StickerDuplicatesId, ladderId);
  player.Credit(Scaled(player, ladder.Rewards.at(static_cast<std::size_t>(request.Rank)).RewardItems));
  return Done;
}

const shared::StickerSubAlbumDefinition& StickerFunctions::SubAlbumOf(int albumId, int subAlbumId) const {
  const auto& album = GetBy(ledger.design.StickerAlbums, &shared::StickerAlbumDefinition::AlbumId, albumId);
  return GetBy(album.Albums, &shared::StickerSubAlbumDefinition::SubAlbumId, subAlbumId);
}

StickerAlbumProgress StickerFunctions::NewProgress(int albumId, int subAlbumId) const {
  const auto& stickers = GetBy(ledger.design.StickerList, &shared::StickerListDefinition::AlbumId, albumId).Sticker;
  StickerAlbumProgress progress{.SubAlbumId = subAlbumId};
  for (const shared::StickerChapter& chapter : SubAlbumOf(albumId, subAlbumId).Chapters) {
    const auto count = std::count_if(stickers.begin(), stickers.end(),
                                     [&](const auto& sticker) { return sticker.ChapterId == chapter.ChapterId; });
    progress.ChapterProgress.push_back({.ChapterId = chapter.ChapterId, .TotalStickers = static_cast<int>(count)});
  }
  return progress;
}

std::vector<shared::Item> StickerFunctions::Scaled(const Player& player,
                                                   const std::vector<shared::Item>& rewards) const {
  const std::string groupId = shared::EcoScalingIds::VipScalingGroupId;
  const auto* group = FindBy(ledger.design.EcoScalingGroups, &shared::EcoScalingGroup::EcoScalingGroupId, groupId);
  const int tier =
      shared::EcoScalingHelperShared::GetCurrentTierForEcoScalingGroup(player.Private().EcoScalingTiers, groupId);
  if (!group || static_cast<std::size_t>(tier) >= group->Tiers.size()) return rewards;
  const auto* feature = FindBy(group->Tiers[static_cast<std::size_t>(tier)].Features,
                               &shared::EcoScalingFeature::FeatureId, shared::EcoScalingFeatureIds::CollectionRewards);
  return feature ? shared::EcoScalingHelperShared::GetScaledItemList(rewards, feature->FeatureScaleFactor) : rewards;
}

shared::StickerDrop StickerFunctions::Draw(const shared::StickerPackSlot& slot, StickerSeasonProgress& season) const {
  static thread_local std::mt19937 random{std::random_device{}()};
  std::vector<double> chances;
  for (const shared::StickerPackGroup& group : slot.Groups) chances.push_back(group.Chance);
  if (chances.empty()) throw base::Error("A sticker pack has an empty slot");
  const shared::StickerPackGroup& group =
      slot.Groups[static_cast<std::size_t>(std::discrete_distribution(chances.begin(), chances.end())(random))];

  auto& chapters = season.CurrentAlbumProgress.ChapterProgress;
  std::vector<const shared::StickerDefinition*> candidates;
  for (const auto& sticker :
       GetBy(ledger.design.StickerList, &shared::StickerListDefinition::AlbumId, season.AlbumId).Sticker) {
    const bool fits = (!group.Rarity || sticker.Rarity == *group.Rarity) &&
                      (!group.MinValue || sticker.Value >= *group.MinValue) &&
                      (!group.MaxValue || sticker.Value <= *group.MaxValue);
    if (fits && FindBy(chapters, &shared::StickerChapterProgress::ChapterId, sticker.ChapterId))
      candidates.push_back(&sticker);
  }
  if (candidates.empty()) throw base::Error("No sticker of the album fits a slot of the pack");
  const auto& sticker = *candidates[std::uniform_int_distribution<std::size_t>(0, candidates.size() - 1)(random)];
  if (HoldsSticker(season, sticker.StickerId)) return {sticker.StickerId, CountDuplicate(sticker, season)};
  auto& chapter = GetBy(chapters, &shared::StickerChapterProgress::ChapterId, sticker.ChapterId);
  StickerCollectionExtensions::AddStickerId(chapter, sticker.StickerId, ledger.Now());
  return {sticker.StickerId, std::nullopt};
}

int StickerFunctions::CountDuplicate(const shared::StickerDefinition& sticker, StickerSeasonProgress& season) const {
  const auto* ladder = FindBy(ledger.design.StickerDuplicates,
                              &shared::StickerDuplicatesDefinition::StickerDuplicatesId, season.StickerDuplicatesId);
  const auto* worth =
      ladder ? FindBy(ladder->ItemRarityToDuplicatePoints, &shared::RarityToDuplicatePoints::Rarity, sticker.Rarity)
             : nullptr;
  if (!worth) return 0;
  auto& [rank, points] = season.DuplicateRank;
  points += worth->DuplicatePoints;
  while (static_cast<std::size_t>(rank) <= ladder->Rewards.size()) {
    const int goal = ladder->Rewards[static_cast<std::size_t>(rank - 1)].PointsRewardGoal;
    if (points < goal) break;
    points -= goal;
    season.PendingDuplicateRewards.push_back(rank++);
  }
  return worth->DuplicatePoints;
}

}  // namespace service
