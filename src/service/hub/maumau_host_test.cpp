#include "service/hub/maumau_host.h"

#include <gtest/gtest.h>

#include "rules/maumau/rule_set.h"
#include "rules/messages.h"
#include "rules/step_changes.h"
#include "service/hub/stepped_table.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using maumau::SimMauMauPhase;

// Follows the match as an app does, by its steps alone.
class Follower {
 public:
  const maumau::MauMauClientDataModel& Follow(const std::vector<rules::CoreGameStep>& steps) {
    for (; taken < steps.size(); ++taken)
      for (const auto& change : rules::ReadChanges(steps[taken])) model = text.Read({change.Patch, change.Hash});
    return model;
  }

 private:
  std::size_t taken = 0;
  maumau::ModelText text;
  maumau::MauMauClientDataModel model;
};

TEST(MauMauHostTest, EverySeatFollowsAWholeMatch) {
  using Rules = maumau::MauMauRuleSet;
  int seats = 2;
  for (const char* ruleset : {Rules::German32, Rules::German52, Rules::CrazyEights}) {
    SteppedTable table(ruleset, 1, seats);
    MauMauHost host(table);
    host.Start();
    for (int second = 0; second < 20000 && table.places.empty(); ++second) table.Pass(1s);
    ASSERT_EQ(table.places.size(), static_cast<std::size_t>(seats)) << ruleset;
    for (const auto& steps : table.steps) {
      const auto model = Follower{}.Follow(steps);
      EXPECT_EQ(model.Phase, SimMauMauPhase::GameOver);
      EXPECT_EQ(model.CurrentRound().ScoreInfo.GamePlaces, table.places);
    }
    ++seats;
  }
}

TEST(MauMauHostTest, AnnouncingAgainAndAgainStopsNobody) {
  SteppedTable table(maumau::MauMauRuleSet::German32, 3, 2);
  table.humans = {0};
  MauMauHost host(table);
  host.Start();
  Follower player;
  const auto send = [&](int action) { host.OnMove(0, table.LastStep(0), {rules::EncodeAction({action})}); };
  int announcements = 0;
  for (int turn = 0; turn < 20000 && table.places.empty(); ++turn) {
    table.Pass(500ms);
    const auto legal = player.Follow(table.steps[0]).LegalActionsClientPrediction;
    if (legal.empty()) continue;
    if (legal.contains("52")) {
      send(52);
      const int after = table.LastStep(0);
      send(52);
      ++announcements;
      // There may be no answer: the service gives none after many refused moves in a row.
      if (table.LastStep(0) > after) EXPECT_EQ(table.steps[0].back().Messages.size(), 0u) << "refused";
    }
    // The keys are sorted as text, so nearly all cards come before the draw.
    send(std::stoi(legal.begin()->first));
  }
  EXPECT_EQ(table.places.size(), 2u);
  EXPECT_GT(announcements, 0);
}

}  // namespace
}  // namespace service
