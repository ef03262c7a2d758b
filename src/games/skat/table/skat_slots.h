#pragma once

#include "games/skat/model/skat_core_game_messages.h"
#include "match/cards/card_drag.h"
#include "match/cards/card_location.h"

namespace skat {

// A place with room for some cards side by side: the nodes "Slot1", "Slot2" and so on.
class SkatPositionSlotsLocation : public match::CardLocation {
 public:
  match::CardView* RemoveCard(int id, bool instant) override;

 protected:
  // The first free slot.
  engine::Node& GetCardContainer(const match::CardView&) override;
  void CardAtFinalPosition(match::CardView& card) override { card.SetInteractable(true); }
  const interfaces::AudioClipDefinition& GetAddCardClip() const override { return audioCatalog->CardThrowOut; }

 private:
  engine::Children<engine::Node> Slot;
  BOOST_DESCRIBE_CLASS(SkatPositionSlotsLocation, (), (), (), (Slot))
};

// Where the player lays the two cards that he discards. A tap takes one back, and so does dragging it away.
class SkatPushSkatLocation final : public SkatPositionSlotsLocation, public match::TouchTarget {
 public:
  match::CardView* RemoveCard(int id, bool instant) override;
  std::vector<match::CardView*> RemoveAllCards() override;

  void OnTouchBegan(const engine::PointerEvent& event) override;
  void OnTouchMoved(const engine::PointerEvent& event) override;
  void OnTouchEnded(const engine::PointerEvent& event) override;

 private:
  using GameType = SimSkatAnnounceGameTypeAction;

  void OnCreated() override;
  void SetCardDefaultValues(match::CardView& card) override;
  void RefreshLegalActions(const SkatLocalModel& model);
  match::CardView* FindTouched(const engine::PointerEvent& event) const;
  void StopDragCard();

  engine::Child<engine::Node> PreviewOutlines, PushSkatDropZone;
  BOOST_DESCRIBE_CLASS(SkatPushSkatLocation, (SkatPositionSlotsLocation), (), (), (PreviewOutlines, PushSkatDropZone))

  bool isMyTurn = false;
  // The player's hand in this round.
  SimSkatCardLocation localPlayerHandLocation = SimSkatCardLocation::Unknown;
  GameType gameType = GameType::Unknown;
  match::CardDrag drag{*this};
  double touchBegan = 0;
  // Only compared, never dereferenced: the card may be gone.
  const match::CardView* touchedCard = nullptr;
  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace skat
