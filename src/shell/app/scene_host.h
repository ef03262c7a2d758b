#pragma once

namespace shell {

// Holds the game's scene with all its services, and can reload it.
class ISceneHost {
 public:
  virtual ~ISceneHost() = default;
  // Throws the scene away at the end of the frame and starts again from the launcher.
  virtual void ReloadScene() = 0;
  // Leaves the launcher of development builds.
  virtual void StartGame() = 0;
  virtual void Quit() = 0;
  virtual void SetFrameRate(int framesPerSecond) = 0;
  virtual int GetFrameRate() const = 0;
};

}  // namespace shell
