#include "games/skat/table/skat_table_widgets.h"

#include "games/skat/table/skat_action_buttons.h"
#include "games/skat/table/skat_card_location_container.h"
#include "games/skat/table/skat_hands.h"
#include "games/skat/table/skat_piles.h"
#include "games/skat/table/skat_slots.h"

namespace skat {

void AddSkatTableWidgets(engine::WidgetRegistry& registry) {
  registry.Add<SkatCardLocationContainer>("SkatCardLocationContainer");
  registry.Add<SkatDeckLocation>("SkatDeckLocation");
  registry.Add<SkatLocalPlayerLocation>("SkatLocalPlayerLocation");
  registry.Add<SkatRemotePlayerLocation>("SkatRemotePlayerLocation");
  registry.Add<SkatPositionSlotsLocation>("SkatPositionSlotsLocation");
  registry.Add<SkatPushSkatLocation>("SkatPushSkatLocation");
  registry.Add<SkatTrickLocation>("SkatTrickLocation");
  registry.Add<SkatTrickCollectionLocation>("SkatTrickCollectionLocation");
  registry.Add<TrickPositions>("TrickPositions");
  registry.Add<SkatActionButtonsContainer>("SkatActionButtonsContainer");
  registry.Add<LastTrickWidget>("LastTrickWidget");
}

}  // namespace skat
