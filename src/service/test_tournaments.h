#pragma once

#include "service/hub/test_matchmaking.h"
#include "service/machine_players.h"
#include "shared/domains/trophies.h"

namespace service {

// Tournaments with all their made-up players, and Anna, who plays in them.
class TournamentsTest : public MatchmakingTest {
 protected:
  TournamentsTest() {
    Attempt(store, "Test", [this] { MachinePlayers::Create(store, design, clock.UtcNow()); });
    GoOn();
    AddPlayer("anna");
  }

  void GoOn() {
    Attempt(store, "Test", [this] { tournamentSchedule.GoOn(); });
  }
  // In order of their start.
  std::vector<std::pair<std::string, shared::Tournament>> All() {
    auto all = LoadAll<shared::Tournament>(
        store, shared::TournamentsConstants::GetScheduledTournamentsCollectionPath("Default/v1"));
    for (auto& [path, tournament] : all) path = std::string(NameOf(path));
    return all;
  }
  shared::TopLeaderboard Board(const std::string& id) {
    return Load<shared::TopLeaderboard>(store, shared::TournamentsConstants::GetLeaderboardPath("Default/v1", id));
  }
  std::string ProgressPath(const std::string& id) {
    return shared::TournamentsConstants::GetParticipantProgressPath("Default/v1", "anna", id);
  }
  shared::TrophyProgress Trophy(const std::string& id) {
    const auto collection = ledger.Open("anna").Load<shared::TrophyCollectionProgress>(TrophyPath);
    const auto* trophy = shared::TrophyCollectionExtensions::GetTrophyProgress(&collection, id);
    return trophy ? *trophy : shared::TrophyProgress{};
  }
  std::string Sit(const std::string& id) { return Play("anna", {"ListTournament", "table_1", {{"TournamentId", id}}}); }
  shared::MatchMakingRequests::ResolveTicket::ResponsePayload PlayGame(const std::string& id, int score, int place) {
    const std::string ticket = Sit(id);
    Wait(std::chrono::seconds{3});
    tables.back()->Finish({{score, 0, 0}, {place, 1, 2}});
    return Call<shared::MatchMakingRequests::ResolveTicket>("anna", {.TicketId = ticket});
  }

  static constexpr auto TrophyPath = shared::TrophyCollectionConstants::GetTrophyCollectionPath;
  const shared::TournamentDefinition& definition = design.Tournaments.at(0);
};

}  // namespace service
