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
  base::Event<> Quitting;
  // Once a frame, before the stage.
  base::Event<> FrameBegins;

  Pointer& GetPointer() { return pointer; }
  void Quit() { running = false; }
  // The screen may be slower, never faster.
  void SetFrameRate(int framesPerSecond) { frameRate = framesPerSecond; }

  // Until Quit() or until the window is closed.
  void Run();
  // One frame with its events. True when there is something new to present.
  bool RunFrame();

 private:
  void Handle(const SDL_Event& event);
  void Press(const SDL_MouseButtonEvent& button);
  Vec2 ToWorld(float x, float y) const;
  void WaitForNextFrame(std::uint64_t frameStart) const;
  // Whether a frame has something to react to: what the player or another thread has done.
  bool HasNews() const;

  Stage& stage;
  Pointer pointer;
  bool running = true;
  int frameRate = 60;
  // In a row, in which nothing has changed.
  int stillFrames = 0;
  // Of the last press that went somewhere.
  int framesSincePress = 0;
  double pressTime = 0;
  // Since the window has got the focus.
  int framesSinceFocus = 0;
  // Of the last press that has fetched the window.
  double fetchTime = -1;
};

}  // namespace engine
