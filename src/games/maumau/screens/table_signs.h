#pragma once

#include "foundation/ui_presenter.h"
#include "games/maumau/screens/seat_marks.h"
#include "match/screen/player_profiles.h"
#include "match/screen/round_result_button.h"
#include "shell/texts/localization.h"

// What the middle of the table shows beside the cards. These live as long as the screen, through all its matches.
namespace maumau {

// Shows which way round the turns go, between the deal and the end of the round.
class DirectionIndicatorWidget final : public foundation::UiChildPresenter {
  void OnLoaded() override;
  void Reset();

  engine::Child<engine::Animator> Animator;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(DirectionIndicatorWidget, (foundation::UiChildPresenter), (), (), (Animator))
};

// The wish in force, or how many cards are to be drawn.
class MauMauCoreGameActionIndicatorPresenter final : public foundation::UiChildPresenter {
  void OnBeforeOpen() override;

  engine::Child<match::TableMark> Indicator;
  engine::Child<GameActionSign> Sign;
  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(MauMauCoreGameActionIndicatorPresenter, (foundation::UiChildPresenter), (), (),
                       (Indicator, Sign))
};

// Announces which player has forgotten to call his last card.
class MauMauCoreGameAlertTextWidget final : public foundation::UiChildPresenter {
  static constexpr double MinOpenTime = 5;

  void OnBeforeOpen() override;
  void ShowWho(int seat);

  engine::Child<match::TableMark> Indicator;
  engine::Child<engine::Text> MessageTextfield;
  BOOST_DESCRIBE_CLASS(MauMauCoreGameAlertTextWidget, (foundation::UiChildPresenter), (), (),
                       (Indicator, MessageTextfield))

  std::shared_ptr<match::MatchModel> matchModel;
  int localSeat = -1;
  match::PlayerProfiles profiles;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<shell::L10N> l10n;
};

// Shows which round is being played, and opens the scores.
class MauMauRoundResultButtonPresenter final : public match::RoundResultButtonPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void ShowRound(const MauMauClientDataModel& model) {
    RoundResultButtonPresenter::ShowRound(model.RoundIndex, model.NumberOfRounds);
  }

  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(MauMauRoundResultButtonPresenter, (match::RoundResultButtonPresenter), (), (), ())
};

}  // namespace maumau
