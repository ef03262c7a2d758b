#include "games/skat/table/skat_table_widgets.h"

#include "games/skat/table/skat_action_buttons.h"
#include "games/skat/table/skat_card_location_container.h"
#include "games/skat/table/skat_hands.h"
#include "games/skat/table/skat_piles.h"
#include "games/skat/table/skat_slots.h"

namespace skat {

void AddSkatTableWidgets(engine::WidgetRegistry& registry) {
  registry.Add<SkatCardLocationContainer>();
  registry.Add<SkatDeckLocation>();
  registry.Add<SkatLocalPlayerLocation>();
  registry.Add<SkatRemotePlayerLocation>();
  registry.Add<SkatPositionSlotsLocation>();
  registry.Add<SkatPushSkatLocation>();
  registry.Add<SkatTrickLocation>();
  registry.Add<SkatTrickCollectionLocation>();
  registry.Add<TrickPositions>();
  registry.Add<SkatActionButtonsContainer>();
  registry.Add<LastTrickWidget>();
}

}  // namespace skat
