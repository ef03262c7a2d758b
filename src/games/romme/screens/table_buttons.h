#pragma once

#include "games/romme/model/romme_core_game_messages.h"
#include "games/romme/table/romme_piles_manager.h"
#include "match/screen/round_result_button.h"

// The buttons beside the cards.
namespace romme {

// Takes back what the player has laid down in this turn.
class RommeRevokeButtonPresenter final : public foundation::UiChildPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void SetRevokeButtonActive(bool isActive);

  engine::Child<shell::GenericButton> Button;
  base::Inject<foundation::IMessageBus> messageBus;
  // There is no way back in the lesson.
  bool preventRevokingPermanently = false;
  BOOST_DESCRIBE_CLASS(RommeRevokeButtonPresenter, (foundation::UiChildPresenter), (), (), (Button))
};

// Opens the scores, if there are several rounds.
class RommeRoundResultButtonPresenter final : public match::RoundResultButtonPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override;

  base::Inject<foundation::IMessageBus> messageBus;
  BOOST_DESCRIBE_CLASS(RommeRoundResultButtonPresenter, (match::RoundResultButtonPresenter), (), (), ())
};

// Sorts the hand by sets and by runs in turn, and names what comes next.
class RommeSortButtonPresenter final : public foundation::UiChildPresenter {
  void OnLoaded() override;
  void OnBeforeOpen() override;
  void Sort();
  void SetNextSort(bool bySequence);

  engine::Child<shell::GenericButton> Button;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<RommePilesManager> pilesManager;
  bool isSortBySequence = false;
  BOOST_DESCRIBE_CLASS(RommeSortButtonPresenter, (foundation::UiChildPresenter), (), (), (Button))
};

}  // namespace romme
