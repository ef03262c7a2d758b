#pragma once

#include <memory>

#include "rules/skat/round.h"
#include "statechart/fsm_domain.h"

namespace skat {

// The course of the bidding of one round: midhand bids to forehand, then rearhand to who is left. It tells the round
// who is on the move, and in the end who plays.
class SkatBidding {
 public:
  explicit SkatBidding(SimSkatRound& round);
  SkatBidding(const SkatBidding&) = delete;
  SkatBidding& operator=(const SkatBidding&) = delete;

 private:
  SimSkatRound& round;
  statechart::FsmDomain fsmBiddingDomain;

 public:
  // An event that nobody waits for changes nothing.
  statechart::IFsmEvent& OnBiddingStartEvent = fsmBiddingDomain.CreateEvent("OnBiddingStartEvent");
  statechart::IFsmEvent& OnBiddingPassEvent = fsmBiddingDomain.CreateEvent("OnBiddingPassEvent");
  statechart::IFsmEvent& OnBiddingBidEvent = fsmBiddingDomain.CreateEvent("OnBiddingBidEvent");
  statechart::IFsmEvent& OnBiddingAcceptEvent = fsmBiddingDomain.CreateEvent("OnBiddingAcceptEvent");

 private:
  void SetupBiddingStateChart(statechart::IFsmEditor& editor);

  std::shared_ptr<statechart::IFsm> chart;
};

}  // namespace skat
