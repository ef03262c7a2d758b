#pragma once

#include "engine/motion/tween.h"
#include "foundation/ui_presenter.h"
#include "interfaces/audio.h"
#include "match/piles/piles_manager.h"

namespace match {

// Has all fixed piles of a table below its node, and the cards that lie there. Each game deals them in its own way.
class PilesPresenter : public foundation::UiChildPresenter {
 protected:
  explicit PilesPresenter(int amountOfCards) : cardsInGame(amountOfCards) {}

  void OnBeforeOpen() override;
  void OnClosed() override;

  // The card that is dealt first comes to lie on top.
  void GatherCards(const std::vector<PileCardView*>& inOrderOfDeal, PileView* pile);

  // The moves of a deal that still wait. They end with the table, and with the next deal.
  engine::Tween dealingSequence;
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<interfaces::IAudioService> audioService;

 private:
  // While the players are searched for: all at once would be seen in the first deal.
  base::Routine MakeCards();

  const int cardsInGame;
  // The piles that this table has made known.
  std::vector<PileView*> registeredPiles;
  base::Inject<PilesManager> tablePiles;
  base::Inject<CardViewFactory> tableCards;
  BOOST_DESCRIBE_CLASS(PilesPresenter, (foundation::UiChildPresenter), (), (), ())
};

}  // namespace match
