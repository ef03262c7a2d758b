#pragma once

#include <filesystem>
#include <string>

namespace base {
class Container;
}

namespace shell {

// Binds the steps of the start, and what all screens share: texts, sounds, colours and timers. The app itself binds
// ISceneHost, ILauncherLoadingScreen, AppStartTime, and AppStateChart, which starts the game.
// `gameFolder` holds the texts that the game words differently. `deviceLocale`: "de_DE.UTF-8".
void InstallShell(base::Container& container, const std::filesystem::path& assetFolder, const std::string& gameFolder,
                  const std::string& deviceLocale);

// Binds the feature flags that a developer forces, and the AppInfoOverlay.
void InstallDeveloperTools(base::Container& container);

}  // namespace shell
