#include "engine/app_loop.h"

#include "base/log.h"
#include "engine/widgets/button.h"
#include "engine/widgets/input_field.h"

namespace engine {
namespace {

// A still screen needs a look only now and then: what begins by itself may begin a little later.
constexpr int FramesUntilRest = 10;
constexpr int FramesLeftOutAtRest = 2;
// Two clicks so near, in canvas units and seconds, are a double click.
constexpr float SamePlace = 40;
constexpr double DoubleClickTime = 0.4;
// Nobody reacts to a picture that he was shown so few frames ago, nor decides to pay within so many seconds.
constexpr int FramesToReact = 10;
constexpr double TimeToDecide = 1.2;
// A click that fetches the window comes at once behind the focus, later where that follows the mouse.
constexpr int FramesToFetch = 2;

// A fast mouse tells of many moves in one frame. Only the last of them matters, and its speed is that of the finger.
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
    WaitForNextFrame(frameStart);
  }
  Quitting.Raise();
}

bool AppLoop::RunFrame() {
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    if (IsOvertaken(event)) continue;
    try {
      Handle(event);
    } catch (...) {
      base::LogException(std::current_exception());
    }
  }
  try {
    FrameBegins.Raise();
  } catch (...) {
    base::LogException(std::current_exception());
  }
  ++framesSincePress;
  ++framesSinceFocus;
  return stage.RunFrame();
}

// Presenting waits for the screen already; this holds back where there is none, and to spare the battery.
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

// The window may count in points that hold several pixels.
Vec2 AppLoop::ToWorld(float x, float y) const {
  int width = 0;
  int height = 0;
  SDL_GetWindowSize(stage.GetScreen().GetWindow(), &width, &height);
  const Vec2 pixels = stage.GetScreen().GetSize();
  return stage.ToWorld(
      {x * pixels.x / static_cast<float>(std::max(width, 1)), y * pixels.y / static_cast<float>(std::max(height, 1))});
}

// Slower clicks are a double click as well when a new screen has held up the frames between them, or when the second
// would cost something: before a player pays, he shall have seen for what.
void AppLoop::Press(const SDL_MouseButtonEvent& button) {
  const Vec2 place = ToWorld(static_cast<float>(button.x), static_cast<float>(button.y));
  const double now = stage.GetClock().UnscaledTime();
  const PointerTarget* target = pointer.FindTargetAt(place);
  const bool isCostly = target && target->IsCostly();
  if (framesSinceFocus < FramesToFetch) fetchTime = now;
  // Who fetches the window may mean a button, but neither a card nor what costs something.
  if (now - fetchTime < DoubleClickTime && (isCostly || !dynamic_cast<const Button*>(target))) return;
  const bool isNear = Length(place - pointer.GetPressPosition()) < SamePlace;
  const bool isBlind = isCostly || framesSincePress < FramesToReact;
  const bool isDoubleClick = isNear && now - pressTime < (isBlind ? TimeToDecide : DoubleClickTime);
  if (!pointer.Press(place, isDoubleClick)) return;
  pressTime = now;
  framesSincePress = 0;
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
      pointer.Turn({event.wheel.preciseX, event.wheel.preciseY});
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
      // It may have been hidden or resized.
      stage.DrawAnew();
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) {
        framesSinceFocus = 0;
        FocusChanged.Raise(true);
      }
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
        pointer.Cancel();
        FocusChanged.Raise(false);
      }
      return;
    default:
      return;
  }
}

}  // namespace engine
