#pragma once

#include "base/container.h"
#include "interfaces/account_linking.h"
#include "shell/absent/coming_soon.h"

// Places of the lobby that are not open yet: nothing ever happens there.
namespace shell::absent {

class AccountLinkingService final : public interfaces::IAccountLinkingService {
 public:
  void LinkGooglePlay() override { comingSoon.Tell(); }
  void LinkApple() override { comingSoon.Tell(); }
  void LinkFacebook() override { comingSoon.Tell(); }
  void LinkGuestAccountToEmailAndPassword(const std::string&, const std::string&) override {}

 private:
  ComingSoon comingSoon;
};

void InstallAbsentLobbyServices(base::Container& container);

}  // namespace shell::absent
