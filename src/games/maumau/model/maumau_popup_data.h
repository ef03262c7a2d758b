#pragma once

#include "foundation/ui_data.h"
#include "games/maumau/model/maumau_core_game_messages.h"

// What the popups of a match are opened with.
namespace maumau {

struct NominateSuitPopupUiData : foundation::IUiData {};

struct MauMauCoreGameActionPopupUiData : foundation::IUiData {
  MauMauGameAction GameAction = MauMauGameAction::NoAction;
  std::string TitleText;
};

}  // namespace maumau
