#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "rules/random.h"
#include "rules/romme/cards.h"
#include "rules/romme/messages.h"

namespace romme {

// How strictly a rule set binds the players.
struct RoundOptions {
  // Only a player who has laid a meld of his own may add to the melds on the table.
  bool ConstrainExtension = false;
  // A card taken from the discard pile can't be discarded in the same turn.
  bool ConstrainDiscard = false;
  // A joker taken from a meld must be laid down or discarded in the same turn.
  bool ReplaceJokerRule = false;

  static RoundOptions Of(std::string_view ruleSet);
};

// Where the cards are. The top of the draw pile and of the discard pile is the last card.
struct Table {
  RommeCards DrawPile;
  RommeCards DiscardPile;
  std::vector<RommeCards> Hands;
  std::vector<RommeCards> Melds;
};

// What a player does. Cards are named by their ids.
struct Move {
  enum class Kind { Draw, CreateMeld, ExtendMeld, TakeBack, Discard };

  Kind kind = Kind::Draw;
  DrawCardType source = DrawCardType::DrawFromDrawPile;
  // One card, or those of a new meld in its order. Ignored for a draw, which always takes the top card.
  std::vector<int> cardIds = {};
  // Where the card goes, and the joker that it replaces there; -1 for none.
  int meldIndex = -1;
  int position = -1;
  int jokerId = -1;
};

// One round, from the deal to the last discard. It refuses moves that are against the rules.
class Round {
 public:
  Round(Table deal, int firstSeat, RoundOptions roundOptions);

  // Applies a move of the active seat. Returns false, and changes nothing, if the rules forbid it.
  bool Apply(const Move& move);
  // The draw pile has run out for the first time: before the next turn the discard pile becomes a new one.
  bool MustShuffle() const { return !isOver && !hasDrawn && table.DrawPile.empty(); }
  void Shuffle(rules::CoreGameRandom& random);

  const Table& Piles() const { return table; }
  const RommeCards& Hand() const { return table.Hands[static_cast<std::size_t>(activeSeat)]; }
  int SeatCount() const { return static_cast<int>(table.Hands.size()); }
  int ActiveSeat() const { return activeSeat; }
  bool HasDrawn() const { return hasDrawn; }

  const RoundOptions& Options() const { return options; }
  // Whether the active seat may add to melds.
  bool IsExtensionAllowed() const;
  // The drawn card, if it came from the discard pile; -1 if not.
  int CardFromDiscardPile() const { return cardFromDiscardPile; }
  // The jokers that the active seat has taken from melds in this turn and still has to lay down.
  const std::vector<int>& TakenJokers() const { return takenJokers; }
  bool HasSomethingToTakeBack() const { return before.has_value(); }

  bool IsOver() const { return isOver; }
  // -1 until the round is over.
  int Winner() const { return winner; }
  // The winner laid his whole hand down in one turn.
  bool IsHandRummy() const { return isHandRummy; }

 private:
  // What a player can take back in his turn.
  struct Board {
    RommeCards hand;
    std::vector<RommeCards> melds;
    bool hasMeld;
  };

  bool Draw(DrawCardType source);
  bool CreateMeld(const std::vector<int>& cardIds);
  bool ExtendMeld(const Move& move);
  void CountLaidJoker(const RommeCardVo& card);
  bool TakeBack();
  bool Discard(int cardId);
  bool MayDiscard(int cardId) const;
  void Remember();
  void EndWithoutWinner();
  bool IsStuck() const;

  RommeCards& ActiveHand() { return table.Hands[static_cast<std::size_t>(activeSeat)]; }

  Table table;
  RoundOptions options;
  int activeSeat;
  // By seat: has laid a meld in this round.
  std::vector<bool> haveMelds;
  bool wasShuffled = false;

  bool hasDrawn = false;
  std::size_t cardsBeforeTurn = 0;
  int cardFromDiscardPile = -1;
  std::vector<int> takenJokers;
  std::optional<Board> before;

  bool isOver = false;
  int winner = -1;
  bool isHandRummy = false;
};

// The points of the cards; hidden ones count nothing.
int PointsOf(const RommeCards& cards);

}  // namespace romme
