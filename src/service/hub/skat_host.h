#pragma once

#include <array>
#include <map>

#include "rules/random.h"
#include "rules/skat/seat_view.h"
#include "service/hub/match_host.h"

namespace service {

// A table of Skat: deals, waits for the humans, decides for the others, and tells each seat what it may know.
class SkatHost final : public MatchHost {
 public:
  explicit SkatHost(MatchTable& matchTable);

  void Start() override { GoOn(); }
  void OnMove(int seat, int previousStepIndex, const rules::ByteLists& actions) override;
  void OnPlayerChanged(int seat) override;

 private:
  struct Decision {
    rules::SimAction action;
    bool isByHuman = false;
  };

  // The seats that have to decide and have not yet.
  std::vector<int> Undecided() const;
  bool MayDo(int seat, rules::SimAction action) const;

  // Where nobody has to decide anything.
  void GoOn();
  // For what comes after the latest step.
  void Wait();
  void CallAgents();
  void DecideFor(const std::vector<int>& seats);
  void EndTurn();
  void ApplyDecisions();
  void Play(rules::SimAction action);
  void Finish();

  void StartTurn();
  // Adds the latest move to what the next step tells.
  void Note();
  void Publish(rules::SimPlayer mover, bool isByHuman);
  // Shows a player whose move was refused that it is still his turn, or whose it is.
  void Remind(int seat);
  rules::CoreGameStep NewStep() const;

  MatchTable& table;
  skat::SimSkatGame game;
  skat::SimSkatState state;
  rules::CoreGameRandom random;

  std::map<int, Decision> decisions;
  skat::TurnTimes times;
  std::array<std::vector<rules::GameServerMessage>, skat::NumPlayers> news;
  // How many steps each seat has got, and with which of them the turn began.
  std::array<int, skat::NumPlayers> stepCounts{};
  std::array<int, skat::NumPlayers> turnSteps{};
  int reminders = 0;
  Alarm next;
  Alarm agents;
};

}  // namespace service
