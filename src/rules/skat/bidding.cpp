#include "rules/skat/bidding.h"

namespace skat {
namespace {

using Seat = SimSkatCardLocation;
using statechart::IFsmEditor;
using statechart::IFsmStateEditor;
using statechart::IFsmTransitionEditor;
using statechart::IFsmVertexEditor;

using Step = void (SimSkatRound::*)();

}  // namespace

SkatBidding::SkatBidding(SimSkatRound& biddingRound) : round(biddingRound) {
  chart = fsmBiddingDomain.CreateFsm(
      [this](const statechart::FsmCreateArgs& args) { SetupBiddingStateChart(args.Editor); });
  chart->Start();
}

void SkatBidding::SetupBiddingStateChart(IFsmEditor& editor) {
  const auto bidding = [&](const char* name, Step player, Seat bidder, Seat listener) -> IFsmStateEditor& {
    return editor.State(name).Entry([this, player] { (round.*player)(); }).Entry([this, bidder, listener] {
      round.SetBiddingLocations(bidder, listener);
    });
  };
  const auto listening = [&](const char* name, Step player) -> IFsmStateEditor& {
    return editor.State(name).Entry([this, player] { (round.*player)(); });
  };
  const auto with = [this](IFsmTransitionEditor& transition, std::initializer_list<Step> steps) -> auto& {
    for (const Step step : steps) transition.Effect([this, step] { (round.*step)(); });
    return transition;
  };
  const auto highest = [this] { return round.IsHighestPossibleBid(); };

  constexpr Step Forehand = &SimSkatRound::SetPlayerForehand;
  constexpr Step Midhand = &SimSkatRound::SetPlayerMidhand;
  constexpr Step Rearhand = &SimSkatRound::SetPlayerRearhand;
  constexpr Step Raise = &SimSkatRound::IncrementBiddingStepAndSave;
  constexpr Step Hold = &SimSkatRound::SaveBiddingValue;
  constexpr Step ForehandWins = &SimSkatRound::EndBiddingForehandWins;
  constexpr Step MidhandWins = &SimSkatRound::EndBiddingMidhandWins;
  constexpr Step RearhandWins = &SimSkatRound::EndBiddingRearhandWins;
  constexpr Step AllPassed = &SimSkatRound::EndBiddingAllPlayersPassed;

  auto& waiting = editor.State("waitingForBiddingPhase");
  auto& midhandFirst = bidding("midhandBiddingForehandFirst", Midhand, Seat::Midhand, Seat::Forehand);
  auto& midhandToForehand = bidding("midhandBiddingForehand", Midhand, Seat::Midhand, Seat::Forehand);
  auto& forehandToMidhand = listening("forehandListeningMidhand", Forehand);
  auto& rearhandToMidhand = bidding("rearhandBiddingMidhand", Rearhand, Seat::Rearhand, Seat::Midhand);
  auto& midhandToRearhand = listening("midhandListeningRearhand", Midhand);
  auto& rearhandFirst = bidding("rearhandBiddingForehandFirst", Rearhand, Seat::Rearhand, Seat::Forehand);
  auto& rearhandToForehand = bidding("rearhandBiddingForehand", Rearhand, Seat::Rearhand, Seat::Forehand);
  auto& forehandToRearhand = listening("forehandListeningRearhand", Forehand);
  auto& forehandAlone = bidding("forehandBiddingRearhandPassed", Forehand, Seat::Forehand, Seat::Unknown);
  auto& final = editor.Final("final");

  // Nobody can go beyond the highest bid: the answer to it ends the bidding.
  const auto answer = [&](const char* name, IFsmStateEditor& listener, statechart::IFsmEvent& event,
                          std::initializer_list<Step> always, Step wins, IFsmVertexEditor& next) {
    auto& choice = editor.Choice(name);
    listener.Event(event).Target(choice);
    with(with(choice.Transition().Condition(highest), always), {wins}).Target(final);
    with(choice.Transition(), always).Target(next);
  };

  editor.Initial().Transition().Target(waiting);
  waiting.Event(OnBiddingStartEvent).Target(midhandFirst);

  with(midhandFirst.Event(OnBiddingBidEvent), {Raise}).Target(forehandToMidhand);
  midhandFirst.Event(OnBiddingPassEvent).Target(rearhandFirst);
  with(midhandToForehand.Event(OnBiddingBidEvent), {Raise}).Target(forehandToMidhand);
  midhandToForehand.Event(OnBiddingPassEvent).Target(rearhandToForehand);
  answer("forehandListeningMidhandAccept", forehandToMidhand, OnBiddingAcceptEvent, {Hold}, ForehandWins,
         midhandToForehand);
  answer("forehandListeningMidhandPass", forehandToMidhand, OnBiddingPassEvent, {}, MidhandWins, rearhandToMidhand);

  with(rearhandFirst.Event(OnBiddingBidEvent), {Raise}).Target(forehandToRearhand);
  rearhandFirst.Event(OnBiddingPassEvent).Target(forehandAlone);
  with(rearhandToForehand.Event(OnBiddingBidEvent), {Raise}).Target(forehandToRearhand);
  with(rearhandToForehand.Event(OnBiddingPassEvent), {ForehandWins}).Target(final);
  answer("forehandListeningRearhandAccept", forehandToRearhand, OnBiddingAcceptEvent, {Hold}, ForehandWins,
         rearhandToForehand);
  with(forehandToRearhand.Event(OnBiddingPassEvent), {RearhandWins}).Target(final);

  with(forehandAlone.Event(OnBiddingBidEvent), {Raise, ForehandWins}).Target(final);
  with(forehandAlone.Event(OnBiddingPassEvent), {AllPassed}).Target(final);

  with(rearhandToMidhand.Event(OnBiddingBidEvent), {Raise}).Target(midhandToRearhand);
  with(rearhandToMidhand.Event(OnBiddingPassEvent), {MidhandWins}).Target(final);
  answer("midhandListeningRearhandAccept", midhandToRearhand, OnBiddingAcceptEvent, {Hold}, MidhandWins,
         rearhandToMidhand);
  with(midhandToRearhand.Event(OnBiddingPassEvent), {RearhandWins}).Target(final);
}

}  // namespace skat
