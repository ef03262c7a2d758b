#pragma once

#include <SDL_events.h>
#include <cstdint>

#include "base/event.h"
#include "engine/pointer.h"
#include "engine/stage.h"

namespace engine {

// Runs frames until the app ends, and turns what the window reports into pointer moves and events.
class AppLoop {
 public:
  explicit AppLoop(Stage& loopStage) : stage(loopStage), pointer(loopStage) {}

  // Escape, or the back key of a phone.
  base::Event<> BackPressed;
  // A key by its name, such as "F5".
  base::Event<std::string> KeyPressed;
  base::Event<bool> FocusChanged;
  // True when the window is minimised, or a phone shows another app; false when it is back.
  base::Event<bool> PauseChanged;
  base::Event<> Quitting;
  // Once a frame, before the stage runs.
  base::Event<> FrameBegins;

  Pointer& GetPointer() { return pointer; }
  void Quit() { running = false; }
  // An upper limit: the screen may be slower.
  void SetFrameRate(int framesPerSecond) { frameRate = framesPerSecond; }
  int GetFrameRate() const { return frameRate; }

  // Runs frames until Quit(), or until the window is closed.
  void Run();
  // One frame with its events. True when there is something new to present.
  bool RunFrame();

 private:
  void Handle(const SDL_Event& event);
  void Press(const SDL_MouseButtonEvent& button);
  void CheckPause();
  Vec2 ToWorld(float x, float y) const;
  void WaitForNextFrame(std::uint64_t frameStart) const;
  // Whether a frame has something to react to: what the player or another thread has done.
  bool HasNews() const;

  Stage& stage;
  Pointer pointer;
  bool running = true;
  bool isPaused = false;
  int frameRate = 60;
  // Frames in a row that changed nothing.
  int stillFrames = 0;
  // The time of the last press that was not ignored, and how many seconds the player has watched the screen since.
  double pressTime = 0;
  double seenSincePress = 0;
  // Since the window got the focus.
  int framesSinceFocus = 0;
  // The time of the last press that raised the window.
  double raiseTime = -1;
};

}  // namespace engine
