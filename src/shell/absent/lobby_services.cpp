#include "shell/absent/lobby_services.h"

namespace shell::absent {

void InstallAbsentLobbyServices(base::Container& container) {
  container.Single<AccountLinkingService, interfaces::IAccountLinkingService>();
}

}  // namespace shell::absent
