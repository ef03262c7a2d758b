#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "base/time.h"
#include "foundation/ui_data.h"
#include "games/skat/model/skat_core_game_model.h"
#include "match/connection/match_model.h"
#include "shared/design/profile.h"
#include "shared/domains/matchmaking.h"

// What the screens of a match are opened with.
namespace skat {

struct AnnouncePopupUiData : foundation::IUiData {
  std::shared_ptr<const skat::SkatCoreGameModel> SkatCoreGameModel;
  std::function<void(SimSkatAnnounceGameTypeAction, SimSkatAnnounceMultiplierAction)> AnnounceAction;
  base::Duration TimeToClose{};
};

struct DiscardSkatPopupUiData : foundation::IUiData {
  std::string HeaderText;
  std::string MessageText;
  std::shared_ptr<const skat::SkatCoreGameModel> SkatCoreGameModel;
  std::function<void()> DiscardAction;
  base::Duration TimeToClose{};
};

struct RoundResultPopupUiData : foundation::IUiData {
  std::shared_ptr<const SkatCoreGameModel> Model;
  std::shared_ptr<match::MatchModel> MatchModel;
  std::optional<base::TimePoint> TimeToClose;
  std::function<void()> PressedContinueAction;
};

// Also opened during the match, for the scores so far. Then there is nothing to continue.
struct FinalScorePopupUiData : foundation::IUiData {
  std::shared_ptr<const skat::SkatLocalModel> SkatLocalModel;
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
