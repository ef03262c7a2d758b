#pragma once

#include <memory>

#include "rules/skat/round.h"
#include "statechart/fsm_domain.h"

namespace skat {

// The bidding of one round: midhand bids to forehand, then rearhand to whoever is left. It sets the round's current
// player, and at the end the solo player.
class SkatBidding {
 public:
  explicit SkatBidding(SimSkatRound& round);
  SkatBidding(const SkatBidding&) = delete;
  SkatBidding& operator=(const SkatBidding&) = delete;

 private:
  SimSkatRound& round;
  statechart::FsmDomain fsmBiddingDomain;

 public:
  // An event that the current state doesn't expect changes nothing.
  statechart::IFsmEvent& OnBiddingStartEvent = fsmBiddingDomain.CreateEvent("OnBiddingStartEvent");
  statechart::IFsmEvent& OnBiddingPassEvent = fsmBiddingDomain.CreateEvent("OnBiddingPassEvent");
  statechart::IFsmEvent& OnBiddingBidEvent = fsmBiddingDomain.CreateEvent("OnBiddingBidEvent");
  statechart::IFsmEvent& OnBiddingAcceptEvent = fsmBiddingDomain.CreateEvent("OnBiddingAcceptEvent");

 private:
  void SetupBiddingStateChart(statechart::IFsmEditor& editor);

  std::shared_ptr<statechart::IFsm> chart;
};

}  // namespace skat
