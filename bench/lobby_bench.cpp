// What a frame costs while the player swipes through the tables of the lobby, beside the bare SDL draws of the same
// quads in the same run, and what a frame in which nothing happens allocates. Run it from the project's folder.

#include <SDL.h>
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <dlfcn.h>
#include <new>
#include <vector>

#include "driven_app.h"
#include "engine/widgets/scroll_view.h"
#include "games/skat/skat_game.h"

namespace {

struct Draw {
  SDL_Texture* texture;
  std::vector<SDL_Vertex> vertices;
  std::vector<int> indices;
};
std::vector<Draw>* recording = nullptr;
thread_local std::size_t allocations = 0;

using RenderGeometry = int (*)(SDL_Renderer*, SDL_Texture*, const SDL_Vertex*, int, const int*, int);
RenderGeometry BareRenderGeometry() {
  static const auto function = reinterpret_cast<RenderGeometry>(dlsym(RTLD_NEXT, "SDL_RenderGeometry"));
  return function;
}

}  // namespace

void* operator new(std::size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc{};
}
void operator delete(void* memory) noexcept {
  std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
  std::free(memory);
}

// Stands before the library's own, so that a frame's draws can be kept and repeated.
extern "C" int SDL_RenderGeometry(SDL_Renderer* renderer, SDL_Texture* texture, const SDL_Vertex* vertices,
                                  int vertexCount, const int* indices, int indexCount) {
  if (recording) {
    recording->push_back({texture, {vertices, vertices + vertexCount}, {indices, indices + indexCount}});
  }
  return BareRenderGeometry()(renderer, texture, vertices, vertexCount, indices, indexCount);
}

namespace {

constexpr int Frames = 240;

double Milliseconds(const std::function<void()>& work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

double At(std::vector<double>& times, double share) {
  std::sort(times.begin(), times.end());
  return times[static_cast<std::size_t>(share * static_cast<double>(times.size() - 1))];
}

// The frames of a finger that moves the pages to and fro.
class Swipe {
 public:
  explicit Swipe(DrivenApp& drivenApp) : app(drivenApp), pages(*app.Find("Pages")) {
    app.app->GetLoop().GetPointer().Press(pages.GetPosition());
  }
  ~Swipe() { app.app->GetLoop().GetPointer().Release(pages.GetPosition()); }

  void Frame(int number) {
    const float way = 500 * std::sin(static_cast<float>(number) * 0.12f);
    app.app->GetLoop().GetPointer().Move(pages.GetPosition() + engine::Vec2{way, 0});
    app.clock.Step(std::chrono::milliseconds{16});
    app.app->GetLoop().RunFrame();
  }

 private:
  DrivenApp& app;
  engine::Node& pages;
};

void Measure(DrivenApp& app) {
  SDL_Renderer* renderer = app.Screen().GetRenderer();
  app.Screen().SetDrawsEveryFrame(true);
  Swipe swipe{app};
  for (int frame = 0; frame < Frames / 2; ++frame) swipe.Frame(frame);

  std::vector<double> whole, bare;
  std::size_t quads = 0;
  std::size_t draws = 0;
  for (int frame = 0; frame < Frames; ++frame) {
    std::vector<Draw> drawn;
    recording = &drawn;
    swipe.Frame(frame);
    recording = nullptr;
    SDL_RenderFlush(renderer);
    whole.push_back(Milliseconds([&] {
      swipe.Frame(frame);
      SDL_RenderFlush(renderer);
    }));
    bare.push_back(Milliseconds([&] {
      SDL_RenderClear(renderer);
      for (const Draw& draw : drawn) {
        BareRenderGeometry()(renderer, draw.texture, draw.vertices.data(), static_cast<int>(draw.vertices.size()),
                             draw.indices.data(), static_cast<int>(draw.indices.size()));
      }
      SDL_RenderFlush(renderer);
    }));
    // What is never shown piles up.
    app.Screen().Present();
    draws = drawn.size();
    quads = 0;
    for (const Draw& draw : drawn) quads += draw.indices.size() / 6;
  }
  std::printf("A frame of swiping: %.2f ms (median), %.2f ms (99 %%), of 16.67 ms\n", At(whole, 0.5), At(whole, 0.99));
  std::printf("Bare draws of the same %zu quads in %zu calls: %.2f ms; ratio %.1f\n", quads, draws, At(bare, 0.5),
              At(whole, 0.5) / At(bare, 0.5));
}

void MeasureIdleFrames(DrivenApp& app) {
  app.Wait(3);
  const std::size_t before = allocations;
  for (int frame = 0; frame < 100; ++frame) app.app->GetLoop().RunFrame();
  std::printf("Allocations of the lobby in 100 idle frames: %zu (none allowed)\n", allocations - before);
}

}  // namespace

int main() {
  DrivenApp app{skat::SkatGame()};
  app.Start();
  if (!app.WaitFor("GuestButton")) return 1;
  app.Wait(0.5);
  app.Click("GuestButton");
  if (!app.WaitFor("HomeScreen")) return 1;
  app.Wait(1);
  Measure(app);
  MeasureIdleFrames(app);
  return 0;
}
