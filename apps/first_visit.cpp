#include "first_visit.h"

#include <chrono>

#include "engine/finger.h"

namespace {

// What to press on the way from the sign-in to the lobby. Later steps come first: they win when several buttons are
// there.
constexpr const char* ButtonsOnTheWay[] = {"ConfirmButton",
                                           "LeaveTableButton",
                                           "CloseButton",
                                           "ContinueButton",
                                           "SkipTutorialButton",
                                           "OptionsMenuButton",
                                           "GermanyModernFourColorButton",
                                           "InternationalSimplifiedFourColorButton",
                                           "FranceSimplifiedFourColorButton",
                                           "ClassicTwoColors",
                                           "PubRulesButton",
                                           "GuestButton"};

// A popup that opens late can cover the button.
bool IsCovered(const engine::Node& button) {
  const engine::Node* front = button.GetStage().RaycastFront(button.ToWorld(button.GetRect().Center())).node;
  return front && !front->IsBelow(button);
}

engine::Node* FindButton(const engine::Finger& finger) {
  for (const char* name : ButtonsOnTheWay) {
    engine::Node* const button = finger.Find(name);
    if (button && !IsCovered(*button)) return button;
  }
  return nullptr;
}

}  // namespace

bool ReachesLobby(games::App& app) {
  using Clock = std::chrono::steady_clock;
  engine::Finger finger{app.GetStage(), app.GetLoop().GetPointer()};
  // Draws nothing on the way: without a window nothing limits the frame rate, and frames would pile up in the driver.
  engine::Screen& screen = app.GetStage().GetScreen();
  screen.SetDrawsEveryFrame(false);
  const auto end = Clock::now() + std::chrono::minutes{2};
  for (auto nextTap = Clock::now(); Clock::now() < end; app.GetLoop().RunFrame()) {
    if (finger.Find("HomeScreen")) {
      screen.SetDrawsEveryFrame(true);
      app.GetLoop().RunFrame();
      return true;
    }
    const engine::Node* button = FindButton(finger);
    if (!button || Clock::now() < nextTap) continue;
    finger.Tap(*button);
    nextTap = Clock::now() + std::chrono::seconds{1};
  }
  return false;
}
