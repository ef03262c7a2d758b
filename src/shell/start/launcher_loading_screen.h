#pragma once

namespace shell {

// The picture on the screen before there is any view.
class ILauncherLoadingScreen {
 public:
  virtual ~ILauncherLoadingScreen() = default;
  virtual void Destroy() = 0;
};

}  // namespace shell
