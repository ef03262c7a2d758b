#pragma once

#include <string>

#include "base/task.h"

namespace interfaces {

// What screens may ask of the app as a whole.
class IAppService {
 public:
  virtual ~IAppService() = default;

  // Throws the game's scene away and starts again from the launcher.
  virtual void ReloadApp() = 0;
  virtual void SignOutAndReloadApp() = 0;
  virtual base::Task<> DeleteAccountAndReloadApp() = 0;

  virtual std::string GetAppVersion() const = 0;
  virtual std::string GetFullAppVersion() const = 0;

  // Call it when the game's start-up is complete: notes the seconds since the last start.
  virtual void MeasureBootTime() = 0;
  virtual float BootTime() const = 0;
  // Seconds since the last start or reload, with two decimals.
  virtual float GetTimeSinceStartup() const = 0;

  // Takes the two settings below from the player's preferences.
  virtual void InitWithUserPrefs() = 0;
  virtual bool BatterySaverEnabled() const = 0;
  virtual void EnableBatterySaver(bool isEnabled) = 0;
  virtual bool VibrationsEnabled() const = 0;
  virtual void EnableVibrations(bool isEnabled) = 0;

  virtual void OpenStorePage() = 0;
  // Asks the player first.
  virtual void RequestQuitGame() = 0;
  virtual void QuitGame() = 0;
};

}  // namespace interfaces
