#pragma once

#include <array>

#include "rules/random.h"
#include "rules/skat/seat_view.h"
#include "service/hub/turn_host.h"

namespace service {

// A table of Skat. Each step holds a message for every event, and a last one for the turn that begins.
class SkatHost final : public TurnHost {
 public:
  explicit SkatHost(MatchTable& matchTable);

  std::vector<shared::CoreGameRoundScore> RoundScores() const override { return Result().RoundScores; }

 private:
  rules::SimState& State() override { return state; }
  const rules::SimState& State() const override { return state; }
  void BeforeMove() override { state.SetLastPhase(); }
  void PlayByItself() override;
  rules::SimAction ChooseFor(int seat) override;
  rules::SimAction ChooseForLate(int seat) override;
  // Whether the seat defends beside a human, against a machine player.
  bool HelpsHuman(int seat) const;
  bool IsUnfinished() const override;
  MatchResult Result() const override;

  base::Duration TurnTime() const override;
  base::Duration ThinkingTime() const override;
  base::Duration ViewingTime() const override;
  bool IsPause() const override;

  void Note(const Turn& turn) override;
  void Tell(int seat, rules::CoreGameStep& step) override;
  void Remind(int seat, const Turn& turn, rules::CoreGameStep& step) override;
  std::vector<rules::GameServerMessage> MessagesFor(int seat, const Turn& turn) const;

  skat::SimSkatGame game;
  skat::SimSkatState state;
  rules::CoreGameRandom random;
  const int dealsToTry;
  std::array<std::vector<rules::GameServerMessage>, skat::NumPlayers> news;
};

}  // namespace service
