#pragma once

#include "statechart/fsm.h"

namespace shell {

// The parts of the app's start. Each draws itself into the state that it is given.

class IBootState {
 public:
  virtual ~IBootState() = default;
  virtual void SetupStateChart(const statechart::FsmCreateArgs& args) = 0;
};

class IAuthenticationState {
 public:
  virtual ~IAuthenticationState() = default;
  virtual void SetupStateChart(const statechart::FsmCreateArgs& args) = 0;
};

class ILoginState {
 public:
  virtual ~ILoginState() = default;
  virtual void SetupStateChart(const statechart::FsmCreateArgs& args) = 0;
};

// When a player has to choose how to sign in.
struct BootSettings {
  bool ShowAuthenticationScreenForNewUsers = true;
  bool ShowAuthenticationScreenForAnonymousUser = false;
};

// The picture that stands on the screen before there is any view.
class ILauncherLoadingScreen {
 public:
  virtual ~ILauncherLoadingScreen() = default;
  virtual void Destroy() = 0;
};

}  // namespace shell
