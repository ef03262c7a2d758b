#include "rules/skat/seat_view.h"

#include <algorithm>

#include "rules/skat/helper.h"
#include "rules/skat/phases.h"

namespace skat {
namespace {

using rules::SimAction;
using rules::SimPlayer;
using Card = SimSkatPlayAction;
using Hand = SimSkatAnnounceHandGameAction;
using Location = SimSkatCardLocation;

std::vector<Card> ToCards(const std::vector<int>& ids) {
  std::vector<Card> cards;
  for (const int id : ids) cards.push_back(static_cast<Card>(id));
  return cards;
}

template <class List>
std::vector<int> ToList(const List& values) {
  return {values.begin(), values.end()};
}

// Builds a message from the values of its members, in the order of their declaration.
template <class Value, class... Members>
Value Make(Members... members) {
  using Described = boost::describe::describe_members<Value, boost::describe::mod_public>;
  Value value;
  const auto given = std::tie(members...);
  boost::mp11::mp_for_each<boost::mp11::mp_iota_c<sizeof...(Members)>>(
      [&](auto index) { value.*boost::mp11::mp_at_c<Described, index>::pointer = std::get<index>(given); });
  return value;
}

// Collects the messages that tell one seat about a move.
class Telling {
 public:
  Telling(const SimSkatState& toldState, int toldSeat, const std::vector<std::string>& order)
      : state(toldState),
        round(toldState.GetCurrentRound()),
        move(toldState.History().back()),
        seat(toldSeat),
        playerOrder(order) {}

  void TellAction();
  void TellPhase();
  void TellTurn(const TurnTimes& times);

  std::vector<rules::GameServerMessage> messages;

 private:
  template <class Value>
  void Tell(Value value) {
    messages.push_back(SkatGameServerMessageUtils::MakeMessage(std::move(value)));
  }
  // One message for each of the players who decided together.
  template <class Make>
  void TellAnswers(Make make) {
    for (int player = 0; player < NumPlayers; ++player) {
      const SimAction answer = move.Actions[static_cast<std::size_t>(player)];
      if (answer.Value >= 0) Tell(make(player, answer.Value));
    }
  }

  template <class Action>
  Action Did() const {
    return static_cast<Action>(move.Actions.front().Value);
  }
  int Who() const { return move.Player.Value; }
  std::vector<Card> HandOf(int player) const { return ToCards(round.CardsOf({player})); }
  bool KnowsSkat() const {
    return seat == round.SoloPlayer.Value && At(round.AnnouncedHandGame, round.SoloPlayer) == Hand::TakeSkat;
  }

  void TellDeal();
  void TellHandGame();
  void TellMultiplier();
  void TellPlay();
  void TellCard();
  SkatCoreGameBiddingInfo BiddingInfo() const;
  SkatCoreGameSkatInfo SkatInfo() const;
  SkatCoreGameTrickInfo TrickInfo(const SimSkatTrick& trick, int index) const;
  int NextPlayerAfter(SimAction action) const;
  int NextAfterTrick(SimPlayer winner) const;

