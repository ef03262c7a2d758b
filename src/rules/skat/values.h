#pragma once

#include <boost/describe.hpp>

#include "rules/simulation.h"

// The numbers of Skat that the service, the apps and recorded matches share. The actions of all phases are numbered
// from 0 to 66 without overlap, so one number says what a player did.
namespace skat {

inline constexpr int NumPlayers = 3;
inline constexpr int NumRanks = 8;
inline constexpr int NumSuits = 4;
inline constexpr int NumCards = NumSuits * NumRanks;
inline constexpr int NumCardsInSkat = 2;
inline constexpr int NumTricks = 10;
inline constexpr int NumCardsInTrick = 3;
inline constexpr int NumCardsInTricks = NumTricks * NumCardsInTrick;
// For programs that learn a game from its numbers: they get none from this one.
inline constexpr int NumActions = 0;
inline constexpr int ObservationTensorSize = 0;

// The points of all cards, and those that win a game or make it Schneider.
inline constexpr int AllPoints = 120;
inline constexpr int PointsToWin = 61;
inline constexpr int PointsForSchneider = 90;
// The number that means "no card".
inline constexpr int NoCard = rules::SimAction::InvalidAction.Value;

// A card is suit * NumRanks + rank.
enum class SimSkatSuitValue { Unknown = -1, Diamonds = 0, Hearts = 1, Spades = 2, Clubs = 3 };
BOOST_DESCRIBE_ENUM(SimSkatSuitValue, Unknown, Diamonds, Hearts, Spades, Clubs)

enum class SimSkatRankValue {
  Unknown = -1,
  Seven = 0,
  Eight = 1,
  Nine = 2,
  Queen = 3,
  King = 4,
  Ten = 5,
  Ace = 6,
  Jack = 7
};
BOOST_DESCRIBE_ENUM(SimSkatRankValue, Unknown, Seven, Eight, Nine, Queen, King, Ten, Ace, Jack)

// A card, or what a player may do instead of playing one.
enum class SimSkatPlayAction {
  Unknown = -1,
  DiamondsSeven = 0,
  DiamondsEight,
  DiamondsNine,
  DiamondsQueen,
  DiamondsKing,
  DiamondsTen,
  DiamondsAce,
  DiamondsJack,
  HeartsSeven,
  HeartsEight,
  HeartsNine,
  HeartsQueen,
  HeartsKing,
  HeartsTen,
  HeartsAce,
  HeartsJack,
  SpadesSeven,
  SpadesEight,
  SpadesNine,
  SpadesQueen,
  SpadesKing,
  SpadesTen,
  SpadesAce,
  SpadesJack,
  ClubsSeven,
  ClubsEight,
  ClubsNine,
  ClubsQueen,
  ClubsKing,
  ClubsTen,
  ClubsAce,
  ClubsJack,
  // A player gives up the remaining tricks, or asks whether he may.
  GiftRest,
  RequestGiftRest,
  AcceptGiftRest,
  DenyGiftRest,
  // The solo player claims all tricks to come.
  RequestRestIsMine,
  AcceptRestIsMine,
  DenyRestIsMine,
  // A defender claims them and shows his cards.
  RequestPlayOpen,
  AcceptPlayOpen,
  DenyPlayOpen
};
BOOST_DESCRIBE_ENUM(SimSkatPlayAction, Unknown, DiamondsSeven, DiamondsEight, DiamondsNine, DiamondsQueen, DiamondsKing,
                    DiamondsTen, DiamondsAce, DiamondsJack, HeartsSeven, HeartsEight, HeartsNine, HeartsQueen,
                    HeartsKing, HeartsTen, HeartsAce, HeartsJack, SpadesSeven, SpadesEight, SpadesNine, SpadesQueen,
                    SpadesKing, SpadesTen, SpadesAce, SpadesJack, ClubsSeven, ClubsEight, ClubsNine, ClubsQueen,
                    ClubsKing, ClubsTen, ClubsAce, ClubsJack, GiftRest, RequestGiftRest, AcceptGiftRest, DenyGiftRest,
                    RequestRestIsMine, AcceptRestIsMine, DenyRestIsMine, RequestPlayOpen, AcceptPlayOpen, DenyPlayOpen)

enum class SimSkatBiddingAction { Unknown = -1, Pass = 42, Bid = 43, Accept = 44 };
BOOST_DESCRIBE_ENUM(SimSkatBiddingAction, Unknown, Pass, Bid, Accept)

// In a Ramsch round: play a Grand from the hand instead, or not.
enum class SimSkatAnnounceGrandHandAction { Unknown = -1, GrandHand = 45, Ramsch = 46 };
BOOST_DESCRIBE_ENUM(SimSkatAnnounceGrandHandAction, Unknown, GrandHand, Ramsch)

// In Ramsch a hand game passes the skat on unseen.
enum class SimSkatAnnounceHandGameAction { Unknown = -1, HandGame = 47, TakeSkat = 48 };
BOOST_DESCRIBE_ENUM(SimSkatAnnounceHandGameAction, Unknown, HandGame, TakeSkat)

enum class SimSkatAnnounceGameTypeAction {
  Unknown = -1,
  DiamondsTrump = 49,
  HeartsTrump = 50,
  SpadesTrump = 51,
  ClubsTrump = 52,
  Grand = 53,
  NullGame = 54,
  // No player announces it: the rules impose it.
  Ramsch = 55
};
BOOST_DESCRIBE_ENUM(SimSkatAnnounceGameTypeAction, Unknown, DiamondsTrump, HeartsTrump, SpadesTrump, ClubsTrump, Grand,
                    NullGame, Ramsch)

// What a player announces, and also the level that a game reaches, in ascending order.
enum class SimSkatAnnounceMultiplierAction {
  Unknown = -1,
  Basic = 56,
  Schneider = 57,
  SchneiderAnnounced = 58,
  Schwarz = 59,
  SchwarzAnnounced = 60,
  Ouvert = 61
};
BOOST_DESCRIBE_ENUM(SimSkatAnnounceMultiplierAction, Unknown, Basic, Schneider, SchneiderAnnounced, Schwarz,
                    SchwarzAnnounced, Ouvert)

enum class SimSkatAnnounceContraReAction { Unknown = -1, PassContra = 62, PassRe = 63, Contra = 64, Re = 65 };
BOOST_DESCRIBE_ENUM(SimSkatAnnounceContraReAction, Unknown, PassContra, PassRe, Contra, Re)

enum class SimSkatTransitionAction { Unknown = -1, Continue = 66 };
BOOST_DESCRIBE_ENUM(SimSkatTransitionAction, Unknown, Continue)

enum class SimSkatPhase {
  Unknown = -1,
  GameStart,
  GameReady,
  RoundStart,
  Deal,
  DealOver,
  Bidding,
  AnnouncingGrandHand,
  RamschStart,
  AnnouncingHandGame,
  AnnouncingDiscardSkat,
  AnnouncingGameType,
  AnnouncingMultiplier,
  AnnouncingContra,
  AnnouncingRe,
  Play,
  PlayTeamGiftRest,
  PlayTeamPlayOpen,
  PlaySoloGiftRest,
  PlaySoloRestIsMine,
  PlayEarlyExit,
  RoundOver,
  GameOver
};
BOOST_DESCRIBE_ENUM(SimSkatPhase, Unknown, GameStart, GameReady, RoundStart, Deal, DealOver, Bidding,
                    AnnouncingGrandHand, RamschStart, AnnouncingHandGame, AnnouncingDiscardSkat, AnnouncingGameType,
                    AnnouncingMultiplier, AnnouncingContra, AnnouncingRe, Play, PlayTeamGiftRest, PlayTeamPlayOpen,
                    PlaySoloGiftRest, PlaySoloRestIsMine, PlayEarlyExit, RoundOver, GameOver)

// Hands are named by position, and the players change positions in each round. The locations after `Trick` exist only
// on an app's table.
enum class SimSkatCardLocation {
  Unknown = -1,
  Deck,
  Forehand,
  Midhand,
  Rearhand,
  Skat,
  Trick,
  LocalPlayerTricks,
  RemotePlayer1Tricks,
  RemotePlayer2Tricks,
  LocalPlayerSkat,
  RemotePlayer1Skat,
  RemotePlayer2Skat,
  PushSkat
};
BOOST_DESCRIBE_ENUM(SimSkatCardLocation, Unknown, Deck, Forehand, Midhand, Rearhand, Skat, Trick, LocalPlayerTricks,
                    RemotePlayer1Tricks, RemotePlayer2Tricks, LocalPlayerSkat, RemotePlayer1Skat, RemotePlayer2Skat,
                    PushSkat)

enum class SimSkatBasicValue { Diamonds = 9, Hearts = 10, Spades = 11, Clubs = 12, Grand = 24, Ouvert = 24 };
enum class SimSkatNullValue { Null = 23, NullHand = 35, NullOuvert = 46, NullHandOuvert = 59 };

// The action for a value of any of the enumerations above.
template <class Action>
constexpr rules::SimAction ToAction(Action action) {
  return {static_cast<int>(action)};
}
template <class Action>
constexpr bool Is(rules::SimAction action, Action wanted) {
  return action.Value == static_cast<int>(wanted);
}

}  // namespace skat
