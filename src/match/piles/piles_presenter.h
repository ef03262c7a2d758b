#pragma once

#include "engine/motion/tween.h"
#include "foundation/ui_presenter.h"
#include "interfaces/audio.h"
#include "match/piles/piles_manager.h"

namespace match {

// Registers the fixed piles below its node, and makes the cards. Each game deals them in its own way.
class PilesPresenter : public foundation::UiChildPresenter {
 protected:
  explicit PilesPresenter(int amountOfCards) : cardsInGame(amountOfCards) {}

  void OnBeforeOpen() override;
  void OnClosed() override;

  // Puts the card that is dealt first on top.
  void GatherCards(const std::vector<PileCardView*>& inOrderOfDeal, PileView* pile);

  // The moves of a deal that are still to come. Killed when the table closes, and by the next deal.
  engine::Tween dealingSequence;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::IAudioService> audioService;

 private:
  // Makes a few cards per frame during the search for players, so that the first deal doesn't stutter.
  base::Routine MakeCards();

  const int cardsInGame;
  // The piles that this table has registered.
  std::vector<PileView*> registeredPiles;
  base::Inject<PilesManager> tablePiles;
  base::Inject<CardViewFactory> tableCards;
  BOOST_DESCRIBE_CLASS(PilesPresenter, (foundation::UiChildPresenter), (), (), ())
};

}  // namespace match
