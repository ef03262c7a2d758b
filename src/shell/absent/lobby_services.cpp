#include "shell/absent/lobby_services.h"

namespace shell::absent {

void InstallAbsentLobbyServices(base::Container& container) {
  container.Single<TournamentsService, interfaces::ITournamentsService>();
  container.Single<TrophyCollectionService, interfaces::ITrophyCollectionService>();
  container.Single<MissionsService, interfaces::IMissionsService>();
  container.Single<AccountLinkingService, interfaces::IAccountLinkingService>();
  container.Single<HelpshiftService, interfaces::IHelpshiftService>();
}

}  // namespace shell::absent
