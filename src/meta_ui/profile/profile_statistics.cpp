#include "meta_ui/profile/profile_statistics.h"

#include <algorithm>
#include <map>
#include <sstream>

#include "engine/views/attributes.h"
#include "rules/skat/player_statistics.h"
#include "shell/texts/loca_keys.h"
#include "shell/texts/text_format.h"

namespace meta_ui {
namespace {

using shared::BasePlayerStatistics;
using skat::SkatPlayerStatistics;

// The percentage of the counter `Whole` that the counter `Part` makes up.
struct Share {
  const char* Part;
  const char* Whole;
  // "386 (16,7%)" instead of the share alone.
  bool ShowsCount = false;
};

const Share* FindShare(const std::string& name) {
  static const std::map<std::string, Share> shares{
      {"WinRatio", {BasePlayerStatistics::GamesWon, BasePlayerStatistics::GamesFinished}},
      {"SoloPlayerGamesPlayedRatio", {SkatPlayerStatistics::SoloPlayerGamesPlayed, BasePlayerStatistics::RoundsPlayed}},
      {"SoloGamesWinRatio", {SkatPlayerStatistics::SoloPlayerGamesWon, SkatPlayerStatistics::SoloPlayerGamesPlayed}},
      {"GrandGames", {SkatPlayerStatistics::GrandAnnounced, SkatPlayerStatistics::SoloPlayerGamesPlayed, true}},
      {"NullGames", {SkatPlayerStatistics::NullAnnounced, SkatPlayerStatistics::SoloPlayerGamesPlayed, true}},
      {"ColorGames", {SkatPlayerStatistics::ColorAnnounced, SkatPlayerStatistics::SoloPlayerGamesPlayed, true}}};
  const auto found = shares.find(name);
  return found == shares.end() ? nullptr : &found->second;
}

std::vector<std::string> SplitNames(const std::string& text) {
  std::istringstream stream{text};
  return {std::istream_iterator<std::string>{stream}, {}};
}

}  // namespace

void ProfileStatistics::Configure(engine::Attributes& attributes) {
  highlights = SplitNames(attributes.Text("highlights"));
  rows = SplitNames(attributes.Text("rows"));
  ruleSets = SplitNames(attributes.Text("rule-sets"));
}

void ProfileStatistics::FillStats(bool isOwnProfile, const shared::PublicProfile& publicProfile,
                                  const shared::PublicProfile& myPublicProfile) {
  const auto nameOf = [this](const std::string& row) {
    return l10n->GetText(shell::LocaKeyHelper::GetPlayerStatisticNameKey(row));
  };
  ClearStats(isOwnProfile, publicProfile.PlayerName);
  for (const std::string& row : highlights) {
    AddHighlightStat(isOwnProfile, nameOf(row), GetText(row, publicProfile), GetText(row, myPublicProfile));
  }
  for (const std::string& row : rows) {
    AddFullStatStat(isOwnProfile, nameOf(row), GetText(row, publicProfile), GetText(row, myPublicProfile));
  }
}

std::string ProfileStatistics::GetText(const std::string& name, const shared::PublicProfile& profile) const {
  const auto count = [&](const char* counter) { return static_cast<float>(profile.GetStatistic(counter)); };
  if (name == "FavoriteRuleSet") return GetFavoriteRuleSet(profile);
  if (name == "GameFinisedRatio") {
    const float started = count(BasePlayerStatistics::GamesStarted);
    const float finished = started - count(BasePlayerStatistics::GamesAbandoned);
    // Older profiles have not counted every start.
    return shell::GetFormattedPercent(std::clamp(GetPercentageValue(finished, started), 0.0f, 100.0f));
  }
  const Share* const share = FindShare(name);
  if (!share) return shell::GetFormattedNumber(profile.GetStatistic(name));
  const std::string percent = shell::GetFormattedPercent(GetPercentageValue(count(share->Part), count(share->Whole)));
  if (!share->ShowsCount) return percent;
  return shell::GetFormattedNumber(profile.GetStatistic(share->Part)) + " (" + percent + ")";
}

std::string ProfileStatistics::GetFavoriteRuleSet(const shared::PublicProfile& profile) const {
  if (ruleSets.empty() || profile.GetStatistic(BasePlayerStatistics::GamesFinished) < 1) return "-";
  return l10n->GetText(shell::LocaKeyHelper::GetRuleSetNameKey(
      BasePlayerStatistics::GetFavoriteRuleSet(profile.Statistics, ruleSets, ruleSets.front())));
}

}  // namespace meta_ui
