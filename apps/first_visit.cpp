#include "first_visit.h"

#include <chrono>

#include "engine/finger.h"

namespace {

// From the sign-in over the first questions to the table of the first match, and out of it again. What comes later is
// in front.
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

// A question that comes late lies over what is open.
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
  // Without a window nothing holds the frames back, and a picture that must be ready waits for all before it.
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
