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
  // Those that are there stay, as the design wants them now.
  static void Create(DocumentStore& store, const GameDesign& design, base::TimePoint now);
  // The ids of `count` of them, always the same for a place.
  static std::vector<std::string> Pick(const std::string& place, int count);

  // What they reach follows from the clock alone, in steps: boards are written, and read by all who watch, no more
  // often. This is how far a time is over, from 0 to 1.
  static double ShareOf(base::TimePoint start, base::TimePoint end, base::TimePoint now);
  // What somebody has gathered when a share of the time is over, match by match. In the end that is between a tenth and
  // three times what is usual; the same seed always ends with the same.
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
