// Times frames while the player swipes through the tables of the lobby, compared with bare SDL draws of the same quads,
// and frames in which nothing happens. Run it from the project's folder.

#include <cmath>

#include "driven_app.h"
#include "engine/widgets/scroll_view.h"
#include "games/skat/skat_game.h"
#include "measured_frames.h"

namespace {

// A finger that moves the pages to and fro.
class Swipe {
 public:
  explicit Swipe(DrivenApp& drivenApp) : app(drivenApp), pages(app.Find("Pages")) {
    app.app->GetLoop().GetPointer().Press(pages.GetPosition());
  }
  ~Swipe() { app.app->GetLoop().GetPointer().Release(pages.GetPosition()); }

  void Frame(int number) {
    const float way = 500 * std::sin(static_cast<float>(number) * 0.06f);
    app.app->GetLoop().GetPointer().Move(pages.GetPosition() + engine::Vec2{way, 0});
    app.clock.Step(std::chrono::milliseconds{16});
    app.app->GetLoop().RunFrame();
  }

 private:
  DrivenApp& app;
  engine::Node& pages;
};

void MeasureSwipe(DrivenApp& app) {
  Swipe swipe{app};
  for (int frame = 0; frame < 120; ++frame) swipe.Frame(frame);
  bench::MeasureFrames("Swiping through the lobby", app.Screen().GetRenderer(), app.Screen().GetSize(), 240,
                       [&](int frame) { swipe.Frame(frame); });
}

}  // namespace

int main() {
  DrivenApp app{skat::SkatGame()};
  app.Start();
  if (!app.EnterLobby()) return 1;
  app.Wait(1);
  app.Screen().SetDrawsEveryFrame(true);
  MeasureSwipe(app);
  app.Wait(3);
  bench::MeasureStillFrames([&] { return app.app->GetLoop().RunFrame(); });
  return 0;
}
