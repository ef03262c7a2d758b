#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "service/hub/match_host.h"

namespace service {

// A table whose time passes as fast as the match can be played.
class SteppedTable final : public MatchTable {
 public:
  explicit SteppedTable(shared::CoreGameDefinition matchDefinition)
      : steps(static_cast<std::size_t>(matchDefinition.NumberOfPlayers)), definition(std::move(matchDefinition)) {
    players.resize(steps.size());
  }
  SteppedTable(std::string ruleset, int seed, int seats = 3)
      : SteppedTable(
            {.Ruleset = std::move(ruleset), .NumberOfRounds = 3, .NumberOfPlayers = seats, .RandomSeed = seed}) {}

  int SeatCount() const override { return definition.NumberOfPlayers; }
  const shared::CoreGameDefinition& Definition() const override { return definition; }
  const std::vector<std::string>& PlayerOrder() const override { return players; }
  bool IsPlayedByHuman(int seat) const override { return humans.contains(seat); }
  bool HasCome(int) const override { return true; }
  base::TimePoint Now() const override { return clock.UtcNow(); }
  Alarm After(base::Duration delay, std::function<void()> work) override {
    return alarms.After(delay, std::move(work));
  }
  void Publish(std::vector<rules::CoreGameStep> copies) override {
    for (int seat = 0; seat < SeatCount(); ++seat) PublishTo(seat, std::move(copies[static_cast<std::size_t>(seat)]));
    if (onPublished) onPublished();
  }
  void PublishTo(int seat, rules::CoreGameStep step) override {
    steps[static_cast<std::size_t>(seat)].push_back(std::move(step));
  }
  void CountMove(int seat, bool) override { ++moves[seat]; }
  void MissMove(int) override { ++missedMoves; }
  void Finish(MatchResult result) override { places = std::move(result.Places); }

  void Pass(base::Duration time) {
    clock.Step(time);
    alarms.Ring();
  }
  int LastStep(int seat) const { return static_cast<int>(steps[static_cast<std::size_t>(seat)].size()) - 1; }

  // Called while the host is in the state that the step describes.
  std::function<void()> onPublished;
  std::set<int> humans;
  std::vector<std::vector<rules::CoreGameStep>> steps;
  std::vector<int> places;
  // By seat.
  std::map<int, int> moves;
  int missedMoves = 0;

 private:
  const shared::CoreGameDefinition definition;
  std::vector<std::string> players{"anna", "agent-1", "agent-2", "agent-3"};
  base::SteppedClock clock;
  Alarms alarms{clock};
};

}  // namespace service
