#include "first_visit.h"

#include <chrono>

#include "engine/finger.h"

bool ReachesLobby(games::App& app) {
  using Clock = std::chrono::steady_clock;
  engine::Finger finger{app.GetStage(), app.GetLoop().GetPointer()};
  const auto end = Clock::now() + std::chrono::minutes{2};
  for (auto nextTap = Clock::now(); Clock::now() < end; app.GetLoop().RunFrame()) {
    if (finger.Find("HomeScreen")) return true;
    const engine::Node* guest = finger.Find("GuestButton");
    if (!guest || Clock::now() < nextTap) continue;
    finger.Tap(*guest);
    nextTap = Clock::now() + std::chrono::seconds{1};
  }
  return false;
}
