#pragma once

#include "games/maumau/screens/seat_marks.h"
#include "games/maumau/table/maumau_piles.h"
#include "match/screen/turn_seat_presenter.h"

namespace maumau {

// A player at a table of Mau Mau: also how many cards he holds, and what has happened to him.
class MauMauCoreGamePlayerPresenter final : public match::TurnSeatPresenter {
 public:
  void Init(int seat, const MauMauClientDataModel& model, const match::MatchModel& matchModel);
  void Reset(const shared::PublicProfile* publicProfile) override;

 private:
  static constexpr double PenaltyDelay = 0.3;
  using Messages = MauMauCoreGameMessages;

  // The table is full of things to tap, and turns are short.
  bool OpensProfiles() const override { return false; }
  void InitOpponent();
  void OnCurrentPlayerChanged(const Messages::CurrentPlayerChanged& message);
  void OnPlayerActionSent(const Messages::PlayerActionSent& message);
  void ShowCardAmount(int cards);
  void ShowReceivedPenalty(MauMauGameAction action);

  engine::Child<maumau::LastCardIndicatorWidget> LastCardIndicatorWidget;
  // Of the local player.
  engine::OptionalChild<maumau::PenaltyPointsIndicatorWidget> PenaltyPointsIndicatorWidget;
  // Of all others.
  engine::OptionalChild<maumau::GamePhaseIndicatorWidget> GamePhaseIndicatorWidget;
  engine::OptionalChild<maumau::NominateSuitIndicatorWidget> NominateSuitIndicatorWidget;
  engine::OptionalChild<MauMauDeckView> Cards;
  engine::OptionalChild<engine::Text> CardAmount;
  engine::Child<engine::ClipPlayer> PenaltyPlayer;
  engine::Child<engine::Text> PenaltyText;
  BOOST_DESCRIBE_CLASS(MauMauCoreGamePlayerPresenter, (match::TurnSeatPresenter), (), (),
                       (LastCardIndicatorWidget, PenaltyPointsIndicatorWidget, GamePhaseIndicatorWidget,
                        NominateSuitIndicatorWidget, Cards, CardAmount, PenaltyPlayer, PenaltyText))

  bool isLocalPlayer = false;
};

}  // namespace maumau
