#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "base/time.h"
#include "foundation/ui_data.h"
#include "games/skat/model/skat_core_game_model.h"
#include "shared/design/profile.h"
#include "shared/domains/matchmaking.h"

namespace match {
class MatchModel;
}

// What the screens of a match are opened with. They live as long as the match, and so do the models that they show.
namespace skat {

struct AnnouncePopupUiData : foundation::IUiData {
  const skat::SkatCoreGameModel* SkatCoreGameModel = nullptr;
  std::function<void(SimSkatAnnounceGameTypeAction, SimSkatAnnounceMultiplierAction)> AnnounceAction;
  base::Duration TimeToClose{};
};

struct DiscardSkatPopupUiData : foundation::IUiData {
  std::string HeaderText;
  std::string MessageText;
  const skat::SkatCoreGameModel* SkatCoreGameModel = nullptr;
  std::function<void()> DiscardAction;
  base::Duration TimeToClose{};
};

struct RoundResultPopupUiData : foundation::IUiData {
  const SkatCoreGameModel* Model = nullptr;
  const match::MatchModel* MatchModel = nullptr;
  std::optional<base::TimePoint> TimeToClose;
  std::function<void()> PressedContinueAction;
};

// The scores so far are shown during the match too; then nothing waits for the player to continue.
struct FinalScorePopupUiData : foundation::IUiData {
  const skat::SkatLocalModel* SkatLocalModel = nullptr;
  shared::Ticket Ticket;
  std::map<std::string, shared::PublicProfile> PublicProfiles;
  std::function<void()> PressedContinueAction;
};

struct RamschStartPopupUiData : foundation::IUiData {
  bool AllPassedInBiddingPhase = false;
  std::optional<base::TimePoint> TimeToClose;
  std::function<void()> PressedContinueAction;
};

}  // namespace skat
