#include "engine/app_loop.h"

#include <algorithm>

#include "base/log.h"
#include "engine/widgets/button.h"
#include "engine/widgets/input_field.h"

namespace engine {
namespace {

// To save power, frames are skipped while the screen shows nothing new. Input ends that at once, but a timer may fire a
// little late.
constexpr int FramesUntilRest = 10;
constexpr int FramesLeftOutAtRest = 2;
// Two clicks this close, in canvas units and seconds, are a double click.
constexpr float SamePlace = 40;
constexpr double DoubleClickTime = 0.4;
// It takes a player this many seconds to react to what he sees, and this many to decide to pay.
constexpr double TimeToReact = 0.16;
constexpr double TimeToDecide = 1.2;
// A frame counts as looked at for no longer than this: a slow one shows no more than a quick one.
constexpr float LongestLook = 0.05f;
// A click within this many frames of getting the focus is the one that brought the window to the front. Where focus
// follows the mouse, the first click comes later.
constexpr int FramesToRaise = 2;

// A fast mouse reports several moves per frame. All but the last are skipped, so that one move covers the whole frame:
// scrolling divides it by the frame's time to get the speed.
bool IsOvertaken(const SDL_Event& event) {
  SDL_Event next;
  return event.type == SDL_MOUSEMOTION && SDL_PeepEvents(&next, 1, SDL_PEEKEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT) == 1 &&
         next.type == SDL_MOUSEMOTION;
}

}  // namespace

void AppLoop::Run() {
  running = true;
  while (running) {
    const std::uint64_t frameStart = SDL_GetTicks64();
    const bool isNew = RunFrame();
    if (isNew) stage.GetScreen().Present();
    stillFrames = isNew ? 0 : stillFrames + 1;
    if (stillFrames == FramesUntilRest) base::RunLogged([this] { stage.GetSprites().GetAtlas().PreparePage(); });
    WaitForNextFrame(frameStart);
  }
  Quitting.Raise();
}

bool AppLoop::RunFrame() {
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    if (!IsOvertaken(event)) base::RunLogged([&] { Handle(event); });
  }
  base::RunLogged([this] { FrameBegins.Raise(); });
  seenSincePress += std::min(stage.GetClock().UnscaledDeltaTime(), LongestLook);
  ++framesSinceFocus;
  return stage.RunFrame();
}

// Present() usually waits for the screen. This limits the rate where it doesn't, and saves power.
void AppLoop::WaitForNextFrame(std::uint64_t frameStart) const {
  const auto frameLength = static_cast<std::uint64_t>(1000 / frameRate);
  const std::uint64_t used = SDL_GetTicks64() - frameStart;
  if (used + 1 < frameLength) SDL_Delay(static_cast<Uint32>(frameLength - used - 1));
  if (stillFrames < FramesUntilRest) return;
  for (int leftOut = 0; leftOut < FramesLeftOutAtRest && !HasNews(); ++leftOut) {
    SDL_Delay(static_cast<Uint32>(frameLength));
  }
}

bool AppLoop::HasNews() const {
  SDL_PumpEvents();
  return SDL_HasEvents(SDL_FIRSTEVENT, SDL_LASTEVENT) || stage.GetLoop().HasPostedWork();
}

// The window's coordinates may be points of several pixels each.
Vec2 AppLoop::ToWorld(float x, float y) const {
  int width = 0;
  int height = 0;
  SDL_GetWindowSize(stage.GetScreen().GetWindow(), &width, &height);
  const Vec2 pixels = stage.GetScreen().GetSize();
  return stage.ToWorld(
      {x * pixels.x / static_cast<float>(std::max(width, 1)), y * pixels.y / static_cast<float>(std::max(height, 1))});
}

// Two clicks may be further apart in time and still be a double click: if few frames were drawn between them, or if the
// second one would spend something. So nobody pays with a click that was meant for what was there before.
void AppLoop::Press(const SDL_MouseButtonEvent& button) {
  const Vec2 place = ToWorld(static_cast<float>(button.x), static_cast<float>(button.y));
  const double now = stage.GetClock().UnscaledTime();
  const PointerTarget* target = pointer.FindTargetAt(place);
  const bool isCostly = target && target->IsCostly();
  if (framesSinceFocus < FramesToRaise) raiseTime = now;
  // The click that raises the window may press a button or begin to type, but not play a card or spend anything.
  const bool isHarmless = !isCostly && (dynamic_cast<const Button*>(target) || dynamic_cast<const InputField*>(target));
  if (now - raiseTime < DoubleClickTime && !isHarmless) return;
  const bool isNear = Length(place - pointer.GetPressPosition()) < SamePlace;
  const bool isBlind = isCostly || seenSincePress < TimeToReact;
  const bool isDoubleClick = isNear && now - pressTime < (isBlind ? TimeToDecide : DoubleClickTime);
  if (!pointer.Press(place, isDoubleClick)) return;
  pressTime = now;
  seenSincePress = 0;
}

void AppLoop::CheckPause() {
  const bool isMinimized = (SDL_GetWindowFlags(stage.GetScreen().GetWindow()) & SDL_WINDOW_MINIMIZED) != 0;
  if (std::exchange(isPaused, isMinimized) != isMinimized) PauseChanged.Raise(isMinimized);
}

void AppLoop::Handle(const SDL_Event& event) {
  switch (event.type) {
    case SDL_QUIT:
      Quit();
      return;
    case SDL_MOUSEBUTTONDOWN:
      if (event.button.button != SDL_BUTTON_LEFT) return;
      Press(event.button);
      return;
    case SDL_MOUSEMOTION:
      pointer.Move(ToWorld(static_cast<float>(event.motion.x), static_cast<float>(event.motion.y)));
      return;
    case SDL_MOUSEBUTTONUP:
      if (event.button.button != SDL_BUTTON_LEFT) return;
      pointer.Release(ToWorld(static_cast<float>(event.button.x), static_cast<float>(event.button.y)));
      return;
    case SDL_MOUSEWHEEL:
      pointer.TurnWheel({event.wheel.preciseX, event.wheel.preciseY});
      return;
    case SDL_TEXTINPUT:
      if (auto* target = stage.GetTypingTarget()) target->OnTyped(event.text.text);
      return;
    case SDL_KEYDOWN:
      if (event.key.keysym.sym == SDLK_ESCAPE || event.key.keysym.sym == SDLK_AC_BACK) {
        if (event.key.repeat == 0) BackPressed.Raise();
      } else {
        const bool isCommand = (event.key.keysym.mod & KMOD_CTRL) != 0;
        const std::string key = (isCommand ? "Ctrl+" : "") + std::string{SDL_GetKeyName(event.key.keysym.sym)};
        if (auto* target = stage.GetTypingTarget()) target->OnKey(key);
        KeyPressed.Raise(key);
      }
      return;
    case SDL_RENDER_TARGETS_RESET:
      stage.DrawAnew();
      return;
    case SDL_WINDOWEVENT:
      // The window may have been hidden or resized.
      stage.DrawAnew();
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) {
        framesSinceFocus = 0;
        FocusChanged.Raise(true);
      }
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
        pointer.Cancel();
        FocusChanged.Raise(false);
      }
      CheckPause();
      return;
    default:
      return;
  }
}

}  // namespace engine
