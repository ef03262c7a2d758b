#pragma once

#include "games/skat/model/skat_core_game_messages.h"
#include "match/cards/local_hand_location.h"

namespace skat {

// The player's own hand. What he plays goes over the bus to the match, which decides and moves the card.
class SkatLocalPlayerLocation final : public match::LocalHandLocation {
 public:
  void OnTouchEnded(const engine::PointerEvent& event) override;

 private:
  using GameType = SimSkatAnnounceGameTypeAction;

  void OnCreated() override;
  void SetCardDefaultValues(match::CardView& card) override;
  void PositionCard(match::CardView& card, float duration) override;
  void PlayCard(int id, int location) override;
  // The card of the skat that is nearer to the finger; null while a place is free, or if the finger is far away.
  const match::CardView* FindSkatCardToReplace() const;
  int GetTapLocation() const override { return static_cast<int>(SimSkatCardLocation::Trick); }
  // Short while he discards: two quick taps mean two neighbours, since the second card slides to where the first was.
  double GetDoubleClickTime() const override { return cardsLowered ? 0.28 : LocalHandLocation::GetDoubleClickTime(); }

  void SortFor(GameType gameType);
  void RefreshLegalActions(const SkatLocalModel& model);
  // Moves the hand down while a popup needs the room above it.
  void ShiftCards(bool up);

  engine::Vec2 finger;
  // What the hand is sorted for.
  GameType gameType = GameType::Unknown;
  bool cardsLowered = false;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(SkatLocalPlayerLocation, (match::LocalHandLocation), (), (), ())
};

// The hand of another player: a fan of backs, or a row of cards that he plays openly.
class SkatRemotePlayerLocation final : public match::HandLocation {
 public:
  void UpdateCards(float duration) override;

  // open-step="44": the distance between open cards. grows-left="true": the row ends at its node.
  void Configure(engine::Attributes& attributes);

 private:
  void OnCreated() override;
  void UpdateCardsStraight(float duration);

  SimSkatAnnounceGameTypeAction lastSortType = SimSkatAnnounceGameTypeAction::Unknown;
  float faceUpCardOffsetX = 0;
  bool growsLeft = false;
  engine::Child<engine::Node> CardContainerFaceUpCards;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(SkatRemotePlayerLocation, (match::HandLocation), (), (), (CardContainerFaceUpCards))
};

}  // namespace skat
