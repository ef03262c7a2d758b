#include "service/player.h"

#include <algorithm>

#include "base/collections.h"
#include "service/leagues.h"
#include "shared/design/item_list.h"
#include "shared/design/level_up_helper.h"
#include "shared/domains/sticker_collection.h"

namespace service {
namespace {

using shared::Item;
using shared::ItemConstants;
using shared::ItemListExtensions;
using shared::MissionTypes;

constexpr auto InventoryPath = shared::InventoryConstants::GetInventoryDocumentPath;
constexpr auto TimerPath = shared::TimerConstants::GetTimerDocumentPath;

template <class Definition>
std::vector<int> Thresholds(const std::vector<Definition>& ladder, int Definition::* points) {
  std::vector<int> thresholds;
  for (const Definition& step : ladder) thresholds.push_back(step.*points);
  return thresholds;
}

shared::DocumentMap TimerEntry(base::TimePoint start, base::Duration length) {
  return {{shared::TimerConstants::Timer_Value_StartTime, start},
          {shared::TimerConstants::Timer_Value_Duration,
           std::int64_t{std::chrono::ceil<std::chrono::seconds>(length).count()}}};
}

// Where a shortened timer keeps its original times.
constexpr const char* OriginalTimer = "putOff";

// Both are long ago for a timer that is not there, or that can't be read.
struct TimerSpan {
  base::TimePoint start = base::NoTime;
  base::TimePoint end = base::NoTime;
};

TimerSpan SpanOf(const shared::DocumentMap& timer) {
  const auto* startField = shared::FindField(timer, shared::TimerConstants::Timer_Value_StartTime);
  const auto* lengthField = shared::FindField(timer, shared::TimerConstants::Timer_Value_Duration);
  const auto* start = startField ? startField->As<base::TimePoint>() : nullptr;
  const auto* seconds = lengthField ? lengthField->As<std::int64_t>() : nullptr;
  return start && seconds ? TimerSpan{*start, *start + std::chrono::seconds{*seconds}} : TimerSpan{};
}

const shared::DocumentMap* FindTimer(const shared::DocumentMap& timers, const std::string& timerId) {
  const auto found = timers.find(timerId);
  return found == timers.end() ? nullptr : found->second.As<shared::DocumentMap>();
}

base::TimePoint EndOfTimer(const shared::DocumentMap& timers, const std::string& timerId, base::TimePoint now) {
  const auto* timer = FindTimer(timers, timerId);
  if (!timer) return base::NoTime;
  const base::TimePoint end = SpanOf(*timer).end;
  const auto* original = FindTimer(*timer, OriginalTimer);
  const TimerSpan before = original ? SpanOf(*original) : TimerSpan{};
  // A timer that ended too late was shortened, as if the clock had been ahead when it started. If its original start
  // has come by now, the clock was probably behind when it was shortened, so the original end counts.
  return before.start <= now ? std::max(end, before.end) : end;
}

}  // namespace

Player::Player(DocumentStore& documentStore, const GameDesign& gameDesign, std::string playerId,
               base::TimePoint callTime)
    : store(documentStore), design(gameDesign), userId(std::move(playerId)), now(callTime) {}

shared::PublicProfile Player::Public() const {
  return Load<shared::PublicProfile>(Profiles::GetPublicProfileDocumentPath);
}

shared::PrivateProfile Player::Private() const {
  return Load<shared::PrivateProfile>(Profiles::GetPrivateProfileDocumentPath);
}

std::vector<Item> Player::Inventory() const {
  return Load<shared::ItemContainer>(InventoryPath).Items;
}

void Player::Credit(const std::vector<Item>& items) {
  GiveBack(items);
  std::vector<Deed> deeds;
  for (const Item& item : items)
    deeds.push_back({MissionTypes::get_item, item.Amount, {{shared::MissionTypeParameters::item_id, item.Id}}});
  Count(deeds);
}

void Player::GiveBack(const std::vector<Item>& items) {
  auto inventory = Inventory();
  const auto before = inventory;
  for (const Item& item : items) {
    if (item.Id == ItemConstants::XP) {
      AddXp(item.Amount);
    } else if (item.Id == ItemConstants::VipPoint) {
      AddVipPoints(item.Amount);
    } else if (item.Id == ItemConstants::LeaguePoint) {
      // A league that can't be read must not cost him his other items.
      Attempt(store, "League points of " + userId, [&] { CountLeaguePoints(store, design, *this, item, now); });
    } else if (!ItemConstants::IsStickerPackId(item.Id) || !AddStickerPack(item)) {
      ItemListExtensions::GrantItem(inventory, item);
    }
  }
  if (inventory != before) Save(InventoryPath, shared::ItemContainer{inventory});
}

void Player::Pay(const std::vector<Item>& items) {
  if (items.empty()) return;
  auto inventory = Inventory();
  for (const Item& item : items) {
    if (ItemListExtensions::GetAmount(inventory, item.Id) < item.Amount)
      throw Refusal(shared::RequestErrorCode::InvalidData, "Not enough of " + item.Id);
    ItemListExtensions::DeductItem(inventory, item);
  }
  Save(InventoryPath, shared::ItemContainer{inventory});
}

void Player::Count(const std::vector<Deed>& deeds) {
  const std::string path = Own(shared::MissionsConstants::GetMissionsProgressPath);
  if (!store.Contains(path)) return;
  // Missions that can't be read must not cost him what he has won.
  Attempt(store, path, [&] {
    auto missions = service::Load<shared::MissionsProgress>(store, path);
    const auto before = missions;
    const bool isOver = shared::MissionsExtensions::IsBarExpired(&missions, now) ||
                        shared::MissionsExtensions::IsDailyMissionsExpired(&missions, now);
    if (missions.CurrentSeasonProgress && !isOver) CountDeeds(*missions.CurrentSeasonProgress, deeds);
    if (missions != before) service::Save(store, path, missions);
  });
}

void Player::AddXp(int points) {
  if (design.Levels.empty()) return;
  std::vector<int> reached;
  UpdatePublic([&](shared::PublicProfile& profile) {
    auto result = shared::LevelUpHelper::GetLevelUpResult(
        profile.Level - 1, profile.Xp, points, Thresholds(design.Levels, &shared::LevelDefinition::XpToNextLevel));
    profile.Level = result.NewLevel;
    profile.Xp = result.NewPoints;
    reached = std::move(result.NewLevels);
  });
  if (reached.empty()) return;
  Count({{MissionTypes::xp_level_up, static_cast<int>(reached.size())}});
  UpdatePrivate([&](shared::PrivateProfile& own) {
    own.PendingLevelUpRewards.insert(own.PendingLevelUpRewards.end(), reached.begin(), reached.end());
  });
}

void Player::AddVipPoints(int points) {
  if (design.VipRanks.empty()) return;
  bool hasRisen = false;
  int rank = 0;
  UpdatePublic([&](shared::PublicProfile& profile) {
    auto& info = profile.VipRankInfo;
    const auto result = shared::LevelUpHelper::GetLevelUpResult(
        info.VipRank - 1, info.VipPoints, points,
        Thresholds(design.VipRanks, &shared::VipRankDefinition::VipPointsToNextLevel));
    info = {result.NewLevel, result.NewPoints};
    hasRisen = !result.NewLevels.empty();
    rank = result.NewLevel;
  });
  if (!hasRisen) return;

  const auto* group = base::FindBy(design.EcoScalingGroups, &shared::EcoScalingGroup::EcoScalingGroupId,
                                   shared::EcoScalingIds::VipScalingGroupId);
  if (!group) return;
  const int highestTier = static_cast<int>(group->Tiers.size()) - 1;
  UpdatePrivate([&](shared::PrivateProfile& own) {
    own.EcoScalingTiers[shared::EcoScalingIds::VipScalingGroupId] = std::clamp(rank - 1, 0, highestTier);
  });
}

bool Player::AddStickerPack(const Item& pack) {
  bool isInSeason = false;
  Update<shared::StickerCollectionProgress>(shared::StickerCollectionConstants::GetStickerCollectionProgressPath,
                                            [&](auto& progress) {
                                              auto& season = progress.CurrentSeasonProgress;
                                              isInSeason = season && now < season->EndDate;
                                              if (isInSeason) ItemListExtensions::GrantItem(season->Inventory, pack);
                                            });
  return isInSeason;
}

template <class Change>
void Player::UpdateTimers(Change change) {
  auto timers = store.Read(Own(TimerPath)).value_or(shared::DocumentMap{});
  change(timers);
  store.Write(Own(TimerPath), timers);
}

bool Player::IsTimerRunning(const std::string& timerId) const {
  return now < EndOfTimer(store.Read(Own(TimerPath)).value_or(shared::DocumentMap{}), timerId, now);
}

base::TimePoint Player::EndAfter(const Item& length) const {
  if (length.Id == shared::TimerType::TimerDay)
    return std::chrono::floor<std::chrono::days>(now) + std::chrono::days{length.Amount};
  return now + std::chrono::seconds{length.Amount};
}

void Player::StartTimer(const std::string& timerId, const Item& length) {
  UpdateTimers([&](shared::DocumentMap& timers) { timers[timerId] = TimerEntry(now, EndAfter(length) - now); });
}

void Player::FinishTimer(const std::string& timerId) {
  UpdateTimers([&](shared::DocumentMap& timers) {
    const auto end = EndOfTimer(timers, timerId, now);
    timers.erase(timerId);
    // Restarted with the time left: only a changed document reaches the app, which has already dropped the timer.
    if (now < end) timers[timerId] = TimerEntry(now, end - now);
  });
}

void Player::ShortenTimers() {
  auto timers = store.Read(Own(TimerPath)).value_or(shared::DocumentMap{});
  const auto before = timers;
  for (const shared::PackDefinition& pack : design.Packs) {
    const auto* timer = FindTimer(timers, pack.Id);
    if (!timer || !pack.DebitTimer) continue;
    const base::TimePoint latest = EndAfter(*pack.DebitTimer);
    // Timers last whole seconds.
    if (EndOfTimer(timers, pack.Id, now) < latest + std::chrono::seconds{1}) continue;
    auto shorter = TimerEntry(now, latest - now);
    shorter[OriginalTimer] = FindTimer(*timer, OriginalTimer) ? *FindTimer(*timer, OriginalTimer) : *timer;
    timers[pack.Id] = std::move(shorter);
  }
  if (timers != before) store.Write(Own(TimerPath), timers);
}

void Player::ForgetTimers(const std::vector<std::string>& timerIds) {
  UpdateTimers([&](shared::DocumentMap& timers) {
    for (const std::string& timerId : timerIds) timers.erase(timerId);
  });
}

}  // namespace service
