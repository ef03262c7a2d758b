#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "rules/maumau/fake_card_set.h"
#include "rules/maumau/values.h"
#include "rules/random.h"
#include "rules/simulation.h"

namespace maumau {

inline constexpr int NumCardsFullDeck = 52;

// One round: where every card is, who is on the move, and what the latest special cards left behind.
struct SimMauMauRoundData {
  SimMauMauRoundData(int roundIndex, bool isLastRound, int numberOfPlayers, const std::string& gameVariant,
                     std::uint64_t seed, const MauMauFakeCardSetFactory& fakeCardSetFactory);

  std::array<SimMauMauCardLocation, NumCardsFullDeck> CardLocations{};
  int NumCardsDealt = 0;
  rules::SimPlayer CurrentPlayer = rules::SimPlayer::Transition;
  // The seats that act together while the current player is `Simultaneous`.
  std::vector<int> SimultaneousPlayerIndices;
  std::vector<int> Points;
  // Play runs from seat i to seat i - 1.
  bool IsReverseTurnDirection = false;
  // True from the card that changed it until the next player acts.
  bool HasDirectionChanged = false;
  int ReverseDirectionPlayerIndex = rules::SimPlayer::Invalid.Value;
  int SkippedPlayerIndex = rules::SimPlayer::Invalid.Value;
  int NominateSuitPlayerIndex = rules::SimPlayer::Invalid.Value;
  // The wish in force.
  SimMauMauSuitValue LastNominatedSuit = SimMauMauSuitValue::Unknown;
  bool ScoreComplete = false;
  int RoundIndex;
  bool IsLastRound;
  int NumberOfPlayers;
  // How many cards the deal goes through: the hands, the draw pile and the card that opens the discard pile.
  int NumberOfCards;
  std::string GameVariant;
  int DealingPlayerIndex;
  std::vector<int> scores;
  std::vector<int> cardAmounts;
  int TopDiscardCard = rules::SimAction::InvalidAction.Value;
  // Played in a row; the next seat answers with another one or draws twice as many cards.
  int NumberOfStackedDraw2Cards = 0;
  int Draw2CardsPlayerIndex = rules::SimPlayer::Invalid.Value;
  // The latest draw, and how many cards are still owed because the draw pile ran out.
  int CardsToDrawPlayerIndex = rules::SimPlayer::Invalid.Value;
  std::vector<int> DrawnCards;
  maumau::DrawCardReason DrawCardReason = maumau::DrawCardReason::Invalid;
  int NumberOfLeftOverCards = 0;
  std::vector<bool> LastCardAnnouncedList;
  rules::CoreGameRandom random;
  // The fixed deal, or null.
  std::shared_ptr<const FakeSetVo> fakeSet;

  // Adds the cards of a seat in ascending order.
  void CardsAtPlayer(int playerIndex, std::vector<int>& result) const;
  int NumberOfCardsAtLocation(SimMauMauCardLocation location) const;
  int NumberOfCardsAtPlayer(int playerIndex) const;
  bool IsDrawPileEmpty() const { return NumberOfCardsAtLocation(SimMauMauCardLocation::Draw) == 0; }
  // Where the deal puts its card number `dealIndex`, counted from 0.
  SimMauMauCardLocation DealLocation(int dealIndex) const;

  // Choose from the draw pile without moving anything. The generator shuffles the whole pile for every single card, or
  // replays would draw other cards.
  int GetRandomCardFromDeck();
  std::vector<int> GetRandomCardsFromDeck(int count);

  void SetSimultaneousPlayerAll();
  rules::SimPlayer GetNextPlayer() const;
  void SetNextPlayer() { CurrentPlayer = GetNextPlayer(); }
  void ReverseTurnDirection();

  bool HasPlayerAnnouncedLastCard(int playerIndex) const;
  void SetAnnounceLastCard(int playerIndex, bool value);
  void ResetAnnounceLastCard(int playerIndex) { SetAnnounceLastCard(playerIndex, false); }
  void ResetAnnounceLastCards();

  // The cards left in a hand count against its player.
  void CalculateRoundScoreValue();
  const std::vector<int>& RoundScores() const { return scores; }
  const std::vector<int>& RoundCardAmounts() const { return cardAmounts; }
};

}  // namespace maumau
