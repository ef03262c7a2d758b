#include "service/sticker_functions.h"

#include <algorithm>
#include <limits>
#include <random>

#include "base/collections.h"
#include "shared/design/amounts.h"
#include "shared/design/eco_scaling_helper.h"
#include "shared/design/item_list.h"
#include "shared/design/level_up_helper.h"
#include "shared/domains/inbox.h"

namespace service {
namespace {

using namespace shared::StickerCollectionRequests;
using base::FindBy;
using shared::StickerAlbumProgress;
using shared::StickerCollectionExtensions;
using shared::StickerCollectionProgress;
using shared::StickerSeasonProgress;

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

// Seasons as the player has left them. A wrong clock may have ended one that still runs: he then continues it, and gets
// no reward twice.
struct LeftStickerSeasons {
  std::vector<StickerSeasonProgress> Seasons;
};
BOOST_DESCRIBE_STRUCT(LeftStickerSeasons, (), (Seasons))

std::string LeftSeasonsPath(const std::string& root, const std::string& userId) {
  return shared::PlayerProfileConstants::GetBackendProfileDocumentPath(root, userId) + "/State/StickerSeasons";
}

void KeepSeason(Player& player, const StickerSeasonProgress& season) {
  player.Update<LeftStickerSeasons>(LeftSeasonsPath, [&](LeftStickerSeasons& left) {
    std::erase_if(left.Seasons, [&](const auto& known) { return known.SeasonId == season.SeasonId; });
    left.Seasons.push_back(season);
  });
}

// Changes the season that the player is in.
template <class Change>
void UpdateSeason(Player& player, Change change) {
  player.Update<StickerCollectionProgress>(CollectionPath,
                                           [&](StickerCollectionProgress& all) { change(SeasonOf(all)); });
}

std::mt19937& Lottery() {
  static thread_local std::mt19937 random{std::random_device{}()};
  return random;
}

bool IsComplete(const shared::StickerChapterProgress& chapter) {
  return static_cast<int>(chapter.StickerIds.size()) == chapter.TotalStickers;
}

int PointsFor(const std::vector<shared::RarityToDuplicatePoints>& worth, shared::StickerRarity rarity) {
  const auto* found = FindBy(worth, &shared::RarityToDuplicatePoints::Rarity, rarity);
  return found ? found->DuplicatePoints : 0;
}

// What the ladder of duplicates pays for reaching a rank. Null if it has no such step.
const shared::StickerDuplicateReward* FindReward(const shared::StickerDuplicatesDefinition& ladder, int rank) {
  const auto step = static_cast<std::size_t>(rank) - 2;
  return step < ladder.Rewards.size() ? &ladder.Rewards[step] : nullptr;
}

// Apps find old albums by the id of the whole album.
void KeepAlbum(StickerCollectionProgress& collection, StickerAlbumProgress album) {
  if (!FindBy(collection.OldAlbumProgress, &StickerAlbumProgress::SubAlbumId, album.SubAlbumId))
    collection.OldAlbumProgress.push_back(std::move(album));
}

void Resume(const StickerSeasonProgress& season, StickerCollectionProgress& collection) {
  if (StickerCollectionExtensions::IsDefaultAlbumActive(season))
    std::erase_if(collection.OldAlbumProgress, [&](const auto& old) { return old.SubAlbumId == season.AlbumId; });
  collection.CurrentSeasonProgress = season;
}

bool HoldsSticker(const StickerSeasonProgress& season, int stickerId) {
  const auto& chapters = season.CurrentAlbumProgress.ChapterProgress;
  return std::any_of(chapters.begin(), chapters.end(),
                     [&](const auto& chapter) { return base::Contains(chapter.StickerIds, stickerId); });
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
  player.Update<StickerCollectionProgress>(CollectionPath, [&](StickerCollectionProgress& collection) {
    if (collection.CurrentSeasonProgress) return;
    StickerSeasonProgress season = NewSeason();
    const auto left = player.Load<LeftStickerSeasons>(LeftSeasonsPath);
    const auto* known = FindBy(left.Seasons, &StickerSeasonProgress::SeasonId, season.SeasonId);
    if (known && ledger.Now() < known->EndDate) return Resume(*known, collection);
    if (FindBy(collection.OldAlbumProgress, &StickerAlbumProgress::SubAlbumId, season.AlbumId))
      RefuseData("The player has finished this season");
    collection.CurrentSeasonProgress = std::move(season);
  });
  // Moves the packs that were won before the season into it.
  auto waiting = player.Inventory();
  std::erase_if(waiting, [](const auto& item) { return !shared::ItemConstants::IsStickerPackId(item.Id); });
  player.Pay(waiting);
  player.GiveBack(waiting);
  return Done;
}

StickerSeasonProgress StickerFunctions::NewSeason() const {
  const GameDesign& design = ledger.design;
  const auto* definition = design.FindStickerSeason(ledger.Now());
  if (!definition) RefuseData("No season runs now");

  const shared::StickerAlbumDefinition* album = nullptr;
  for (const auto& one : design.StickerAlbums) {
    const bool isInSlot = FindBy(one.TimeSlots, &shared::StickerAlbumTimeSlot::TimeSlotId, definition->TimeSlotId);
    if (isInSlot && (!album || one.TimeSlotPriority > album->TimeSlotPriority)) album = &one;
  }
  if (!album) throw base::Error("The sticker season " + std::to_string(definition->SeasonId) + " has no album");
  return NewSeason(*definition, *album);
}

StickerSeasonProgress StickerFunctions::NewSeason(const shared::StickerSeasonDefinition& definition,
                                                  const shared::StickerAlbumDefinition& album) const {
  const GameDesign& design = ledger.design;
  StickerSeasonProgress season{.SeasonId = definition.SeasonId,
                               .AlbumId = album.AlbumId,
                               .StartDate = definition.StartDate,
                               .EndDate = definition.EndDate,
                               .CurrentAlbumProgress = NewProgress(album.AlbumId, album.AlbumId),
                               .Inventory = album.InitialPackInventoryItems,
                               .ItemValueInterpolationStartHour = definition.ItemValueInterpolationStartHour,
                               .ItemValueInterpolationEndHour = definition.ItemValueInterpolationEndHour};
  if (!design.StickerTableDrops.empty())
    season.StickerTableDropsId = design.StickerTableDrops.front().StickerTableDropsId;
  if (!design.StickerDuplicates.empty())
    season.StickerDuplicatesId = design.StickerDuplicates.front().StickerDuplicatesId;
  return season;
}

shared::EmptyPayload StickerFunctions::FinishSeason(UserId userId, const shared::EmptyPayload&) {
  Player player = ledger.Open(userId);
  const auto season = player.Load<StickerCollectionProgress>(CollectionPath).CurrentSeasonProgress;
  if (season && ledger.Now() < season->EndDate) RefuseData("The season still runs");
  EndSeason(player);
  return Done;
}

void StickerFunctions::EndSeason(Player& player) const {
  auto collection = player.Load<StickerCollectionProgress>(CollectionPath);
  if (!collection.CurrentSeasonProgress) return;
  StickerSeasonProgress season = std::move(*collection.CurrentSeasonProgress);
  Rewards gifts = TakeWaitingRewards(player, season);
  if (StickerCollectionExtensions::IsDefaultAlbumActive(season)) KeepAlbum(collection, season.CurrentAlbumProgress);
  collection.CurrentSeasonProgress.reset();
  player.Save(CollectionPath, collection);
  KeepSeason(player, season);

  const auto& album = GetBy(collection.OldAlbumProgress, &StickerAlbumProgress::SubAlbumId, season.AlbumId);
  player.UpdatePublic([&](shared::PublicProfile& profile) {
    std::erase_if(profile.Albums, [&](const auto& known) { return known.AlbumId == season.AlbumId; });
    profile.Albums.push_back({.AlbumId = season.AlbumId,
                              .Total = StickerCollectionExtensions::GetTotalStickerCount(album),
                              .Collected = StickerCollectionExtensions::GetCollectedStickerCount(album)});
  });
  SendGifts(player, season.AlbumId, std::move(gifts));
}

StickerFunctions::Rewards StickerFunctions::TakeWaitingRewards(const Player& player,
                                                               StickerSeasonProgress& season) const {
  const auto& ladder = LadderOf(season);
  for (const shared::Item& item : std::exchange(season.Inventory, {})) {
    const auto* pack = FindBy(ledger.design.StickerPacks, &shared::StickerPackDefinition::StickerPackId, item.Id);
    if (pack) AddDuplicatePoints(item.Amount * PointsFor(ladder.StickerPackToDuplicatePoints, pack->Rarity), season);
  }

  Rewards waiting;
  const auto take = [&waiting](const Rewards& rewards) {
    shared::ItemListExtensions::GrantItems(waiting, rewards);
    return true;
  };
  for (const int rank : std::exchange(season.PendingDuplicateRewards, {}))
    if (const auto* reward = FindReward(ladder, rank)) take(reward->RewardItems);

  StickerAlbumProgress& album = season.CurrentAlbumProgress;
  // The design of the next season may lack the old album, which then pays nothing more.
  const auto* whole = FindBy(ledger.design.StickerAlbums, &shared::StickerAlbumDefinition::AlbumId, season.AlbumId);
  const auto* definition =
      whole ? StickerCollectionExtensions::GetSubAlbumDefinition(*whole, album.SubAlbumId) : nullptr;
  if (!definition) return waiting;
  for (auto& chapter : album.ChapterProgress) {
    const auto* filled = FindBy(definition->Chapters, &shared::StickerChapter::ChapterId, chapter.ChapterId);
    if (filled && !chapter.RewardCollected && IsComplete(chapter))
      chapter.RewardCollected = take(Scaled(player, filled->CompletionReward));
  }
  if (!album.RewardCollected && StickerCollectionExtensions::AllChapterCompleted(album))
    album.RewardCollected = take(Scaled(player, definition->CompletionReward));
  return waiting;
}

void StickerFunctions::SendGifts(const Player& player, int albumId, Rewards gifts) const {
  if (gifts.empty()) return;
  const std::string name = "sticker_album_" + std::to_string(albumId);
  const std::string path = shared::InboxConstants::GetSystemMessageDocumentPath(std::string(Root), player.Id(), name);
  // A season that was ended too early has already sent such a letter.
  const auto earlier = Load<shared::SystemInboxMessage>(ledger.store, path);
  if (!earlier.IsCollected) shared::ItemListExtensions::GrantItems(gifts, earlier.Collectables);
  Save(ledger.store, path,
       shared::SystemInboxMessage{.Type = static_cast<int>(shared::SystemInboxMessageType::Intercom),
                                  .IntercomId = name,
                                  .Name = name,
                                  .Time = ledger.Now(),
                                  .IsDeletable = true,
                                  .Collectables = std::move(gifts),
                                  .TitleKey = "StickerCollection.SeasonEnd.Title",
                                  .MessageKey = "StickerCollection.SeasonEnd.Message"});
}

shared::EmptyPayload StickerFunctions::StartAlbum(UserId userId, Request<StartSubAlbum> request) {
  ledger.Open(userId).Update<StickerCollectionProgress>(CollectionPath, [&](StickerCollectionProgress& collection) {
    StickerSeasonProgress& season = SeasonOf(collection);
    if (!season.CurrentAlbumProgress.RewardCollected) RefuseData("The running album comes first");
    if (request.SubAlbumId == season.AlbumId) RefuseData("The player has had the whole album");
    StickerAlbumProgress next = NewProgress(season.AlbumId, request.SubAlbumId);
    if (StickerCollectionExtensions::IsDefaultAlbumActive(season)) KeepAlbum(collection, season.CurrentAlbumProgress);
    season.CurrentAlbumProgress = std::move(next);
  });
  return Done;
}

Reply<OpenStickerPack> StickerFunctions::OpenPack(UserId userId, Request<OpenStickerPack> request) {
  Player player = ledger.Open(userId);
  Reply<OpenStickerPack> reply;
  std::vector<Deed> deeds;
  const auto note = [&deeds](const char* type, shared::StickerRarity rarity) {
    deeds.push_back({.type = type, .amounts = {{shared::MissionTypeParameters::rarity, static_cast<int>(rarity)}}});
  };
  UpdateSeason(player, [&](StickerSeasonProgress& season) {
    if (shared::ItemListExtensions::GetAmount(season.Inventory, request.StickerPackId) < 1)
      RefuseData("The player has no such pack");
    shared::ItemListExtensions::DeductItem(season.Inventory, {request.StickerPackId, 1});
    const auto& pack =
        GetBy(ledger.design.StickerPacks, &shared::StickerPackDefinition::StickerPackId, request.StickerPackId);
    reply.AlbumId = season.AlbumId;
    note(shared::MissionTypes::collection_pack_with_rarity_or_higher, pack.Rarity);
    for (const shared::StickerPackSlot& slot : pack.Slots) {
      const auto drop = reply.DropResult.emplace_back(Draw(slot, season));
      note(shared::MissionTypes::collection_sticker_with_rarity_or_higher,
           GetBy(StickersOf(season.AlbumId), &shared::StickerDefinition::StickerId, drop.StickerId).Rarity);
    }
  });
  player.Count(deeds);
  return reply;
}

shared::EmptyPayload StickerFunctions::GetChapterReward(
    UserId userId, Request<shared::StickerCollectionRequests::GetChapterReward> request) {
  Player player = ledger.Open(userId);
  UpdateSeason(player, [&](StickerSeasonProgress& season) {
    StickerAlbumProgress& album = season.CurrentAlbumProgress;
    auto& chapter = GetBy(album.ChapterProgress, &shared::StickerChapterProgress::ChapterId, request.ChapterId);
    if (album.SubAlbumId != request.SubAlbumId || chapter.RewardCollected || !IsComplete(chapter))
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
  Rewards rewards;
  UpdateSeason(player, [&](StickerSeasonProgress& season) {
    // Apps name the rank that the player has left, the list has the one that he has reached.
    const int reached = shared::AddAmounts(request.Rank, 1);
    const auto pending =
        std::find(season.PendingDuplicateRewards.begin(), season.PendingDuplicateRewards.end(), reached);
    const auto* reward = FindReward(LadderOf(season), reached);
    if (pending == season.PendingDuplicateRewards.end() || !reward) RefuseData("No reward waits at this rank");
    season.PendingDuplicateRewards.erase(pending);
    rewards = reward->RewardItems;
  });
  // A VIP rank raises what chapters and albums bring. What duplicates bring stays as the ladder shows it.
  player.Credit(rewards);
  return Done;
}

const shared::StickerSubAlbumDefinition& StickerFunctions::SubAlbumOf(int albumId, int subAlbumId) const {
  const auto& album = GetBy(ledger.design.StickerAlbums, &shared::StickerAlbumDefinition::AlbumId, albumId);
  return GetBy(album.Albums, &shared::StickerSubAlbumDefinition::SubAlbumId, subAlbumId);
}

const std::vector<shared::StickerDefinition>& StickerFunctions::StickersOf(int albumId) const {
  return GetBy(ledger.design.StickerList, &shared::StickerListDefinition::AlbumId, albumId).Sticker;
}

const shared::StickerDuplicatesDefinition& StickerFunctions::LadderOf(const StickerSeasonProgress& season) const {
  // The design of the next season may have another ladder. The old one then pays nothing more.
  static const shared::StickerDuplicatesDefinition none;
  const auto* ladder = FindBy(ledger.design.StickerDuplicates,
                              &shared::StickerDuplicatesDefinition::StickerDuplicatesId, season.StickerDuplicatesId);
  return ladder ? *ladder : none;
}

StickerAlbumProgress StickerFunctions::NewProgress(int albumId, int subAlbumId) const {
  const auto& stickers = StickersOf(albumId);
  StickerAlbumProgress progress{.SubAlbumId = subAlbumId};
  for (const shared::StickerChapter& chapter : SubAlbumOf(albumId, subAlbumId).Chapters) {
    const auto count = std::count_if(stickers.begin(), stickers.end(),
                                     [&](const auto& sticker) { return sticker.ChapterId == chapter.ChapterId; });
    progress.ChapterProgress.push_back({.ChapterId = chapter.ChapterId, .TotalStickers = static_cast<int>(count)});
  }
  return progress;
}

StickerFunctions::Rewards StickerFunctions::Scaled(const Player& player, const Rewards& rewards) const {
  using Scaling = shared::EcoScalingHelperShared;
  return Scaling::GetScaledItemList(
      rewards, Scaling::GetFeatureScaleFactor(ledger.design.EcoScalingGroups, shared::EcoScalingIds::VipScalingGroupId,
                                              player.Private().EcoScalingTiers,
                                              shared::EcoScalingFeatureIds::CollectionRewards));
}

shared::StickerDrop StickerFunctions::Draw(const shared::StickerPackSlot& slot, StickerSeasonProgress& season) const {
  std::vector<double> chances;
  for (const shared::StickerPackGroup& group : slot.Groups) chances.push_back(group.Chance);
  if (chances.empty()) throw base::Error("A sticker pack has an empty slot");
  const auto drawn = static_cast<std::size_t>(std::discrete_distribution(chances.begin(), chances.end())(Lottery()));
  const auto& sticker = ChooseSticker(slot.Groups[drawn], season);
  if (HoldsSticker(season, sticker.StickerId)) {
    const int points = PointsFor(LadderOf(season).ItemRarityToDuplicatePoints, sticker.Rarity);
    AddDuplicatePoints(points, season);
    return {sticker.StickerId, points};
  }
  auto& chapter =
      GetBy(season.CurrentAlbumProgress.ChapterProgress, &shared::StickerChapterProgress::ChapterId, sticker.ChapterId);
  StickerCollectionExtensions::AddStickerId(chapter, sticker.StickerId, ledger.Now());
  return {sticker.StickerId, std::nullopt};
}

const shared::StickerDefinition& StickerFunctions::ChooseSticker(const shared::StickerPackGroup& group,
                                                                 const StickerSeasonProgress& season) const {
  const auto& chapters = season.CurrentAlbumProgress.ChapterProgress;
  std::vector<const shared::StickerDefinition*> candidates;
  // Some albums lack a rarity: the nearest one that they have takes its place.
  int nearest = std::numeric_limits<int>::max();
  for (const shared::StickerDefinition& sticker : StickersOf(season.AlbumId)) {
    if (!FindBy(chapters, &shared::StickerChapterProgress::ChapterId, sticker.ChapterId) ||
        sticker.Value < group.MinValue.value_or(sticker.Value) ||
        sticker.Value > group.MaxValue.value_or(sticker.Value))
      continue;
    const auto rarity = group.Rarity.value_or(sticker.Rarity);
    const int distance = std::abs(static_cast<int>(sticker.Rarity) - static_cast<int>(rarity));
    if (distance > nearest) continue;
    if (distance < nearest) candidates.clear();
    nearest = distance;
    candidates.push_back(&sticker);
  }
  if (candidates.empty()) throw base::Error("No sticker of the album fits a slot of the pack");
  return *candidates[std::uniform_int_distribution<std::size_t>(0, candidates.size() - 1)(Lottery())];
}

void StickerFunctions::AddDuplicatePoints(int points, StickerSeasonProgress& season) const {
  std::vector<int> goals;
  for (const auto& step : LadderOf(season).Rewards) goals.push_back(step.PointsRewardGoal);
  if (goals.empty()) return;
  auto& rank = season.DuplicateRank;
  const auto result = shared::LevelUpHelper::GetLevelUpResult(rank.Rank - 1, rank.Points, points, goals);
  // At the top the bar stays full. A player can be above the top if the ladder has become shorter.
  const auto step = std::min(static_cast<std::size_t>(result.NewLevel), goals.size()) - 1;
  rank = {result.NewLevel, std::min(result.NewPoints, goals[step])};
  season.PendingDuplicateRewards.insert(season.PendingDuplicateRewards.end(), result.NewLevels.begin(),
                                        result.NewLevels.end());
}

void LeaveLaterSeason(const Ledger& ledger, const std::string& userId) {
  Player player = ledger.Open(userId);
  auto collection = player.Load<StickerCollectionProgress>(CollectionPath);
  auto& season = collection.CurrentSeasonProgress;
  if (!season || season->StartDate <= ledger.Now()) return;
  KeepSeason(player, *season);
  season.reset();
  player.Save(CollectionPath, collection);
}

// --- For developers

void StickerFunctions::AddCheats(Functions& functions) {
  functions.Add<shared::CheatsRequests::ForceStartStickerSeason>(*this, &StickerFunctions::ForceStartSeason);
  functions.Add<shared::CheatsRequests::ForceFinishCurrentStickerSeason>(*this, &StickerFunctions::ForceFinishSeason);
  functions.Add<shared::CheatsRequests::FillChapterInCurrentAlbum>(*this, &StickerFunctions::FillChapter);
}

shared::EmptyPayload StickerFunctions::ForceStartSeason(
    UserId userId, Request<shared::CheatsRequests::ForceStartStickerSeason> request) {
  if (request.EndTime <= ledger.Now()) RefuseData("The season would be over at once");
  const auto& album = GetBy(ledger.design.StickerAlbums, &shared::StickerAlbumDefinition::AlbumId, request.AlbumId);
  Player player = ledger.Open(userId);
  EndSeason(player);
  player.Update<StickerCollectionProgress>(CollectionPath, [&](StickerCollectionProgress& collection) {
    std::erase_if(collection.OldAlbumProgress, [&](const auto& old) { return old.SubAlbumId == album.AlbumId; });
    collection.CurrentSeasonProgress =
        NewSeason({.StartDate = request.StartTime,
                   .EndDate = request.EndTime,
                   .ItemValueInterpolationStartHour = request.ItemValueInterpolationStartHour,
                   .ItemValueInterpolationEndHour = request.ItemValueInterpolationEndHour},
                  album);
  });
  return Done;
}

// The app notices that the season is over, and ends it as usual.
shared::EmptyPayload StickerFunctions::ForceFinishSeason(UserId userId, const shared::EmptyPayload&) {
  Player player = ledger.Open(userId);
  UpdateSeason(player, [this](StickerSeasonProgress& season) { season.EndDate = ledger.Now(); });
  return Done;
}

shared::EmptyPayload StickerFunctions::FillChapter(UserId userId,
                                                   Request<shared::CheatsRequests::FillChapterInCurrentAlbum> request) {
  Player player = ledger.Open(userId);
  UpdateSeason(player, [&](StickerSeasonProgress& season) {
    auto& chapter = GetBy(season.CurrentAlbumProgress.ChapterProgress, &shared::StickerChapterProgress::ChapterId,
                          request.ChapterId);
    for (const shared::StickerDefinition& sticker : StickersOf(season.AlbumId)) {
      if (sticker.ChapterId == request.ChapterId && !HoldsSticker(season, sticker.StickerId))
        StickerCollectionExtensions::AddStickerId(chapter, sticker.StickerId, ledger.Now());
    }
  });
  return Done;
}

}  // namespace service
