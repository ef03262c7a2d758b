#include "engine/app_loop.h"

#include "base/log.h"
#include "engine/widgets/input_field.h"

namespace engine {
namespace {

// A still screen needs a look only now and then: what begins by itself may begin a little later.
constexpr int FramesUntilRest = 10;
constexpr int FramesLeftOutAtRest = 2;
// A hand can't react to a picture that it was shown so few frames ago.
constexpr int FramesToReact = 10;
// Clicks that are further apart, in seconds or canvas units, have nothing to do with each other.
constexpr double SameTime = 1.2;
constexpr float SamePlace = 40;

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

// The system knows only quick double clicks. To the player it is one as well when a new screen has held up the frames
// between the clicks; and before he pays for what the first click has uncovered, he shall have seen it. The system also
// joins all clicks of who goes on clicking; but after a while he means what lies there now.
void AppLoop::Press(const SDL_MouseButtonEvent& button) {
  const Vec2 place = ToWorld(static_cast<float>(button.x), static_cast<float>(button.y));
  const double now = stage.GetClock().UnscaledTime();
  const bool isNear = Length(place - pointer.GetPressPosition()) < SamePlace;
  const bool isBlind = std::exchange(framesSincePress, 0) < FramesToReact;
  const bool isSecond = button.clicks > 1 || (isNear && (isBlind || pointer.IsCostlyAt(place)));
  if (pointer.Press(place, isSecond && now - pressTime < SameTime)) pressTime = now;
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
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) FocusChanged.Raise(true);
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
