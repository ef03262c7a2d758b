#pragma once

#include <functional>
#include <optional>

#include "base/time.h"
#include "foundation/ui_data.h"
#include "games/maumau/model/maumau_core_game_messages.h"

// What the popups of a match are opened with.
namespace maumau {

// The scores are shown during the match too; then nothing waits for the player to continue.
struct RoundResultPopupUiData : foundation::IUiData {
  std::shared_ptr<const MauMauClientDataModel> ClientDataModel;
  std::shared_ptr<match::MatchModel> MatchModel;
  // How long the player has to continue.
  std::optional<base::Duration> TimeToClose;
  std::function<void()> PressedContinueAction;
};

struct NominateSuitPopupUiData : foundation::IUiData {};

struct MauMauCoreGameActionPopupUiData : foundation::IUiData {
  MauMauGameAction GameAction = MauMauGameAction::NoAction;
  std::string TitleText;
};

}  // namespace maumau
