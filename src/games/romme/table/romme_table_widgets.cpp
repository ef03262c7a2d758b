#include "games/romme/table/romme_table_widgets.h"

#include "games/romme/table/interaction_controller.h"
#include "games/romme/table/meld_area_presenter.h"
#include "games/romme/table/piles_presenter.h"

namespace romme {

void AddRommeTableWidgets(engine::WidgetRegistry& registry) {
  registry.Add<RommeCardView>("RommeCardView");
  registry.Add<CardMeldHighlight>("CardMeldHighlight");
  registry.Add<RommeLastCardEffectView>("RommeLastCardEffectView");
  registry.Add<RommePileView>("RommePileView");
  registry.Add<RommeMeldPileView>("RommeMeldPileView");
  registry.Add<RommeLocalPlayerHandPileView>("RommeLocalPlayerHandPileView");
  registry.Add<RommePileLayouterDiscard>("RommePileLayouterDiscard");
  registry.Add<RommePileLayouterMeld>("RommePileLayouterMeld");
  registry.Add<CreateMeldButton>("CreateMeldButton");
  registry.Add<PilesPresenter>("PilesPresenter");
  registry.Add<MeldAreaPresenter>("MeldAreaPresenter");
  registry.Add<InteractionController>("InteractionController");
}

}  // namespace romme
