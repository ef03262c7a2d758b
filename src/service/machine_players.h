#pragma once

#include <string>
#include <vector>

#include "service/document_store.h"
#include "service/game_design.h"
#include "shared/design/profile.h"

namespace service {

// Made-up players, against whom people compete on the boards of leagues and tournaments. They never sit at a table, but
// each has a profile like everybody else.
struct MachinePlayers {
  static constexpr int Count = 210;

  static bool IsOne(const std::string& userId);
  // The same on every board and in his profile.
  static std::string NameOf(const GameDesign& design, std::string_view userId);
  // Keeps existing players, and brings them up to date with the design.
  static void Create(DocumentStore& store, const GameDesign& design, base::TimePoint now);
  // The ids of `count` of them, always the same for a place.
  static std::vector<std::string> Pick(const std::string& place, int count);

  // How much of the time is over, from 0 to 1. Changes only every ten minutes, so that boards aren't written and sent
  // to everybody more often.
  static double ShareOf(base::TimePoint start, base::TimePoint end, base::TimePoint now);
  // A made-up player's points when `share` of the time is over. They grow match by match, and end between a tenth and
  // three times `usualPoints`, always the same for a `seed`.
  static int PointsAt(const std::string& seed, int usualPoints, double share);

  struct TournamentRun {
    int score = 0;
    int games = 0;
    // When the last one ended, as a share of the tournament's time.
    double lastGame = 0;
  };
  static TournamentRun PlayTournament(const std::string& seed, const TournamentScores& scores, int games, double share);
};

}  // namespace service
