#pragma once

#include <functional>
#include <string>
#include <vector>

#include "foundation/ui_data.h"
#include "shared/design/item.h"
#include "shared/design/profile.h"
#include "statechart/fsm.h"

// What the start-up flow passes to its screens.
namespace interfaces {

// The ways to sign in, as events of the flow that waits for the player's choice.
struct AuthenticationScreenUiData : foundation::IUiData {
  statechart::IFsmEvent* SignInAsGuestEvent = nullptr;
  statechart::IFsmEvent* SignInWithGooglePlayEvent = nullptr;
  statechart::IFsmEvent* SignInWithAppleEvent = nullptr;
  statechart::IFsmEvent* SignInWithFacebookEvent = nullptr;
};

struct AgeVerificationScreenUiData : foundation::IUiData {
  std::function<void()> CompleteAction;
};

struct AccountBannedPopupUiData : foundation::IUiData {
  std::string UserId;
};

struct AccountDeletedPopupUiData : foundation::IUiData {
  bool RestorePossible = false;
};

// Two accounts, of which the player keeps one.
struct AccountLinkingPopupUiData : foundation::IUiData {
  struct AccountData {
    shared::PublicProfile PublicProfile;
    std::vector<shared::Item> Inventory;
    std::function<void()> LinkCallback;
  };
  AccountData CurrentAccountData;
  AccountData OtherAccountData;
};

}  // namespace interfaces