  const SimSkatState& state;
  const SimSkatRound& round;
  const rules::SimPlayerAction& move;
  const int seat;
  const std::vector<std::string>& playerOrder;
};

void Telling::TellAction() {
  switch (state.LastPhase()) {
    case SimSkatPhase::GameStart: {
      GameStartActionMessageValue start;
      start.PlayerOrder = playerOrder;
      start.NumberOfRounds = state.Game().GetGameType().num_rounds;
      start.NumberOfPlayers = NumPlayers;
      start.SeegerFabianScoringSystem = state.SeegerFabianScoringSystem;
      start.RamschEnabled = state.RamschEnabled;
      start.ContraReEnabled = state.ContraReEnabled;
      start.ScoreInfo = ScoreInfoOf(state);
      return Tell(std::move(start));
    }
    case SimSkatPhase::GameReady:
      return Tell(GameReadyActionMessageValue{});
    case SimSkatPhase::RoundStart:
      return Tell(RoundStartActionMessageValue{});
    case SimSkatPhase::Deal:
      return TellDeal();
    case SimSkatPhase::DealOver:
      return Tell(DealOverActionMessageValue{});
    case SimSkatPhase::Bidding:
      return Tell(Make<BiddingActionMessageValue>(Did<SimSkatBiddingAction>(), Who(), BiddingInfo()));
    case SimSkatPhase::AnnouncingGrandHand:
      return Tell(Make<AnnouncingGrandHandActionMessageValue>(Did<SimSkatAnnounceGrandHandAction>(), Who(),
                                                              SkatCoreGameTakeSkatInfo{}, round.SoloPlayer.Value));
    case SimSkatPhase::RamschStart:
      return Tell(RamschStartActionMessageValue{});
    case SimSkatPhase::AnnouncingHandGame:
      return TellHandGame();
    case SimSkatPhase::AnnouncingDiscardSkat:
      return Tell(Make<AnnouncingDiscardSkatActionMessageValue>(Who() == seat ? Did<Card>() : Card::Unknown, Who()));
    case SimSkatPhase::AnnouncingGameType:
      return Tell(Make<AnnouncingGameTypeActionMessageValue>(Who(), Did<SimSkatAnnounceGameTypeAction>()));
    case SimSkatPhase::AnnouncingMultiplier:
      return TellMultiplier();
    case SimSkatPhase::AnnouncingContra:
      return TellAnswers([](int player, int answer) {
        return Make<AnnouncingContraActionMessageValue>(player, static_cast<SimSkatAnnounceContraReAction>(answer));
      });
    case SimSkatPhase::AnnouncingRe:
      return Tell(Make<AnnouncingReActionMessageValue>(Who(), Did<SimSkatAnnounceContraReAction>()));
    case SimSkatPhase::Play:
      return TellPlay();
    case SimSkatPhase::PlayTeamGiftRest:
      return Tell(Make<PlayTeamGiftRestActionMessageValue>(Who(), Did<Card>()));
    case SimSkatPhase::PlayTeamPlayOpen: {
      auto answer = Make<PlayTeamPlayOpenActionMessageValue>(Who(), Did<Card>(), round.OpenedPlayer.Value);
      if (round.OpenedPlayer != SimPlayer::Invalid) answer.OpenedPlayerCards = HandOf(round.OpenedPlayer.Value);
      return Tell(std::move(answer));
    }
    case SimSkatPhase::PlaySoloGiftRest:
      return TellAnswers([](int player, int answer) {
        return Make<PlaySoloGiftRestActionMessageValue>(player, static_cast<Card>(answer));
      });
    case SimSkatPhase::PlaySoloRestIsMine:
      return TellAnswers([this](int player, int answer) {
        return Make<PlaySoloRestIsMineActionMessageValue>(player, round.SoloPlayer.Value, static_cast<Card>(answer));
      });
    case SimSkatPhase::PlayEarlyExit:
      return Tell(PlayEarlyExitActionMessageValue{});
    case SimSkatPhase::RoundOver:
      return Tell(RoundOverActionMessageValue{});
    case SimSkatPhase::GameOver:
    case SimSkatPhase::Unknown:
      return;
  }
}

void Telling::TellDeal() {
  DealActionMessageValue deal;
  const Location own = SimSkatHelper::PlayerIndexToLocation(seat, round.CurrentRound);
  for (const SimAction card : move.Actions) {
    const Location target = state.CurrentCardLocation(card.Value);
    deal.CardLocations.push_back(target);
    deal.Cards.push_back(target == own ? static_cast<Card>(card.Value) : Card::Unknown);
  }
  Tell(std::move(deal));
}

void Telling::TellHandGame() {
  AnnouncingHandGameActionMessageValue announced;
  announced.PlayerIndex = Who();
  announced.AnnouncedHandGame = round.AnnouncedHandGame;
  announced.CardsOnHand = HandOf(seat);
  SkatCoreGameTakeSkatInfo& skat = announced.TakeSkatInfo;
  if (Did<Hand>() != Hand::TakeSkat) {
    skat.TargetLocation = SimSkatHelper::PlayerIndexToSkatLocation(Who(), seat, NumPlayers);
  } else if (Who() != seat) {
    skat.TargetLocation = SimSkatHelper::PlayerIndexToLocation(Who(), round.CurrentRound);
  } else {
    int cards[2];
    round.CardsInSkatBefore(cards[0], cards[1]);
    skat = {Location::PushSkat, static_cast<Card>(cards[0]), static_cast<Card>(cards[1])};
  }
  Tell(std::move(announced));
}

void Telling::TellMultiplier() {
  AnnouncingMultiplierActionMessageValue announced;
  announced.PlayerIndex = Who();
  announced.SoloPlayerIndex = round.SoloPlayer.Value;
  announced.AnnouncedMultiplier = round.AnnouncedMultiplier;
  // With Contra, the others first decide whether to double, so the open hand is only shown when play starts.
  if (round.AnnouncedMultiplier == SimSkatAnnounceMultiplierAction::Ouvert && !state.ContraReEnabled)
    announced.SoloPlayerCards = HandOf(round.SoloPlayer.Value);
  Tell(std::move(announced));
}

void Telling::TellPlay() {
  // The solo player must not notice what the defenders agree on, so no table shows a change of turn meanwhile.
  const bool isHidden = Who() != round.SoloPlayer.Value;
  switch (Did<Card>()) {
    case Card::GiftRest:
      return Tell(Make<PlayGiftRestActionMessageValue>(Who()));
    case Card::RequestGiftRest:
      return Tell(Make<PlayRequestGiftRestActionMessageValue>(Who(), isHidden));
    case Card::RequestPlayOpen:
      return Tell(Make<PlayRequestPlayOpenActionMessageValue>(Who(), isHidden));
    case Card::RequestRestIsMine:
      return Tell(Make<PlayRequestRestIsMineActionMessageValue>(Who(), round.OpenedPlayer.Value,
                                                                HandOf(round.OpenedPlayer.Value)));
    default:
      return TellCard();
  }
}

void Telling::TellCard() {
  PlayCardActionMessageValue played;
  played.PlayerIndex = Who();
  played.PlayAction = Did<Card>();
  const int index = round.CurrentTrickIndexBefore();
  played.TrickInfo = TrickInfo(round.CurrentTrickBefore(), index);
  const int last = round.CurrentTrickBefore().CardsPlayed() == NumCardsInTrick ? index : index - 1;
  if (last >= 0) played.LastTrickInfo = TrickInfo(round.Tricks[static_cast<std::size_t>(last)], last);
  played.Points = ToList(round.Points);
  played.PointsIncludesSkat = round.PointsIncludeSkat;
  played.PointsInSkat = !round.IsRamschGame() && KnowsSkat() ? round.PointsInSkat() : 0;
  Tell(std::move(played));
}

void Telling::TellPhase() {
  const SimSkatPhase phase = state.CurrentPhase();
  const bool hasChanged = phase != state.LastPhase();
  if (hasChanged) Tell(Make<PhaseChangedMessageValue>(state.LastPhase(), phase));
  if (phase == SimSkatPhase::Play) {
    if (state.IsFirstTrickAfterOuvertAnnounced())
      Tell(Make<RevealSoloPlayerCardsMessageValue>(HandOf(round.SoloPlayer.Value), round.SoloPlayer.Value));
    return Tell(Make<PlayStartedMessageValue>(HandOf(seat)));
  }
  // Apps use it to show who is thinking, who bids and who listens.
  if (phase == SimSkatPhase::Bidding)
    return Tell(Make<BiddingStartedMessageValue>(round.CurrentPlayer.Value, BiddingInfo()));
  if (!hasChanged) return;
  switch (phase) {
    case SimSkatPhase::RoundStart:
      return Tell(Make<RoundStartStartedMessageValue>(round.CurrentRound, ScoreInfoOf(state)));
    case SimSkatPhase::Deal:
      return Tell(DealStartedMessageValue{});
    case SimSkatPhase::RamschStart:
      return Tell(Make<RamschStartStartedMessageValue>(round.AllPassedBiddingPhase));
    case SimSkatPhase::AnnouncingHandGame:
      return Tell(AnnouncingHandGameStartedMessageValue{});
    case SimSkatPhase::AnnouncingContra:
      return Tell(Make<AnnouncingContraStartedMessage>(round.SimultaneousPlayerIndices));
    case SimSkatPhase::AnnouncingRe:
      return Tell(Make<AnnouncingReStartedMessageValue>(round.SoloPlayer.Value));
    case SimSkatPhase::RoundOver:
      return Tell(Make<RoundOverStartedMessageValue>(SkatInfo(), ScoreInfoOf(state)));
    case SimSkatPhase::GameOver:
      return Tell(Make<GameOverStartedMessageValue>(SkatInfo(), ScoreInfoOf(state)));
    default:
      return;
  }
}

void Telling::TellTurn(const TurnTimes& times) {
  ActionTimeoutMessageValue turn;
  turn.LastAppliedTimeStamp = times.LastApplied;
  turn.TimeoutTimeStamp = times.Timeout;
  turn.NextTimeStamp = times.Next;
  turn.Phase = state.CurrentPhase();
  if (state.IsSimultaneousNode()) turn.CurrentPlayerIndices = round.SimultaneousPlayerIndices;
  if (state.IsPlayerNode()) turn.CurrentPlayerIndices = {state.CurrentPlayer().Value};
  for (const SimAction action : state.LegalActions(SimPlayer{seat}))
    turn.LegalActionsClientPrediction[std::to_string(action.Value)] = {NextPlayerAfter(action), times.NextTimeoutMs};
  Tell(std::move(turn));
}

// Predicts only what is certain; -3 where others have a say in it.
int Telling::NextPlayerAfter(SimAction action) const {
  switch (state.CurrentPhase()) {
    case SimSkatPhase::Bidding: {
      if (Is(action, SimSkatBiddingAction::Pass)) return SimPlayer::Invalid.Value;
      const bool isBid = Is(action, SimSkatBiddingAction::Bid);
      if (isBid && round.ListeningLocation == Location::Unknown) return seat;
      return SimSkatHelper::PlayerFromLocation(isBid ? round.ListeningLocation : round.BiddingLocation,
                                               round.CurrentRound);
    }
    case SimSkatPhase::AnnouncingDiscardSkat:
    case SimSkatPhase::AnnouncingGameType:
      return round.IsRamschGame() ? SimPlayer::Invalid.Value : seat;
    case SimSkatPhase::Play: {
      if (!SimSkatHelper::IsCardAction(action.Value)) return SimPlayer::Invalid.Value;
      SimSkatTrick trick = round.CurrentTrick();
      if (trick.CardsPlayed() < NumCardsInTrick - 1) return (seat + 1) % NumPlayers;
      trick.PlayCard(action.Value, seat);
      return NextAfterTrick({trick.WinningPlayer(round.AnnouncedGameType)});
    }
    default:
      return SimPlayer::Invalid.Value;
  }
}

int Telling::NextAfterTrick(SimPlayer winner) const {
  const bool isLast = round.CurrentTrickIndex() == NumTricks - 1;
  return isLast || SimSkatPhasePlay::EndsWith(round, winner) ? SimPlayer::Invalid.Value : winner.Value;
}

SkatCoreGameBiddingInfo Telling::BiddingInfo() const {
  SkatCoreGameBiddingInfo info;
  state.CurrentBiddingLocations(info.BiddingLocation, info.ListeningLocation);
  // A new pair starts with the bidder, so changes are only reported while he is on the move.
  const bool isBidding =
      state.CurrentPhase() == SimSkatPhase::Bidding &&
      round.CurrentPlayer.Value == SimSkatHelper::PlayerFromLocation(round.BiddingLocation, round.CurrentRound);
  info.BiddingLocationChanged = isBidding && state.BiddingLocationsChanged();
  info.ListeningLocationChanged = isBidding && state.ListeningLocationsChanged();
  info.BiddingValues = ToList(round.BiddingValues);
  info.NextBiddingValue = state.NextBiddingValue(round.CurrentRound);
  return info;
}

SkatCoreGameSkatInfo Telling::SkatInfo() const {
  return {static_cast<Card>(round.InitialSkatCard1), static_cast<Card>(round.InitialSkatCard2),
          static_cast<Card>(round.DiscardedSkatCard1), static_cast<Card>(round.DiscardedSkatCard2)};
}

SkatCoreGameTrickInfo Telling::TrickInfo(const SimSkatTrick& trick, int index) const {
  return {trick.Leader.Value, ToCards(trick.GetCards()), index == NumTricks - 1, trick.Winner.Value};
}

}  // namespace

std::vector<rules::GameServerMessage> MessagesForSeat(const SimSkatState& state, int seat,
                                                      const std::vector<std::string>& playerOrder,
                                                      const TurnTimes& times) {
  Telling telling{state, seat, playerOrder};
  telling.TellAction();
  telling.TellPhase();
  telling.TellTurn(times);
  return std::move(telling.messages);
}

SkatCoreGameScoreInfo ScoreInfoOf(const SimSkatState& state) {
  const SimSkatRound& round = state.GetCurrentRound();
  SkatCoreGameScoreInfo info;
  std::vector<shared::CoreGameRoundScore> rounds;
  state.GameScores(info.GameScores, rounds, info.WinsMinusLosesScores, info.OpponentLosesScores, info.GamePlaces);
  info.RoundScores = ToList(round.RoundScores());
  info.RoundScoreComplete = round.ScoreComplete;
  info.AllPassedInBiddingPhase = round.AllPassedBiddingPhase;
  info.SoloPlayerWon = round.SoloPlayerWonRound;
  info.HadJackOfClubs = round.HasJackOfClubs;
  info.NumberOfTops = round.NumTopsAnnounced;
  info.Points = ToList(round.Points);
  info.PointsIncludesSkat = round.PointsIncludeSkat;
  info.PointsInSkat = round.PointsInSkat();
  info.WinLevelReached = round.WinLevelReached;
  info.OverBidMultiplier = round.OverBidMultiplier;
  info.RoundScore = round.Score();
  info.JungfrauPlayerIndex = round.JungfrauPlayer.Value;
  info.DurchmarschPlayerIndex = round.DurchmarschPlayer.Value;
  if (round.PointsIncludeSkat) info.SkatPointReceiverPlayerIndex = round.SkatPointReceiver.Value;
  return info;
}

}  // namespace skat
