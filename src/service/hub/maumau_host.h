#pragma once

#include "rules/maumau/model_text.h"
#include "rules/maumau/state.h"
#include "service/hub/turn_host.h"

namespace service {

// A table of Mau Mau. Each seat follows the match by the changes of its own model, one for every move.
class MauMauHost final : public TurnHost {
 public:
  explicit MauMauHost(MatchTable& matchTable);

 private:
  rules::SimState& State() override { return state; }
  const rules::SimState& State() const override { return state; }
  void PlayByItself() override;
  rules::SimAction ChooseFor(int seat) override;
  rules::SimAction ChooseForLate(int seat) override;
  bool MayDo(int seat, rules::SimAction action) const override;
  bool IsUnfinished() const override;
  MatchResult Result() const override;

  base::Duration TurnTime() const override;
  base::Duration ViewingTime() const override;
  bool IsPause() const override;

  void Note(const Turn& turn) override;
  void Tell(int seat, rules::CoreGameStep& step) override;
  void Remind(int seat, const Turn& turn, rules::CoreGameStep& step) override;
  // Adds the model of the seat as it is now.
  void NoteModel(int seat, const Turn& turn);

  struct Seat {
    maumau::ModelText text;
    // With the changes that the next step tells.
    rules::CoreGameStep news;
  };

  rules::CoreGameRandom random;
  maumau::SimMauMauGame game;
  maumau::SimMauMauState state;
  std::vector<Seat> seats;
};

}  // namespace service
