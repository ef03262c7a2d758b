#include "service/machine_players.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "base/identity.h"
#include "rules/skat/player_statistics.h"
#include "service/player.h"
#include "shared/design/player_avatars.h"
#include "shared/design/player_regions.h"
#include "shared/design/player_statistics.h"

namespace service {
namespace {

using Profiles = shared::PlayerProfileConstants;
using Statistics = shared::BasePlayerStatistics;

constexpr std::string_view IdStart = "machine-";

// From 0 to below 1, always the same for a text.
double ChanceOf(const std::string& text) {
  constexpr int Steps = 1 << 20;
  return static_cast<double>(base::UniformHashingAlgorithm::GetSha256(text, Steps)) / Steps;
}

int NumberFor(const std::string& text, int upperBound) {
  return static_cast<int>(ChanceOf(text) * upperBound);
}

// Every second one is a woman, with a woman's name and face.
bool IsWoman(int number) {
  return number % 2 == 0;
}

std::string FaceOf(shared::GameId game, int number) {
  const auto faces = shared::PlayerAvatars(game).GetAvatarIds(IsWoman(number) ? shared::AvatarGenderEnum::Female
                                                                              : shared::AvatarGenderEnum::Male);
  return faces[static_cast<std::size_t>(number / 2) % faces.size()];
}

// Between `least` and `most` per cent of `whole`.
int PartOf(int whole, const std::string& seed, int least, int most) {
  return whole * (least + NumberFor(seed, most - least + 1)) / 100;
}

void CountSkatRounds(std::map<std::string, int>& counters, const std::string& id) {
  using Skat = skat::SkatPlayerStatistics;
  const int rounds = counters[Statistics::RoundsPlayed];
  const int solos = PartOf(rounds, id + " solos", 24, 38);
  const int won = PartOf(solos, id + " won solos", 70, 87);
  const int grands = PartOf(solos, id + " grands", 20, 35);
  const int nulls = PartOf(solos, id + " nulls", 4, 11);
  counters[Skat::SoloPlayerGamesPlayed] = solos;
  counters[Skat::SoloPlayerGamesWon] = won;
  counters[Skat::GrandAnnounced] = grands;
  counters[Skat::NullAnnounced] = nulls;
  counters[Skat::ColorAnnounced] = solos - grands - nulls;
  counters[Statistics::RoundsWon] = won + PartOf(rounds - solos, id + " defended", 15, 30);
}

// Players of higher divisions have played more. People compare all figures with their own.
void SetExperience(shared::PublicProfile& profile, const GameDesign& design, const std::string& id, int division) {
  const int levels = std::max(static_cast<int>(design.Levels.size()), 1);
  profile.Level = std::min(5 + division * 5 + NumberFor(id + " level", 8), levels);
  const int games = profile.Level * (12 + NumberFor(id + " games", 12));
  const int won = PartOf(games, id + " won", 28, 43);
  const int streak = std::min(3 + NumberFor(id + " streak", 5), won);
  const int tournaments = PartOf(games, id + " tournaments", 2, 6);
  // Higher tables pay more. In Tarot, nothing is at stake.
  const int chipsOfAWin = design.Game == shared::GameId::Tarot ? 0 : 10 * profile.Level * profile.Level;
  profile.Statistics = {{Statistics::GamesStarted, games + games / 50},
                        {Statistics::GamesAbandoned, games / 50},
                        {Statistics::GamesFinished, games},
                        {Statistics::GamesWon, won},
                        {Statistics::RoundsPlayed, games * 3},
                        {Statistics::RoundsWon, won * 3},
                        {Statistics::CurrentWinStreak, NumberFor(id + " present streak", streak)},
                        {Statistics::HighestWinStreak, streak},
                        {Statistics::ChipsWon, won * chipsOfAWin},
                        {Statistics::ListTournamentsStartedUnique, tournaments},
                        {Statistics::ListTournamentsWon, PartOf(tournaments, id + " won tournaments", 0, 12)}};
  if (design.Game == shared::GameId::Skat) CountSkatRounds(profile.Statistics, id);
}

shared::PublicProfile NewProfile(const GameDesign& design, const std::string& id, int number, base::TimePoint now) {
  const int divisions = std::max(static_cast<int>(design.MachinePlayers.LeaguePoints.size()), 1);
  const int division = (number - 1) * divisions / MachinePlayers::Count;
  const auto regions = shared::PlayerRegions::Common();
  shared::PublicProfile profile;
  profile.Avatar = FaceOf(design.Game, number);
  SetExperience(profile, design, id, division);
  profile.Region = regions[static_cast<std::size_t>(NumberFor(id + " region", static_cast<int>(regions.size())))];
  profile.JoinDate = now - std::chrono::days{30 + NumberFor(id + " joined", 700)};
  for (const auto& league : design.Leagues) profile.LeagueDivision[league.LeagueId] = division;
  return profile;
}

}  // namespace

std::string MachinePlayers::NameOf(const GameDesign& design, std::string_view userId) {
  int number = 0;
  std::from_chars(userId.data() + IdStart.size(), userId.data() + userId.size(), number);
  const auto& names = IsWoman(number) ? design.PlayerNames.FemaleNames : design.PlayerNames.MaleNames;
  if (names.empty()) return "";
  const auto place = static_cast<std::size_t>(number / 2);
  const std::string& name = names[place % names.size()];
  // There are more players than names.
  return place < names.size() ? name : name + std::to_string(60 + place / names.size() * 7 + place % 7);
}

void MachinePlayers::Create(DocumentStore& store, const GameDesign& design, base::TimePoint now) {
  for (int number = 1; number <= Count; ++number) {
    const std::string id = std::string(IdStart) + std::to_string(number);
    const std::string path = Profiles::GetPublicProfileDocumentPath(std::string(Root), id);
    const std::string name = NameOf(design, id);
    // A game without names has no such players.
    if (name.empty()) return;
    const auto known = LoadIfWhole<shared::PublicProfile>(store, path);
    auto profile = NewProfile(design, id, number, now);
    profile.PlayerName = name;
    if (known) {
      profile.JoinDate = known->JoinDate;
      profile.LeagueDivision = known->LeagueDivision;
    }
    if (known != profile) Save(store, path, profile);
  }
}

bool MachinePlayers::IsOne(const std::string& userId) {
  return userId.starts_with(IdStart);
}

std::vector<std::string> MachinePlayers::Pick(const std::string& place, int count) {
  std::vector<std::pair<double, std::string>> all;
  for (int number = 1; number <= Count; ++number) {
    std::string id = std::string(IdStart) + std::to_string(number);
    all.emplace_back(ChanceOf(place + id), std::move(id));
  }
  std::sort(all.begin(), all.end());
  std::vector<std::string> picked;
  for (auto& [chance, id] : all)
    if (static_cast<int>(picked.size()) < count) picked.push_back(std::move(id));
  return picked;
}

double MachinePlayers::ShareOf(base::TimePoint start, base::TimePoint end, base::TimePoint now) {
  if (end <= now) return 1;
  const base::TimePoint step = std::chrono::floor<std::chrono::duration<int, std::ratio<600>>>(now);
  return std::max(base::ToSeconds(step - start) / base::ToSeconds(end - start), 0.0);
}

int MachinePlayers::PointsAt(const std::string& seed, int usualPoints, double share) {
  constexpr double Least = 0.1;
  constexpr double Most = 3;
  constexpr int MatchesInAWeek = 28;
  const double whole = usualPoints * Least * std::pow(Most / Least, ChanceOf(seed));
  // Some begin early, others play at the end.
  const double done = std::pow(std::clamp(share, 0.0, 1.0), 0.6 + ChanceOf(seed + " pace"));
  const int pointsOfAMatch = std::max(usualPoints / MatchesInAWeek, 1);
  return static_cast<int>(whole * done) / pointsOfAMatch * pointsOfAMatch;
}

MachinePlayers::TournamentRun MachinePlayers::PlayTournament(const std::string& seed, const TournamentScores& scores,
                                                             int games, double share) {
  const double begin = ChanceOf(seed + " begins") * 0.85;
  const double length = 0.02 + ChanceOf(seed + " pace") * 0.1;
  TournamentRun run;
  while (run.games < games && begin + length * (run.games + 1) / games <= share) {
    ++run.games;
    run.lastGame = begin + length * run.games / games;
    const std::string game = seed + std::to_string(run.games);
    // Normally distributed.
    constexpr double Turn = 6.283185307;
    const double deviation = std::sqrt(-2 * std::log(1 - ChanceOf(game))) * std::cos(Turn * ChanceOf(game + " luck"));
    run.score += static_cast<int>(std::lround(std::min(scores.Usual + deviation * scores.Spread, scores.Most)));
  }
  return run;
}

}  // namespace service
