#pragma once

#include "base/random.h"
#include "base/task.h"
#include "engine/motion/animator.h"
#include "games/skat/model/skat_core_game_messages.h"
#include "games/skat/skat_ids.h"
#include "match/cards/card_location.h"

namespace skat {

// The stack that cards are dealt from. Its cards are hidden: one picture stands for all of them.
class SkatDeckLocation final : public match::CardLocation {
 public:
  void AddCard(match::CardView& card, bool instant, bool playSound) override;
  match::CardView* RemoveCard(int id, bool instant) override;
  std::vector<match::CardView*> RemoveAllCards() override;
  void RefreshDeckAsset(const interfaces::DeckSprites& sprites) override;

 private:
  void OnCreated() override;
  void CardAtFinalPosition(match::CardView& card) override;
  void RefreshDeckView() { DeckView->SetActive(!cardViews.empty()); }

  engine::Child<engine::Node> DeckView;
  engine::Children<engine::Image> CardImage, CardShadowImage;
  engine::Child<engine::ClipPlayer> ShufflePlayer;
  BOOST_DESCRIBE_CLASS(SkatDeckLocation, (), (), (), (DeckView, CardImage, CardShadowImage, ShufflePlayer))

  base::Inject<SkatAudioCatalog> skatAudioCatalog;
  base::Inject<foundation::IMessageBus> messageBus;
};

// The tricks of a player. They vanish when they have reached him.
class SkatTrickCollectionLocation final : public match::CardLocation {
  void CardAtFinalPosition(match::CardView& card) override;
};

// One way to lay the three cards of a trick: the nodes "Position1" to "Position3", the local player's first.
class TrickPositions final : public engine::Component {
 public:
  engine::Children<engine::Node> Position;

 private:
  BOOST_DESCRIBE_CLASS(TrickPositions, (), (Position), (), ())
};

// The trick in the middle of the table. A full one lies there long enough to be read, then it goes to its winner.
class SkatTrickLocation final : public match::CardLocation {
 public:
  void AddCard(match::CardView& card, bool instant, bool playSound) override;
  std::vector<match::CardView*> RemoveAllCards() override;
  void SetClearTargetLocation(SimSkatCardLocation target, bool hasLocalPlayerWon, bool instant);

 private:
  static constexpr double MaxTrickShowTime = 1.1;

  void OnCreated() override;
  engine::Node& GetCardContainer(const match::CardView& card) override;
  void PositionCard(match::CardView& card, float duration) override;
  base::Routine RemoveTrickLater();
  void RemoveTrick(bool instant);

  void ChooseLayout();

  engine::Children<TrickPositions> Layout;
  BOOST_DESCRIBE_CLASS(SkatTrickLocation, (), (), (), (Layout))

  // Random, so that tricks don't all look alike.
  std::size_t layoutInUse = 0;
  base::Random random;
  int localPlayerIndex = 0;
  int numberOfPlayers = NumPlayers;
  SimSkatCardLocation clearTargetLocation = SimSkatCardLocation::Unknown;
  bool localPlayerWonTrick = false;
  base::Routine removal;
  base::Inject<SkatAudioCatalog> skatAudioCatalog;
  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace skat
