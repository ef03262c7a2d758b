#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/task.h"
#include "foundation/message_bus.h"
#include "foundation/ui_data.h"
#include "shared/domains/trophies.h"

namespace interfaces {

struct TrophyCollectionMessages {
  // The player's cups have changed.
  struct Updated : foundation::IBusMessage {};
};

// A cup that has grown, and that the player hasn't been told of yet.
struct PendingTrophyRankUp {
  std::string TrophyId;
  int OldRank = 0;
  int NewRank = 0;
  bool operator==(const PendingTrophyRankUp&) const = default;
};

struct TournamentTrophyRankUpPopupUiData : foundation::IUiData {
  PendingTrophyRankUp PendingVipRankUp;
  bool ShowInfoText = false;
};

// The cups on the player's shelf.
class ITrophyCollectionService {
 public:
  virtual ~ITrophyCollectionService() = default;
  virtual base::Task<> StartService() = 0;
  // Null when the design has no such cup.
  virtual const shared::TrophyDefinition* GetTrophyDefinition(const std::string& trophyId) const = 0;
  virtual std::vector<shared::TrophyDefinition> GetTrophyDefinitionsByCollectionId(
      const std::string& collectionId) const = 0;
  // Null when the player has never won anything for it.
  virtual const shared::TrophyProgress* GetMyTrophyProgress(const std::string& trophyId) const = 0;
  virtual base::Task<std::optional<shared::TrophyCollectionProgress>> GetTrophyCollectionProgressForUser(
      std::string userId) = 0;
  // Celebrates the cups that have grown, one after the other; ends when the last popup is closed.
  virtual base::Task<> CheckPendingTrophyRankUps(bool showInfoText) = 0;
};

}  // namespace interfaces
