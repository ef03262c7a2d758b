#include "service/tournament_schedule.h"

#include <algorithm>
#include <array>

namespace service {
namespace {

using namespace std::chrono_literals;
using shared::Tournament;
using shared::TournamentDefinition;
using shared::TournamentsConstants;

const std::string RootPath(Root);
constexpr base::Duration Runtime = 48h;
// Apps list a tournament for a day after its end, and some stay open for days.
constexpr base::Duration ListedAfterEnd = 7 * 24h;

auto AllScheduled(const DocumentStore& store) {
  return LoadAll<Tournament>(store, TournamentsConstants::GetScheduledTournamentsCollectionPath(RootPath));
}

// Trophies named after a season come only in that season.
bool IsInSeason(std::string_view trophyId, base::TimePoint time) {
  constexpr std::array<std::string_view, 4> Seasons{"Winter", "Spring", "Summer", "Autumn"};
  const auto season = std::find(Seasons.begin(), Seasons.end(), trophyId);
  const std::chrono::year_month_day day{std::chrono::floor<std::chrono::days>(time)};
  // Winter begins with December.
  return season == Seasons.end() || season - Seasons.begin() == static_cast<unsigned>(day.month()) % 12 / 3;
}

}  // namespace

void TournamentSchedule::GoOn() {
  const auto all = AllScheduled(ledger.store);
  for (const auto& [path, tournament] : all) {
    Attempt(ledger.store, path, [&] {
      const base::TimePoint now = ledger.Now();
      const std::string id(NameOf(path));
      if (now + Runtime < tournament.StartTime) return EndIfJoined(id, tournament);
      if (tournament.StartTime <= now) boards.BringUpToDate(id);
      if (IsOld(id, tournament, all)) Forget(id);
    });
  }
  for (const TournamentDefinition& definition : ledger.design.Tournaments)
    if (IsHosted(definition)) ScheduleNext(definition);
}

bool TournamentSchedule::IsHosted(const TournamentDefinition& definition) const {
  return std::all_of(definition.Games.begin(), definition.Games.end(), [&](const shared::TournamentGame& game) {
    const auto host = hosts.find(game.RuleSet);
    return host != hosts.end() && host->second.Game == ledger.design.Game;
  });
}

bool TournamentSchedule::IsOld(const std::string& tournamentId, const Tournament& tournament,
                               const ScheduledTournaments& all) const {
  const base::TimePoint now = ledger.Now();
  const base::TimePoint lastListed = tournament.EndTime + ListedAfterEnd;
  if (now <= lastListed) return false;
  return !boards.IsJoined(tournamentId) || std::any_of(all.begin(), all.end(), [&](const auto& entry) {
    return lastListed < entry.second.EndTime && entry.second.EndTime < now;
  });
}

void TournamentSchedule::Forget(const std::string& tournamentId) {
  boards.Forget(tournamentId);
  ledger.store.Remove(TournamentsConstants::GetScheduledTournamentsPath(RootPath, tournamentId));
}

void TournamentSchedule::ScheduleNext(const TournamentDefinition& definition) {
  const base::TimePoint now = ledger.Now();
  Tournament running, next;
  for (const auto& [path, one] : AllScheduled(ledger.store)) {
    // The next one starts within `Runtime`. Later ones were scheduled while the clock was ahead: nobody waits for them.
    if (one.DefinitionId != definition.Id || now + Runtime < one.StartTime) continue;
    Tournament& known = one.StartTime <= now ? running : next;
    if (known.EndTime < one.EndTime) known = one;
  }
  if (running.EndTime <= now) running = ScheduleAfter(running, definition.Id, now);
  if (next.DefinitionId.empty()) ScheduleAfter(running, definition.Id, running.EndTime);
}

Tournament TournamentSchedule::ScheduleAfter(const Tournament& last, const std::string& definitionId,
                                             base::TimePoint start) {
  Tournament next{.DefinitionId = definitionId, .TrophyId = TrophyAfter(last.TrophyId, start)};
  next.StartTime = start;
  next.EndTime = start + Runtime;
  // Players who come too late to join the last one see the next.
  next.TeaseTime = start - 2h;
  LeaveTimeToPlay(next);
  Add(next);
  return next;
}

void TournamentSchedule::LeaveTimeToPlay(Tournament& tournament) {
  tournament.LastJoinTime = tournament.EndTime - 2h;
  tournament.LastGameStartTime = tournament.EndTime - 1h;
}

std::string TournamentSchedule::TrophyAfter(const std::string& trophyId, base::TimePoint start) const {
  const auto& trophies = ledger.design.TrophyCollection;
  const auto last =
      std::find_if(trophies.begin(), trophies.end(), [&](const auto& one) { return one.TrophyId == trophyId; });
  const std::size_t next = last == trophies.end() ? 0 : static_cast<std::size_t>(last - trophies.begin()) + 1;
  for (std::size_t step = 0; step < trophies.size(); ++step) {
    const std::string& candidate = trophies[(next + step) % trophies.size()].TrophyId;
    if (IsInSeason(candidate, start)) return candidate;
  }
  return "";
}

void TournamentSchedule::Add(const Tournament& tournament) {
  tournaments.DefinitionOf(tournament.DefinitionId);
  if (tournament.EndTime <= tournament.StartTime) RefuseData("The tournament ends before it starts");
  const std::string id =
      tournament.DefinitionId + '-' + std::to_string(base::ToUnixMilliseconds(tournament.StartTime) / 1000);
  const std::string path = TournamentsConstants::GetScheduledTournamentsPath(RootPath, id);
  if (ledger.store.Contains(path)) RefuseData("There is a tournament at this time");
  Save(ledger.store, path, tournament);
  boards.Add(id);
}

void TournamentSchedule::EndEarly(const std::string& tournamentId) {
  const Tournament tournament = tournaments.Find(tournamentId);
  const base::TimePoint now = ledger.Now();
  if (now <= tournament.StartTime || tournament.EndTime < now) RefuseData("The tournament does not run");
  EndNow(tournamentId, tournament);
}

void TournamentSchedule::EndIfJoined(const std::string& tournamentId, Tournament tournament) {
  if (!boards.IsJoined(tournamentId)) return;
  tournament.TeaseTime = tournament.StartTime = ledger.Now() - Runtime;
  EndNow(tournamentId, tournament);
}

void TournamentSchedule::EndNow(const std::string& tournamentId, Tournament tournament) {
  // A tournament still runs at its `EndTime`.
  tournament.EndTime = ledger.Now() - 1ms;
  Save(ledger.store, TournamentsConstants::GetScheduledTournamentsPath(RootPath, tournamentId), tournament);
  boards.SetEnd(tournamentId, tournament.EndTime);
  boards.BringUpToDate(tournamentId);
}

}  // namespace service
