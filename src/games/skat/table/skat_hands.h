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
  // Of the skat, under the finger.
  const match::CardView* FindTouchedSkatCard() const;
  int GetTapLocation() const override { return static_cast<int>(SimSkatCardLocation::Trick); }
  // Two neighbours are laid aside with two quick taps: the second card slides to where the first one was.
  double GetDoubleClickTime() const override { return cardsLowered ? 0.28 : LocalHandLocation::GetDoubleClickTime(); }

  void SortFor(GameType gameType);
  void RefreshLegalActions(const SkatLocalModel& model);
  // Popups take the room above.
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

  // open-step="44": from one open card to the next. grows-left="true": the row ends at its node.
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
