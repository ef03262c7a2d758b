#include "service/document_access.h"

#include <algorithm>
#include <string>
#include <vector>

#include "service/document_store.h"

namespace service {
namespace {

// Paths below the root. "{user}" is the reader's own id, "*" any rest of a name. What is not listed is for the service
// alone.
constexpr std::string_view Readable[] = {
    "PublicProfile/*",
    "PrivateProfile/{user}",
    "Inventory/{user}",
    "UserPrefs/{user}",
    "Timer/{user}",
    "Matchmaking/{user}-*",
    "Missions/{user}",
    "StickerCollection/{user}",
    "TrophyCollection/*",
    "FrontendConfig/*/Variant/*",
    "Inbox/{user}/SystemMessages",
    "Inbox/{user}/SystemMessages/*",
    "Tournaments/ListTournaments/Scheduled",
    "Tournaments/ListTournaments/Scheduled/*",
    "Tournaments/ListTournaments/Leaderboards/*",
    "Tournaments/ListTournaments/Participants/{user}/Progress",
    "Tournaments/ListTournaments/Participants/{user}/Progress/*",
    "Leagues/*/Meta/LeagueInfo",
    "Leagues/*/Participants/{user}",
    "Leagues/*/Seasons/*/Divisions/*/Leaderboards/*",
};

std::vector<std::string_view> Split(std::string_view path) {
  std::vector<std::string_view> names;
  for (std::size_t start = 0; start <= path.size();) {
    const auto end = std::min(path.find('/', start), path.size());
    names.push_back(path.substr(start, end - start));
    start = end + 1;
  }
  return names;
}

bool Fits(std::string_view wanted, std::string_view name, std::string_view userId) {
  constexpr std::string_view own = "{user}";
  if (wanted.starts_with(own)) {
    if (!name.starts_with(userId)) return false;
    wanted.remove_prefix(own.size());
    name.remove_prefix(userId.size());
  }
  return wanted.ends_with('*') ? name.starts_with(wanted.substr(0, wanted.size() - 1)) : name == wanted;
}

bool Matches(std::string_view pattern, std::string_view path, std::string_view userId) {
  const auto wanted = Split(pattern);
  const auto names = Split(path);
  return std::equal(wanted.begin(), wanted.end(), names.begin(), names.end(),
                    [&](std::string_view want, std::string_view name) { return Fits(want, name, userId); });
}

std::string_view BelowRoot(std::string_view path) {
  return path.starts_with(Root) && path.substr(Root.size()).starts_with('/') ? path.substr(Root.size() + 1) : "";
}

bool AsksForOwnTickets(std::string_view userId, const shared::DocumentRequest& request) {
  return std::any_of(request.Conditions.begin(), request.Conditions.end(), [&](const auto& condition) {
    const auto* value = condition.Value.if_string();
    return condition.Field == "Author" && condition.Comparison == shared::FieldComparison::Equal && value &&
           std::string_view(*value) == userId;
  });
}

}  // namespace

bool MayRead(std::string_view userId, const shared::DocumentRequest& request) {
  const std::string_view path = BelowRoot(request.Path);
  if (path == "Matchmaking") return AsksForOwnTickets(userId, request);
  return std::any_of(std::begin(Readable), std::end(Readable),
                     [&](std::string_view pattern) { return Matches(pattern, path, userId); });
}

bool MayWrite(std::string_view userId, std::string_view path) {
  return Matches("UserPrefs/{user}", BelowRoot(path), userId);
}

}  // namespace service
