#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/owner.h"
#include "base/task.h"
#include "statechart/fsm.h"

namespace statechart {

class Chart;
class DoActivity;
class Vertex;

// All work of a state between its entry and its exit, in pieces. The chart is told once, when the last piece is done.
class StateWork final : public std::enable_shared_from_this<StateWork> {
 public:
  StateWork(std::weak_ptr<Chart> workChart, Vertex& workState) : chart(std::move(workChart)), state(workState) {}

  Vertex& GetState() const { return state; }
  std::shared_ptr<DoActivity> AddPiece();
  // The state was left: what is still under way no longer reaches the chart.
  void Abort();

 private:
  friend class DoActivity;
  void OnPieceDone();

  std::weak_ptr<Chart> chart;
  Vertex& state;
  bool over = false;
  // Cleared when the work is over, which releases the pieces.
  std::vector<std::shared_ptr<DoActivity>> pieces;
};

class DoActivity final : public IFsmDoActivity, public base::Owner, public std::enable_shared_from_this<DoActivity> {
 public:
  explicit DoActivity(std::shared_ptr<StateWork> stateWork);

  void Complete() override;
  std::shared_ptr<IFsmEvent> Bind(IFsmEvent& event) override;
  std::string ToString() const;

  void Start(const FsmDoCall& call, std::shared_ptr<const IFsmActiveEvent> event, IFsmCoroutineRunner* runner);

 private:
  friend class StateWork;
  base::Task<> Follow(base::Task<> task, FsmTerminationReason reason);
  void Report(std::exception_ptr exception, FsmTerminationReason reason) const;

  std::shared_ptr<StateWork> work;
  // The main loop that the chart runs on; null if there is none.
  base::MainLoop* const home;
  int id;
  bool active = true;
  base::Routine routine;
};

}  // namespace statechart
