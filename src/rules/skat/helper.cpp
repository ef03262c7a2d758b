#include "rules/skat/helper.h"

#include <fmt/format.h>
#include <optional>

#include "base/codec.h"
#include "base/collections.h"
#include "base/error.h"
#include "base/record.h"

namespace skat {
namespace {

using GameType = SimSkatAnnounceGameTypeAction;
using Hand = SimSkatAnnounceHandGameAction;
using Multiplier = SimSkatAnnounceMultiplierAction;
using Location = SimSkatCardLocation;

constexpr int JackOfClubs = static_cast<int>(SimSkatPlayAction::ClubsJack);

bool IsSuitGame(GameType game) {
  return game >= GameType::DiamondsTrump && game <= GameType::ClubsTrump;
}
int TrumpSuit(GameType game) {
  return static_cast<int>(game) - static_cast<int>(GameType::DiamondsTrump);
}
int LadderLength(GameType game) {
  return game == GameType::Grand ? 4 : 11;
}

void CheckRound(int round) {
  if (round < 0) throw base::Error(fmt::format("No round {}", round));
}

// `first` belongs to the local player, the next locations to the players after him.
Location LocationFrom(Location first, int playerIndex, int localPlayerIndex, int numberOfPlayers) {
  for (int distance = 0; distance < NumPlayers; ++distance) {
    if (playerIndex == (distance == 0 ? localPlayerIndex : (localPlayerIndex + distance) % numberOfPlayers))
      return static_cast<Location>(static_cast<int>(first) + distance);
  }
  throw base::Error(fmt::format("No player {}", playerIndex));
}

}  // namespace

int SimSkatHelper::BiddingValue(int biddingStep) {
  return BiddingValues.at(static_cast<std::size_t>(biddingStep));
}

int SimSkatHelper::CardValue(int card) {
  constexpr int Values[] = {0, 0, 0, 3, 4, 10, 11, 2};
  return Values[CardRank(card)];
}

bool SimSkatHelper::IsTrump(int card, GameType announcedGame) {
  if (announcedGame == GameType::Unknown || announcedGame == GameType::NullGame) return false;
  return IsJack(card) || (IsSuitGame(announcedGame) && CardSuit(card) == TrumpSuit(announcedGame));
}

int SimSkatHelper::TrumpOrder(int card, GameType announcedGame) {
  if (!IsTrump(card, announcedGame)) return -1;
  return IsJack(card) ? 7 + CardSuit(card) : CardRank(card);
}

int SimSkatHelper::CardOrder(int card, int firstCard, GameType announcedGame) {
  if (IsTrump(card, announcedGame)) return TrumpOrder(card, announcedGame) + 7;
  if (CardSuit(card) != CardSuit(firstCard)) return -1;
  if (announcedGame == GameType::Ramsch) return RamschOrder(CardRank(card));
  if (announcedGame == GameType::NullGame) return NullOrder(CardRank(card));
  return CardRank(card);
}

int SimSkatHelper::NullOrder(int rank) {
  constexpr int Orders[] = {0, 1, 2, 5, 6, 3, 7, 4};
  return rank >= 0 && rank < 8 ? Orders[rank] : -1;
}
int SimSkatHelper::RamschOrder(int rank) {
  constexpr int Orders[] = {0, 1, 2, 4, 5, 6, 7, 3};
  return rank >= 0 && rank < 8 ? Orders[rank] : -1;
}

std::vector<int> SimSkatHelper::FollowingCards(const std::vector<int>& cards, int firstCard, GameType announcedGame) {
  if (firstCard < 0) return cards;
  const bool trumpLed = IsTrump(firstCard, announcedGame);
  std::vector<int> following;
  for (const int card : cards) {
    const bool isTrump = IsTrump(card, announcedGame);
    if (trumpLed ? isTrump : !isTrump && CardSuit(card) == CardSuit(firstCard)) following.push_back(card);
  }
  return following.empty() ? cards : following;
}

int SimSkatHelper::TopCard(int order, GameType gameType) {
  if (!IsSuitGame(gameType) && gameType != GameType::Grand) throw base::Error("gameType");
  if (order < NumSuits) return JackOfClubs - order * NumRanks;
  if (order >= LadderLength(gameType)) return NoCard;
  return TrumpSuit(gameType) * NumRanks + static_cast<int>(SimSkatRankValue::Ace) - (order - NumSuits);
}

int SimSkatHelper::CalculateTops(const std::vector<int>& cards, GameType gameType, bool& hasJackOfClubs) {
  const auto holds = [&](int card) { return base::Contains(cards, card); };
  hasJackOfClubs = holds(JackOfClubs);
  if (gameType == GameType::NullGame) return 0;
  int tops = 0;
  while (tops < LadderLength(gameType) && holds(TopCard(tops, gameType)) == hasJackOfClubs) ++tops;
  return tops;
}

int SimSkatHelper::GetBasicValue(GameType gameType, Hand announceHand, Multiplier multiplier) {
  const bool ouvert = multiplier == Multiplier::Ouvert;
  const auto null = [&] {
    if (announceHand == Hand::TakeSkat) return ouvert ? SimSkatNullValue::NullOuvert : SimSkatNullValue::Null;
    if (announceHand == Hand::HandGame) return ouvert ? SimSkatNullValue::NullHandOuvert : SimSkatNullValue::NullHand;
    throw base::Error(fmt::format("announceHand: Unhandled Hand ({}) GetBasicValue", base::NameOf(announceHand)));
  };
  switch (gameType) {
    case GameType::DiamondsTrump:
      return static_cast<int>(SimSkatBasicValue::Diamonds);
    case GameType::HeartsTrump:
      return static_cast<int>(SimSkatBasicValue::Hearts);
    case GameType::SpadesTrump:
      return static_cast<int>(SimSkatBasicValue::Spades);
    case GameType::ClubsTrump:
      return static_cast<int>(SimSkatBasicValue::Clubs);
    case GameType::Grand:
      return static_cast<int>(SimSkatBasicValue::Grand);
    case GameType::NullGame:
      return static_cast<int>(null());
    default:
      throw base::Error(fmt::format("gameType: Unhandled GameType ({}) GetBasicValue", base::NameOf(gameType)));
  }
}

int SimSkatHelper::CalculateGameValue(int numberOfTops, Hand announceHandGame, GameType gameType,
                                      Multiplier multiplier) {
  const auto fail = [&](const char* table) {
    throw base::Error(fmt::format("multiplier: Unhandled Multiplier ({}) {}", base::NameOf(multiplier), table));
  };
  const int value = GetBasicValue(gameType, announceHandGame, multiplier);
  if (gameType == GameType::NullGame) return value;
  if (announceHandGame == Hand::TakeSkat) {
    if (multiplier == Multiplier::Basic) return value * (1 + numberOfTops);
    if (multiplier == Multiplier::Schneider) return value * (2 + numberOfTops);
    if (multiplier == Multiplier::Schwarz) return value * (3 + numberOfTops);
    fail("WinLevelClass1");
  }
  if (announceHandGame != Hand::HandGame) throw base::Error("announceHandGame");
  if (multiplier < Multiplier::Basic || multiplier > Multiplier::Ouvert) fail("WinLevelClass2");
  // One for the game, one for the hand, and one for each further level.
  const int level = static_cast<int>(multiplier) - static_cast<int>(Multiplier::Basic) + 2;
  return value * (level + numberOfTops);
}

std::vector<Multiplier> SimSkatHelper::GetMultiplierChoices(Hand announceHandGameAction, GameType announcedGame) {
  const bool isNull = announcedGame == GameType::NullGame;
  if (announceHandGameAction == Hand::Unknown) return {Multiplier::Basic};
  if (isNull) return {Multiplier::Basic, Multiplier::Ouvert};
  const bool hasLevels = IsSuitGame(announcedGame) || announcedGame == GameType::Grand;
  if (announceHandGameAction == Hand::TakeSkat || !hasLevels) return {Multiplier::Basic};
  return {Multiplier::Basic, Multiplier::SchneiderAnnounced, Multiplier::SchwarzAnnounced, Multiplier::Ouvert};
}

SimSkatHelper::NullGameType SimSkatHelper::IsImpossibleNullGame(bool isHandGame, GameType gameType, int biddingValue) {
  const auto bidIsFrom = [biddingValue](int lowest, int highest) {
    return biddingValue >= lowest && biddingValue <= highest;
  };
  if (gameType == GameType::NullGame) {
    if (bidIsFrom(24, 35)) return isHandGame ? NullGameType::OuvertUnselected : NullGameType::OuvertAutoSelected;
    if (bidIsFrom(36, 46) || (bidIsFrom(47, 59) && isHandGame)) return NullGameType::OuvertAutoSelected;
  }
  if (biddingValue >= 60 || (bidIsFrom(47, 59) && !isHandGame)) return NullGameType::NullDisabled;
  return NullGameType::None;
}

void SimSkatHelper::GameForOverbidValue(int biddingValue, Hand& overbidHandGame, GameType& overbidGameType,
                                        Multiplier& overbidMultiplier) {
  overbidHandGame = Hand::Unknown;
  overbidGameType = GameType::Unknown;
  overbidMultiplier = Multiplier::Unknown;
  for (const Hand hand : {Hand::TakeSkat, Hand::HandGame}) {
    for (const GameType game : {GameType::DiamondsTrump, GameType::HeartsTrump, GameType::SpadesTrump,
                                GameType::ClubsTrump, GameType::Grand}) {
      for (const Multiplier multiplier : GetMultiplierChoices(hand, game)) {
        for (int tops = 1; tops <= LadderLength(game); ++tops) {
          if (CalculateGameValue(tops, hand, game, multiplier) != biddingValue) continue;
          overbidHandGame = hand;
          overbidGameType = game;
          overbidMultiplier = multiplier;
          return;
        }
      }
    }
  }
}

Location SimSkatHelper::PlayerIndexToLocation(int playerIndex, int round) {
  CheckRound(round);
  if (playerIndex < 0 || playerIndex >= NumPlayers) throw base::Error(fmt::format("No player {}", playerIndex));
  // Player `round % NumPlayers` is rearhand, the next one forehand.
  return static_cast<Location>((playerIndex - round % NumPlayers - 1 + NumPlayers) % NumPlayers + 1);
}

int SimSkatHelper::PlayerFromLocation(Location location, int round) {
  CheckRound(round);
  if (location == Location::Unknown) location = Location::Rearhand;
  if (location < Location::Forehand || location > Location::Rearhand) throw base::Error("No seat");
  return (round + static_cast<int>(location)) % NumPlayers;
}

int SimSkatHelper::OtherTeamPlayerIndex(int playerIndex, int soloPlayerIndex) {
  for (int player = 0; player < NumPlayers; ++player) {
    if (player != playerIndex && player != soloPlayerIndex) return player;
  }
  throw base::Error("No other player");
}

Location SimSkatHelper::PlayerIndexToTrickCollectionLocation(int playerIndex, int localPlayerIndex,
                                                             int numberOfPlayers) {
  return LocationFrom(Location::LocalPlayerTricks, playerIndex, localPlayerIndex, numberOfPlayers);
}
Location SimSkatHelper::PlayerIndexToSkatLocation(int playerIndex, int localPlayerIndex, int numberOfPlayers) {
  return LocationFrom(Location::LocalPlayerSkat, playerIndex, localPlayerIndex, numberOfPlayers);
}

int SimSkatHelper::CalculateScoreIndex(int gameScore, int winCount, int invLoseCount) {
  return ((gameScore + MaxTotalGameScore) * 4096) | (winCount * 64) | invLoseCount;
}

std::string SimSkatHelper::ActionToString(int action) {
  std::string name;
  const auto find = [&]<class Action>(Action) {
    const char* found = base::EnumOf<Action>().NameOf(action);
    if (found && name.empty()) name = found;
  };
  find(SimSkatPlayAction{});
  find(SimSkatBiddingAction{});
  find(SimSkatAnnounceHandGameAction{});
  find(SimSkatAnnounceGrandHandAction{});
  find(SimSkatAnnounceGameTypeAction{});
  find(SimSkatAnnounceMultiplierAction{});
  find(SimSkatAnnounceContraReAction{});
  find(SimSkatTransitionAction{});
  if (!name.empty()) return name;
  if (action == rules::SimAction::NotParticipatedAction.Value) return "NotParticipatedAction";
  return fmt::format("Undefined Action: {}", action);
}

std::string SimSkatHelper::PhaseToString(SimSkatPhase phase) {
  return base::NameOf(phase);
}
std::string SimSkatHelper::LocationToString(Location location) {
  return base::NameOf(location);
}

std::string SimSkatHelper::ToCardSymbol(int card) {
  if (card < 0) return EmptyCardSymbol;
  if (card >= NumCards) throw base::Error(fmt::format("No card {}", card));
  constexpr char16_t Suits[] = {0xDCC0, 0xDCB0, 0xDCA0, 0xDCD0};
  constexpr char16_t Ranks[] = {7, 8, 9, 13, 14, 10, 1, 11};
  const char16_t units[] = {0xD83C, static_cast<char16_t>(Suits[CardSuit(card)] + Ranks[CardRank(card)])};
  return base::FromUtf16({units, 2});
}

}  // namespace skat
