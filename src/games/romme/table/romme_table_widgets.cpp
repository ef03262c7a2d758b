#include "games/romme/table/romme_table_widgets.h"

#include "games/romme/table/interaction_controller.h"
#include "games/romme/table/meld_area_presenter.h"
#include "games/romme/table/piles_presenter.h"

namespace romme {

void AddRommeTableWidgets(engine::WidgetRegistry& registry) {
  registry.Add<RommeCardView>();
  registry.Add<CardMeldHighlight>();
  registry.Add<RommeLastCardEffectView>();
  registry.Add<RommePileView>();
  registry.Add<RommeMeldPileView>();
  registry.Add<RommeLocalPlayerHandPileView>();
  registry.Add<RommePileLayouterDiscard>();
  registry.Add<RommePileLayouterMeld>();
  registry.Add<CreateMeldButton>();
  registry.Add<PilesPresenter>();
  registry.Add<MeldAreaPresenter>();
  registry.Add<InteractionController>();
}

}  // namespace romme
