#pragma once

// Times the frames of a stage, and bare SDL draws of the same quads in the same run for comparison. Also counts how
// often a frame covers the screen, and allocations. Include it in only one source file of a program: it replaces
// SDL_RenderGeometry and operator new.

#include <SDL.h>
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <dlfcn.h>
#include <functional>
#include <new>
#include <vector>

#include "engine/nodes/geometry.h"

namespace bench {

struct Draw {
  SDL_Texture* texture;
  SDL_Rect clip;
  std::vector<SDL_Vertex> vertices;
  std::vector<int> indices;
};

inline std::vector<Draw>* recording = nullptr;
inline thread_local std::size_t allocations = 0;

inline auto BareRenderGeometry() {
  static const auto function = reinterpret_cast<decltype(&SDL_RenderGeometry)>(dlsym(RTLD_NEXT, "SDL_RenderGeometry"));
  return function;
}

}  // namespace bench

void* operator new(std::size_t size) {
  ++bench::allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc{};
}
void operator delete(void* memory) noexcept {
  std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
  std::free(memory);
}

extern "C" int SDL_RenderGeometry(SDL_Renderer* renderer, SDL_Texture* texture, const SDL_Vertex* vertices,
                                  int vertexCount, const int* indices, int indexCount) {
  if (bench::recording) {
    SDL_Rect clip{};
    SDL_RenderGetClipRect(renderer, &clip);
    bench::recording->push_back({texture, clip, {vertices, vertices + vertexCount}, {indices, indices + indexCount}});
  }
  return bench::BareRenderGeometry()(renderer, texture, vertices, vertexCount, indices, indexCount);
}

namespace bench {

inline double Milliseconds(const std::function<void()>& work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

inline double At(std::vector<double> times, double share) {
  std::sort(times.begin(), times.end());
  return times[static_cast<std::size_t>(share * static_cast<double>(times.size() - 1))];
}

// The area of a triangle inside a rectangle: each side of the rectangle cuts off what lies beyond it.
inline double AreaInside(std::vector<engine::Vec2> shape, const SDL_Rect& clip) {
  const auto cut = [&](auto depth) {
    std::vector<engine::Vec2> rest;
    for (std::size_t index = 0; index < shape.size(); ++index) {
      const engine::Vec2 from = shape[index];
      const engine::Vec2 to = shape[(index + 1) % shape.size()];
      const float depthFrom = depth(from);
      const float depthTo = depth(to);
      if (depthFrom >= 0) rest.push_back(from);
      if ((depthFrom >= 0) != (depthTo >= 0)) rest.push_back(from + (to - from) * (depthFrom / (depthFrom - depthTo)));
    }
    shape = std::move(rest);
  };
  cut([&](engine::Vec2 point) { return point.x - static_cast<float>(clip.x); });
  cut([&](engine::Vec2 point) { return static_cast<float>(clip.x + clip.w) - point.x; });
  cut([&](engine::Vec2 point) { return point.y - static_cast<float>(clip.y); });
  cut([&](engine::Vec2 point) { return static_cast<float>(clip.y + clip.h) - point.y; });
  double doubled = 0;
  for (std::size_t index = 0; index < shape.size(); ++index) {
    const engine::Vec2 from = shape[index];
    const engine::Vec2 to = shape[(index + 1) % shape.size()];
    doubled += static_cast<double>(from.x * to.y - to.x * from.y);
  }
  return std::abs(doubled) / 2;
}

// How often a frame paints each pixel of the screen, on average.
inline double CountCovers(const std::vector<Draw>& draws, engine::Vec2 screen) {
  double area = 0;
  for (const Draw& draw : draws) {
    for (std::size_t index = 0; index + 2 < draw.indices.size(); index += 3) {
      std::vector<engine::Vec2> triangle;
      for (std::size_t corner = 0; corner < 3; ++corner) {
        const SDL_FPoint place = draw.vertices[static_cast<std::size_t>(draw.indices[index + corner])].position;
        triangle.push_back({place.x, place.y});
      }
      area += AreaInside(std::move(triangle), draw.clip);
    }
  }
  return area / static_cast<double>(screen.x * screen.y);
}

// Waits until the frame is finished: no pixel can be read before that.
inline void Finish(SDL_Renderer* renderer) {
  const SDL_Rect dot{0, 0, 1, 1};
  std::uint32_t pixel = 0;
  SDL_RenderReadPixels(renderer, &dot, SDL_PIXELFORMAT_RGBA32, &pixel, sizeof pixel);
}

inline void DrawBare(SDL_Renderer* renderer, const std::vector<Draw>& draws) {
  SDL_RenderClear(renderer);
  for (const Draw& draw : draws) {
    SDL_RenderSetClipRect(renderer, &draw.clip);
    BareRenderGeometry()(renderer, draw.texture, draw.vertices.data(), static_cast<int>(draw.vertices.size()),
                         draw.indices.data(), static_cast<int>(draw.indices.size()));
  }
  SDL_RenderSetClipRect(renderer, nullptr);
}

// `showFrame` gets a running number and shows a frame that differs from the last.
inline void MeasureFrames(const char* what, SDL_Renderer* renderer, engine::Vec2 screen, int frames,
                          const std::function<void(int)>& showFrame) {
  std::vector<double> handedOver, finished, bareHandedOver, bareFinished;
  std::vector<Draw> draws;
  const auto measure = [&](std::vector<double>& drawn, std::vector<double>& done, const std::function<void()>& draw) {
    const double spent = Milliseconds([&] {
      draw();
      SDL_RenderFlush(renderer);
    });
    drawn.push_back(spent);
    done.push_back(spent + Milliseconds([&] { Finish(renderer); }));
    // Frames that are never presented pile up.
    SDL_RenderPresent(renderer);
  };
  for (int frame = 0; frame < frames; ++frame) {
    draws.clear();
    recording = &draws;
    showFrame(2 * frame);
    recording = nullptr;
    Finish(renderer);
    SDL_RenderPresent(renderer);
    measure(handedOver, finished, [&] { showFrame(2 * frame + 1); });
    measure(bareHandedOver, bareFinished, [&] { DrawBare(renderer, draws); });
  }
  std::size_t quads = 0;
  for (const Draw& draw : draws) quads += draw.indices.size() / 6;
  std::printf("%s: %zu quads in %zu draws cover the screen %.1f times\n", what, quads, draws.size(),
              CountCovers(draws, screen));
  const auto report = [](const char* until, const std::vector<double>& own, const std::vector<double>& bare) {
    std::printf("  %-12s %6.2f ms, slowest of 100 %6.2f ms; bare SDL %6.2f ms, ratio %.2f (at most 1.5)\n", until,
                At(own, 0.5), At(own, 0.99), At(bare, 0.5), At(own, 0.5) / At(bare, 0.5));
  };
  report("handed over", handedOver, bareHandedOver);
  report("finished", finished, bareFinished);
}

// `runFrame` runs a frame in which nothing happens, and tells whether it drew something.
inline void MeasureStillFrames(const std::function<bool()>& runFrame) {
  constexpr int Frames = 100;
  for (int frame = 0; frame < 3; ++frame) runFrame();
  const std::size_t before = allocations;
  int drawn = 0;
  const double spent = Milliseconds([&] {
    for (int frame = 0; frame < Frames; ++frame) drawn += runFrame() ? 1 : 0;
  });
  std::printf("%d still frames: %.3f ms each, %zu allocations and %d drawn (none allowed)\n", Frames, spent / Frames,
              allocations - before, drawn);
}

}  // namespace bench
