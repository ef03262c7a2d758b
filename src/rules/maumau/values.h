#pragma once

#include <boost/describe.hpp>

// The numbers by which a Mau Mau match names cards, places, decisions and phases, in the engine and on the wire.
namespace maumau {

enum class SimMauMauRankValue {
  Unknown = -1,
  Two = 0,
  Three = 1,
  Four = 2,
  Five = 3,
  Six = 4,
  Seven = 5,
  Eight = 6,
  Nine = 7,
  Ten = 8,
  Jack = 9,
  Queen = 10,
  King = 11,
  Ace = 12
};
BOOST_DESCRIBE_ENUM(SimMauMauRankValue, Unknown, Two, Three, Four, Five, Six, Seven, Eight, Nine, Ten, Jack, Queen,
                    King, Ace)

enum class SimMauMauSuitValue { Unknown = -1, Diamonds = 0, Hearts = 1, Spades = 2, Clubs = 3 };
BOOST_DESCRIBE_ENUM(SimMauMauSuitValue, Unknown, Diamonds, Hearts, Spades, Clubs)

// Where a card is. `Unknown` for cards that the round is played without.
enum class SimMauMauCardLocation {
  Unknown = -1,
  HandPlayerIndex0 = 0,
  HandPlayerIndex1 = 1,
  HandPlayerIndex2 = 2,
  HandPlayerIndex3 = 3,
  Draw = 4,
  Discard = 5
};
BOOST_DESCRIBE_ENUM(SimMauMauCardLocation, Unknown, HandPlayerIndex0, HandPlayerIndex1, HandPlayerIndex2,
                    HandPlayerIndex3, Draw, Discard)

// Every decision is one number. Playing a card has the number of that card: its rank + 13 x its suit.
enum class SimMauMauPlayAction {
  Unknown = -1,
  // clang-format off
  DiamondsTwo = 0, DiamondsThree, DiamondsFour, DiamondsFive, DiamondsSix, DiamondsSeven, DiamondsEight, DiamondsNine,
  DiamondsTen, DiamondsJack, DiamondsQueen, DiamondsKing, DiamondsAce,
  HeartsTwo, HeartsThree, HeartsFour, HeartsFive, HeartsSix, HeartsSeven, HeartsEight, HeartsNine,
  HeartsTen, HeartsJack, HeartsQueen, HeartsKing, HeartsAce,
  SpadesTwo, SpadesThree, SpadesFour, SpadesFive, SpadesSix, SpadesSeven, SpadesEight, SpadesNine,
  SpadesTen, SpadesJack, SpadesQueen, SpadesKing, SpadesAce,
  ClubsTwo, ClubsThree, ClubsFour, ClubsFive, ClubsSix, ClubsSeven, ClubsEight, ClubsNine,
  ClubsTen, ClubsJack, ClubsQueen, ClubsKing, ClubsAce,
  // clang-format on
  // The player will have one card left after playing the next one.
  AnnounceLastCard = 52,
  DrawCard = 53,
  Pass = 54
};
enum class SimMauMauNominateSuitAction { Unknown = -1, Diamonds = 55, Hearts = 56, Spades = 57, Clubs = 58 };
BOOST_DESCRIBE_ENUM(SimMauMauNominateSuitAction, Unknown, Diamonds, Hearts, Spades, Clubs)

// Confirms what the game shows or what all seats wait for.
enum class SimMauMauTransitionAction { Unknown = -1, Continue = 59 };
BOOST_DESCRIBE_ENUM(SimMauMauTransitionAction, Unknown, Continue)

// Everything that players should see happen is a phase of its own, and so a step.
enum class SimMauMauPhase {
  Unknown = -1,
  GameStart = 0,
  GameReady = 1,
  RoundStart = 2,
  Deal = 3,
  DealOver = 4,
  Play = 5,
  NominateSuit = 6,
  SuitNominated = 7,
  SkipNextPlayer = 8,
  ReverseDirection = 9,
  Draw2Cards = 10,
  DrawCards = 11,
  Reshuffle = 12,
  ReshuffleVisualization = 13,
  ReshuffleOver = 14,
  RoundOver = 15,
  GameOver = 16
};
BOOST_DESCRIBE_ENUM(SimMauMauPhase, Unknown, GameStart, GameReady, RoundStart, Deal, DealOver, Play, NominateSuit,
                    SuitNominated, SkipNextPlayer, ReverseDirection, Draw2Cards, DrawCards, Reshuffle,
                    ReshuffleVisualization, ReshuffleOver, RoundOver, GameOver)

enum class DrawCardReason {
  Invalid = 0,
  // Also when the player could have played one.
  HasNoPlayableCard = 1,
  HasNoDraw2CardsOption = 2,
  ForgotAnnounceLastCard = 3
};
BOOST_DESCRIBE_ENUM(DrawCardReason, Invalid, HasNoPlayableCard, HasNoDraw2CardsOption, ForgotAnnounceLastCard)

struct MauMauGameplayProperties {
  static constexpr int NumCardsToDrawIfHasNoPlayableCard = 1;
  static constexpr int Draw2CardsFactor = 2;
  static constexpr int NumCardsOnHandForAnnounceLastCard = 2;
  static constexpr int NumCardsToDrawIfForgotAnnounceLastCard = 1;
};

}  // namespace maumau
