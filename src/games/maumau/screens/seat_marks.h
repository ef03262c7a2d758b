#pragma once

#include "engine/motion/tween.h"
#include "engine/widgets/image.h"
#include "engine/widgets/text.h"
#include "games/maumau/model/maumau_core_game_messages.h"
#include "match/widgets/table_mark.h"
#include "meta_ui/widgets/suit_icon_widget.h"

// Signs beside a seat that show what a card or a rule has done to its player. Each listens only while he sits there.
namespace maumau {

// A sign of the game: a picture, or a suit of the player's deck.
class GameActionSign final : public engine::Component {
 public:
  void SetAction(MauMauGameAction action);

 private:
  engine::Child<engine::Image> GameActionImage;
  engine::Child<meta_ui::SuitIconWidget> SuitIconWidget;
  BOOST_DESCRIBE_CLASS(GameActionSign, (), (), (), (GameActionImage, SuitIconWidget))
};

// He misses his turn or has to draw.
class GamePhaseIndicatorWidget final : public match::TableMark {
 public:
  void Init(base::Owner& whileSeated, int playerIndex);

 private:
  static constexpr double MinOpenTime = 2;

  template <class Message>
  void ListenTo(base::Owner& whileSeated, int playerIndex);

  engine::Child<GameActionSign> Sign;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(GamePhaseIndicatorWidget, (match::TableMark), (), (), (Sign))
};

// He is choosing a suit.
class NominateSuitIndicatorWidget final : public match::TableMark {
 public:
  void Init(base::Owner& whileSeated, int playerIndex);

 private:
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(NominateSuitIndicatorWidget, (match::TableMark), (), (), ())
};

// He has called his last card.
class LastCardIndicatorWidget final : public match::TableMark {
 public:
  void Init(base::Owner& whileSeated, int playerIndex);

 private:
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(LastCardIndicatorWidget, (match::TableMark), (), (), ())
};

// What the local player's cards would cost him now.
class PenaltyPointsIndicatorWidget final : public engine::Component {
 public:
  void Init(base::Owner& whileSeated);
  // For an empty hand.
  void Reset();

 private:
  static constexpr float CountTime = 0.4f;

  void CountTo(int penalty);
  void ShowPenalty(float penalty);

  float currentPenalty = 0;
  int targetPenalty = 0;
  engine::Tween counting;
  engine::Child<engine::Text> PenaltyPointsText;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(PenaltyPointsIndicatorWidget, (), (), (), (PenaltyPointsText))
};

}  // namespace maumau
