#pragma once

#include <functional>
#include <string>

#include "base/task.h"
#include "foundation/message_bus.h"
#include "foundation/ui_data.h"
#include "shared/design/competitions.h"
#include "shared/domains/tournaments.h"

namespace interfaces {

struct TournamentMessages {
  // One began, ended or changed.
  struct TournamentUpdated : foundation::IBusMessage {};
};

struct TournamentScreenUiData : foundation::IUiData {
  bool OpenedAfterFinishedGame = false;
  std::string Referrer;
};

// Series of matches with a prize at the end.
class ITournamentsService {
 public:
  virtual ~ITournamentsService() = default;
  virtual base::Task<> StartService() = 0;
  // Tells the player how his tournaments ended.
  virtual base::Task<> CheckPendingTournamentRewards() = 0;
  virtual void OpenTournamentScreen(bool openedAfterFinishedGame, const std::string& referrer) = 0;
  // The player level from which on there are tournaments.
  virtual int GetFeatureUnlockLevel() const = 0;
  // Null when there is no such tournament, or none any more.
  virtual const shared::Tournament* GetTournament(const std::string& tournamentId) const = 0;
};

}  // namespace interfaces
