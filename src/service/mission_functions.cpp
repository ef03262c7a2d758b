#include "service/mission_functions.h"

namespace service {
namespace {

constexpr base::Duration SeasonWithoutDesign = std::chrono::days{30};

base::TimePoint EndOfSeason(const Ledger& ledger) {
  const auto& seasons = ledger.design.MissionsSeasons;
  return ledger.Now() +
         (seasons.empty() ? SeasonWithoutDesign : std::chrono::seconds{seasons.front().RuntimeInSeconds});
}

base::TimePoint EndOfDay(const Ledger& ledger) {
  return std::chrono::floor<std::chrono::days>(ledger.Now()) + std::chrono::days{1};
}

}  // namespace

MissionFunctions::MissionFunctions(Functions& functions, const Ledger& gameLedger) : ledger(gameLedger) {
  functions.Add<shared::MissionsRequests::RefreshMissions>(*this, &MissionFunctions::Refresh);
}

shared::EmptyPayload MissionFunctions::Refresh(UserId userId, const shared::EmptyPayload&) {
  Player player = ledger.Open(userId);
  player.Update<shared::MissionsProgress>(
      shared::MissionsConstants::GetMissionsProgressPath,
      [&](shared::MissionsProgress& missions) { GoOn(missions, player.Public().Level); });
  return Done;
}

void MissionFunctions::GoOn(shared::MissionsProgress& missions, int level) const {
  const base::TimePoint now = ledger.Now();
  auto& season = missions.CurrentSeasonProgress;
  if (!season || season->EndDate <= now) {
    season.emplace();
    season->StartDate = now;
    season->EndDate = EndOfSeason(ledger);
    missions.CurrentSeasonId = 0;
    missions.CurrentSeasonBarIndex = 0;
    if (!ledger.design.MissionsSeasons.empty()) {
      const auto& definition = ledger.design.MissionsSeasons.front();
      missions.CurrentSeasonId = definition.Id;
      if (!definition.BarIds.empty()) season->BarId = definition.BarIds.front().Id;
    }
  }
  if (season->DailyTasksReset <= now) {
    season->DailyTasksReset = EndOfDay(ledger);
    season->DailyTasks = TasksFor(level, missions.DailyMissionsCounter++);
  }
}

std::vector<shared::MissionsTaskProgress> MissionFunctions::TasksFor(int level, int day) const {
  std::vector<shared::MissionsTaskProgress> tasks;
  for (const shared::MissionsTaskDefinition& definition : ledger.design.MissionsTasks) {
    if (!shared::MissionsExtensions::HasPlayerLevelForThis(definition, level) || definition.Days.empty()) continue;
    for (const shared::MissionsTask& task :
         definition.Days[static_cast<std::size_t>(day) % definition.Days.size()].Tasks)
      tasks.push_back({task.MissionType, task.MissionParameters, task.Objective, 0, task.Reward});
    break;
  }
  return tasks;
}

void ShortenMissions(const Ledger& ledger, const std::string& userId) {
  const std::string path = shared::MissionsConstants::GetMissionsProgressPath(std::string(Root), userId);
  auto missions = Load<shared::MissionsProgress>(ledger.store, path);
  const auto before = missions;
  auto& season = missions.CurrentSeasonProgress;
  if (!season) return;
  season->EndDate = std::min(season->EndDate, EndOfSeason(ledger));
  season->DailyTasksReset = std::min(season->DailyTasksReset, EndOfDay(ledger));
  if (missions != before) Save(ledger.store, path, missions);
}

}  // namespace service
