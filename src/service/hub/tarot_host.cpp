#include "service/hub/tarot_host.h"

#include <algorithm>
#include <numeric>
#include <span>

#include "base/collections.h"
#include "base/error.h"
#include "rules/tarot/automatic_player.h"
#include "shared/design/player_statistics.h"

namespace service {
namespace {

using namespace std::chrono_literals;
using rules::GameServerMessage;
using rules::SimAction;
using tarot::SimTarotPhase;
using tarot::TarotActions::Of;
using Keys = tarot::TarotGameServerMessageKey;

constexpr int MaxRounds = 50;
constexpr base::Duration ResultTime = 5s;

int RoundsOf(const shared::CoreGameDefinition& definition) {
  return std::clamp(definition.NumberOfRounds, 1, MaxRounds);
}

}  // namespace

TarotHost::TarotHost(MatchTable& matchTable)
    : TurnHost(matchTable),
      random(SeedFor(table.Definition())),
      game(RoundsOf(table.Definition()), table.SeatCount()),
      state(game) {}

// ---- The course of the match ----

void TarotHost::PlayByItself() {
  tarot::PlayStep(state, random);
}

SimAction TarotHost::ChooseFor(int) {
  return tarot::ChooseAction(state);
}

SimAction TarotHost::ChooseForLate(int seat) {
  return state.CurrentPhase() == SimTarotPhase::Bidding ? Of(tarot::TarotContractType::Pass) : ChooseFor(seat);
}

bool TarotHost::IsPlayedByService() const {
  return state.CurrentPhase() >= SimTarotPhase::DogStart;
}

MatchResult TarotHost::ResultOf(const tarot::SimTarotState& state) {
  const auto rounds = std::span{state.Results()}.first(static_cast<std::size_t>(state.CurrentRoundIndex()) + 1);
  MatchResult result{rounds.back().FinalScores, rounds.back().FinalPlacement};
  // Nobody wins when everybody has always passed.
  const auto isPlayed = [](const tarot::TarotRoundResult& round) { return round.RoundWinnerPlayerIndex >= 0; };
  if (std::none_of(rounds.begin(), rounds.end(), isPlayed))
    result.Places.assign(result.Places.size(), static_cast<int>(result.Places.size()) - 1);
  // Partners win a round together, though the taker gets more points.
  if (rounds.size() == 1)
    for (std::size_t seat = 0; seat < result.Places.size(); ++seat)
      if (result.Scores[seat] > 0) result.Places[seat] = 0;
  for (const auto& round : rounds) {
    result.RoundScores.push_back({round.RoundScores});
    auto& details = result.RoundDetails.emplace_back();
    for (std::size_t seat = 0; seat < round.RoundScores.size(); ++seat)
      if (round.RoundScores[seat] > 0) details[std::to_string(seat)] = {shared::BasePlayerStatistics::RoundsWon};
  }
  return result;
}

// After the bidding the service plays all cards by itself, so it knows the result before the round has been shown.
std::optional<MatchResult> TarotHost::ResultAfterRound() const {
  const bool isShown = state.LastPhase() == SimTarotPhase::RoundOver;
  if (!IsPlayedByService() && !isShown) return {};
  tarot::SimTarotState rest = state;
  rules::CoreGameRandom unused = random;
  while (rest.LastPhase() != SimTarotPhase::RoundOver) tarot::PlayStep(rest, unused);
  return ResultOf(rest);
}

// ---- Its pace ----

base::Duration TarotHost::ThinkingTime() const {
  if (!IsPlayedByService()) return 1s;
  // Everybody looks at the dog. A card only has to reach the trick.
  return state.CurrentPhase() == SimTarotPhase::Dog ? 2s : 350ms;
}

base::Duration TarotHost::ViewingTime() const {
  const bool isAfterBid = state.LastPhase() == SimTarotPhase::Bidding || state.LastPhase() == SimTarotPhase::CallKing;
  switch (state.CurrentPhase()) {
    case SimTarotPhase::BiddingStart:
      return isAfterBid ? 1s : 7s;
    case SimTarotPhase::Deal:
      if (state.LastPhase() == SimTarotPhase::RoundOver) return ResultTime;
      return isAfterBid ? 2s : 0s;
    case SimTarotPhase::TrickOver:
      return 600ms;
    case SimTarotPhase::RoundOver:
      return 1s;
    default:
      return isAfterBid ? 1s : 0s;
  }
}

// Delayed, so that the player sees that he passed before his app asks whether he is still there.
void TarotHost::MissTurn(int seat) {
  missedTurn = table.After(2s, [this, seat] { table.MissMove(seat); });
}

// ---- Its words ----

std::vector<SimAction> TarotHost::BidOf(tarot::TarotContractType contract) const {
  const auto contracts = state.Round().SelectableContracts();
  if (!base::Contains(contracts, contract)) return {};
  return {Of(contract)};
}

std::vector<SimAction> TarotHost::CallOf(const tarot::TarotCardVo& card) const {
  const auto& suits = tarot::TarotCoreGameSettings::PipSuits;
  const bool isSuit = base::Contains(suits, card.Suit);
  if (!isSuit || card.Rank != state.Round().CallableRank()) return {};
  return {Of(card.Suit)};
}

std::vector<SimAction> TarotHost::Read(const rules::ByteLists& encoded) const {
  if (encoded.size() != 1) return {};
  try {
    const auto message = rules::DecodeMessage<rules::ClientMessage>(encoded.front(), tarot::TarotJson());
    const auto* bid = dynamic_cast<const tarot::BiddingTurnPlayerSelectionMessageValue*>(message.Value.get());
    const auto* call = dynamic_cast<const tarot::CallKingTurnPlayerSelectionMessageValue*>(message.Value.get());
    if (bid && state.CurrentPhase() == SimTarotPhase::Bidding) return BidOf(bid->SelectedContract);
    if (call && state.CurrentPhase() == SimTarotPhase::CallKing) return CallOf(call->SelectedCard);
  } catch (const base::Error&) {
  }
  return {};
}

void TarotHost::Note(const Turn& turn) {
  latestTurn = turn;
  if (state.CurrentPhase() == SimTarotPhase::BiddingStart && state.LastPhase() == SimTarotPhase::Deal) {
    std::iota(ids.begin(), ids.end(), 0);
    random.Shuffle(ids);
  }
  // Finished before the last round is shown, so that leaving then doesn't count as abandoning the match.
  if (!isFinished && IsPlayedByService() && state.IsLastRound()) {
    isFinished = true;
    table.Finish(*ResultAfterRound());
  }
}

void TarotHost::Tell(int seat, rules::CoreGameStep& step) {
  step.Messages = {rules::EncodeMessage(MessageFor(seat), tarot::TarotJson())};
}

void TarotHost::Remind(int seat, const Turn& turn, rules::CoreGameStep& step) {
  latestTurn = turn;
  const bool isAsked = state.IsPlayerNode() && !IsPlayedByService() && state.Round().ActiveSeat() == seat;
  if (isAsked) step.Messages = {rules::EncodeMessage(TurnStart(seat), tarot::TarotJson())};
}

// Asks him again if it is his turn: the step closes the popup that he may still see, and opens it anew.
void TarotHost::OnReconnected(int seat) {
  if (state.IsPlayerNode() && !IsPlayedByService() && state.Round().ActiveSeat() == seat) Answer(seat);
}

GameServerMessage TarotHost::MessageFor(int seat) const {
  const tarot::TarotRound& round = state.Round();
  switch (state.LastPhase()) {
    case SimTarotPhase::GameStart:
      return GameSetup(seat);
    case SimTarotPhase::Deal:
      return Deal(seat);
    case SimTarotPhase::Bidding:
      return ContractSelected();
    case SimTarotPhase::CallKing:
      return KingCalled();
    case SimTarotPhase::Dog:
      return CardsLaidAside(seat);
    case SimTarotPhase::Trick: {
      auto value = std::make_shared<tarot::TrickTurnCardPlayedMessageValue>();
      value->PlayerIndex = round.SeatOfTrickCard(static_cast<int>(round.Trick().Cards.size()) - 1);
      value->TrickCard = Shown({round.Trick().Cards.back()}).front();
      return {Keys::TrickTurnCardPlayed, value};
    }
    case SimTarotPhase::TrickOver: {
      auto value = std::make_shared<tarot::TrickTurnFinishedMessageValue>();
      value->WinnerPlayerIndex = round.Trick().WinnerPlayerIndex;
      value->TrickScore = round.Trick().TrickScore;
      return {Keys::TrickTurnFinished, value};
    }
    case SimTarotPhase::RoundOver:
      return RoundResult();
    default:
      return TurnStart(seat);
  }
}

GameServerMessage TarotHost::GameSetup(int seat) const {
  auto value = std::make_shared<tarot::GameSetupMessageValue>();
  value->NumberOfRounds = static_cast<int>(state.Results().size());
  value->NumberOfPlayers = table.SeatCount();
  value->LocalPlayerIndex = seat;
  value->RuleSet = table.Definition().Ruleset;
  return {Keys::GameSetup, value};
}

GameServerMessage TarotHost::Deal(int seat) const {
  auto value = std::make_shared<tarot::RoundSetupMessageValue>();
  value->CurrentRoundIndex = state.CurrentRoundIndex();
  for (int other = 0; other < table.SeatCount(); ++other)
    value->PlayerCardsData.push_back({other, HandFor(other == seat, state.Round().Hand(other))});
  value->DogCards = Hidden(state.Round().Dog());
  return {Keys::RoundSetup, value};
}

GameServerMessage TarotHost::ContractSelected() const {
  auto value = std::make_shared<tarot::BiddingTurnContractSelectedMessageValue>();
  value->PlayerIndex = state.History().back().Player.Value;
  value->SelectedContract = state.Round().LatestBid();
  value->HighestBidPlayerIndex = state.Round().Contract().PlayerIndex;
  value->HighestBidContract = state.Round().Contract().ContractType;
  return {Keys::BiddingTurnContractSelected, value};
}

GameServerMessage TarotHost::KingCalled() const {
  auto value = std::make_shared<tarot::CallKingTurnCardSelectedMessageValue>();
  value->PlayerIndex = state.Round().Contract().PlayerIndex;
  value->SelectedCard = state.Round().Team().CalledCard.value();
  // The id would show who holds the card.
  value->SelectedCard.Id = -1;
  return {Keys::CallKingTurnCardSelected, value};
}

GameServerMessage TarotHost::CardsLaidAside(int seat) const {
  auto value = std::make_shared<tarot::DogTurnCardsDiscardedMessageValue>();
  value->DogCards = HandFor(seat == state.Round().Contract().PlayerIndex, state.Round().Dog());
  return {Keys::DogTurnCardsDiscarded, value};
}

GameServerMessage TarotHost::RoundResult() const {
  auto value = std::make_shared<tarot::RoundResultMessageValue>();
  static_cast<tarot::TarotRoundResultData&>(*value) = state.Round().Result();
  value->CurrentRoundIndex = state.CurrentRoundIndex();
  value->IsGameOver = state.IsTerminal();
  value->RoundResults = state.Results();
  value->TimeStampTimeOut = latestTurn.Start + ResultTime;
  return {Keys::RoundResult, value};
}

GameServerMessage TarotHost::TurnStart(int seat) const {
  const tarot::TarotRound& round = state.Round();
  const auto start = [&](const char* key, auto value) -> GameServerMessage {
    // If it were his turn, the player's app would ring and wait for his cards.
    const bool isPlayedForHim = IsPlayedByService() && round.ActiveSeat() == seat;
    value->ActivePlayerIndex = isPlayedForHim ? -1 : round.ActiveSeat();
    value->TimeStampNow = latestTurn.Start;
    value->TimeStampTimeOut = latestTurn.End;
    return {key, value};
  };
  switch (state.CurrentPhase()) {
    case SimTarotPhase::Bidding: {
      auto value = std::make_shared<tarot::BiddingTurnStartedMessageValue>();
      value->SelectableContracts = round.SelectableContracts();
      return start(Keys::BiddingTurnStarted, value);
    }
    case SimTarotPhase::CallKing: {
      auto value = std::make_shared<tarot::CallKingTurnStartedMessageValue>();
      value->ValidRank = round.CallableRank();
      return start(Keys::CallKingTurnStarted, value);
    }
    case SimTarotPhase::Dog: {
      auto value = std::make_shared<tarot::DogTurnStartedMessageValue>();
      value->DogCards = Shown(round.ShownDog());
      return start(Keys::DogTurnStarted, value);
    }
    default: {
      auto value = std::make_shared<tarot::TrickTurnStartedMessageValue>();
      if (!round.IsTrickFull()) value->TrickCards = Shown(round.Trick().Cards);
      return start(Keys::TrickTurnStarted, value);
    }
  }
}

tarot::TarotCards TarotHost::Shown(tarot::TarotCards cards) const {
  for (tarot::TarotCardVo& card : cards) card.Id = ids[static_cast<std::size_t>(card.Id)];
  return cards;
}

tarot::TarotCards TarotHost::Hidden(const tarot::TarotCards& cards) const {
  tarot::TarotCards hidden;
  for (const tarot::TarotCardVo& card : Shown(cards))
    hidden.push_back({card.Id, tarot::TarotRank::Undefined, tarot::TarotSuit::Undefined});
  std::sort(hidden.begin(), hidden.end(), [](const auto& left, const auto& right) { return left.Id < right.Id; });
  return hidden;
}

tarot::TarotCards TarotHost::HandFor(bool isOwn, tarot::TarotCards cards) const {
  if (!isOwn) return Hidden(cards);
  // Apps show a hand as it comes.
  std::sort(cards.begin(), cards.end(), tarot::LiesBefore);
  return Shown(std::move(cards));
}

}  // namespace service
