#pragma once

#include "base/random.h"
#include "base/task.h"
#include "engine/motion/animator.h"
#include "foundation/ui_presenter.h"
#include "games/maumau/maumau_ids.h"
#include "games/maumau/model/maumau_core_game_messages.h"
#include "match/cards/card_location.h"

namespace maumau {

// The pile to draw from. Its cards are hidden: one picture stands for all of them.
class MauMauDrawLocation final : public match::CardLocation {
 public:
  // Forgets which card it is: nobody knows what lies there.
  void AddCard(match::CardView& card, bool instant, bool playSound) override;

 private:
  void OnCreated() override { ForceUpsideDown = true; }
  void CardAtFinalPosition(match::CardView& card) override;
};

// The played cards, a little askew. If the local player has announced his last card, it flies high.
class MauMauDiscardCardLocation final : public match::CardLocation {
 public:
  static constexpr float PositionRandomOffset = 5;
  static constexpr float RotationRandomOffset = 5;

  void AddCard(match::CardView& card, bool instant, bool playSound) override;
  void KeepOnly(match::CardView& card);
  void LiftLowestCard(bool lift);

 private:
  engine::Node& GetCardContainer(const match::CardView&) override { return *CardContainer; }
  void PositionCard(match::CardView& card, float duration) override;
  void CardAtFinalPosition(match::CardView& card) override;

  engine::Child<engine::Node> CardContainer;
  BOOST_DESCRIBE_CLASS(MauMauDiscardCardLocation, (), (), (), (CardContainer))

  base::Random random;
};

// A picture of some stacked card backs.
class MauMauDeckView final : public engine::Component {
 public:
  void SetNumberOfCards(int cards);
  // cards-per-back="6": the pile has one back for every six cards.
  void Configure(engine::Attributes& attributes);

 private:
  void OnFirstFrame() override;
  void RefreshDeckAsset();

  int cardsPerBack = 1;
  engine::Children<engine::Image> CardImage, CardShadowImage;
  BOOST_DESCRIBE_CLASS(MauMauDeckView, (), (), (), (CardImage, CardShadowImage))
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::ICardSpritesService> cardSpritesService;
};

// The middle of the table: shuffles before each round, and makes a new draw pile when the old one has run out. The
// cards belong to their new place at once; only the animation takes time.
class MauMauCenterCardsPresenter final : public foundation::UiChildPresenter {
 private:
  using Messages = MauMauCoreGameMessages;

  void OnBeforeOpen() override;
  void OnRoundStarted(const Messages::RoundStarted& message);
  void OnReshuffle(const Messages::Reshuffle& message);
  void OnNumberOfCardsOnDrawPileChanged(const Messages::NumberOfCardsOnDrawPileChanged& message);
  void MoveDiscardedCards(int topCardId, bool instant);
  base::Routine ShowReshuffle();
  void EndReshuffle();
  void ShowShuffle();

  engine::Child<MauMauDrawLocation> Draw;
  engine::Child<MauMauDiscardCardLocation> Discard;
  engine::Child<MauMauDeckView> DeckView;
  engine::Child<engine::ClipPlayer> ShufflePlayer;
  BOOST_DESCRIBE_CLASS(MauMauCenterCardsPresenter, (foundation::UiChildPresenter), (), (),
                       (Draw, Discard, DeckView, ShufflePlayer))

  int amountCardsOnDrawpile = 0;
  base::Routine reshuffling;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::IAudioService> audioService;
  base::Inject<MauMauAudioCatalog> audioCatalog;
};

}  // namespace maumau
