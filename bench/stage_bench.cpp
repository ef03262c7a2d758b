// What the engine layer costs: a table full of moving cards beside the bare SDL draws of the same pictures in the same
// run, an idle frame's allocations, and a popup's way from its file to the stage.

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <new>
#include <vector>

#include "engine/stage.h"
#include "engine/views/view_loader.h"
#include "engine/widgets/image.h"

namespace {
thread_local std::size_t allocations = 0;
}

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

namespace {

constexpr int CardCount = 52;
constexpr int Rounds = 200;

// In microseconds.
double Time(const std::function<void()>& work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count();
}

double Median(std::vector<double> times) {
  std::nth_element(times.begin(), times.begin() + times.size() / 2, times.end());
  return times[times.size() / 2];
}

void ReadPixel(SDL_Renderer* renderer) {
  const SDL_Rect dot{0, 0, 1, 1};
  std::uint32_t pixel = 0;
  SDL_RenderReadPixels(renderer, &dot, SDL_PIXELFORMAT_RGBA32, &pixel, sizeof pixel);
}

// The same turned pictures as the stage shows them, handed over in one draw.
class BareCards {
 public:
  BareCards(SDL_Renderer* sdlRenderer, engine::Region cardPicture) : renderer(sdlRenderer), picture(cardPicture) {
    for (int card = 0; card < CardCount; ++card) {
      for (const int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(card * 4 + corner);
    }
  }

  void Draw(const std::vector<engine::Node*>& cards, const engine::Stage& stage) {
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    SDL_RenderClear(renderer);
    vertices.clear();
    const float us[] = {picture.left, picture.left, picture.right, picture.right};
    const float vs[] = {picture.bottom, picture.top, picture.top, picture.bottom};
    for (const engine::Node* card : cards) {
      const auto corners = card->GetWorldCorners();
      for (std::size_t corner = 0; corner < 4; ++corner) {
        const engine::Vec2 pixel = stage.ToPixel(corners[corner]);
        vertices.push_back({{pixel.x, pixel.y}, {255, 255, 255, 255}, {us[corner], vs[corner]}});
      }
    }
    SDL_RenderGeometry(renderer, picture.texture, vertices.data(), static_cast<int>(vertices.size()), indices.data(),
                       static_cast<int>(indices.size()));
    SDL_RenderFlush(renderer);
  }

 private:
  SDL_Renderer* renderer;
  engine::Region picture;
  std::vector<SDL_Vertex> vertices;
  std::vector<int> indices;
};

class StageBench {
 public:
  StageBench() {
    engine::AddEngineWidgets(widgets);
    clock.Step(std::chrono::seconds{1});
    stage.RunFrame();
  }

  void MeasureCards() {
    engine::Sprite* sprite = stage.GetSprites().Find("cards/french/heart_queen");
    for (int card = 0; card < CardCount; ++card) {
      engine::Node& node = stage.GetRoot().AddChild("Card");
      node.SetSize({240, 370});
      node.Add<engine::Image>().SetSprite(sprite);
      cards.push_back(&node);
    }
    MoveCards(0);
    stage.RunFrame();
    const float scale = stage.GetRasterScale(stage.GetPixelsPerUnit());
    BareCards bare{screen.GetRenderer(), stage.GetSprites().GetRegion(*sprite, 240 * scale, 370 * scale)};

    std::vector<double> handedOver, finished, bareHandedOver, bareFinished;
    for (int round = 0; round < Rounds; ++round) {
      double spent = Time([&] {
        MoveCards(round);
        stage.RunFrame();
        SDL_RenderFlush(screen.GetRenderer());
      });
      handedOver.push_back(spent);
      finished.push_back(spent + Time([&] { ReadPixel(screen.GetRenderer()); }));
      spent = Time([&] { bare.Draw(cards, stage); });
      bareHandedOver.push_back(spent);
      bareFinished.push_back(spent + Time([&] { ReadPixel(screen.GetRenderer()); }));
    }
    Report("52 moving cards, handed over", Median(handedOver), Median(bareHandedOver));
    Report("52 moving cards, finished", Median(finished), Median(bareFinished));
  }

  void MeasureIdleFrame() {
    for (int frame = 0; frame < 3; ++frame) stage.RunFrame();
    const std::size_t before = allocations;
    for (int frame = 0; frame < 100; ++frame) stage.RunFrame();
    std::printf("%-34s %zu in 100 frames (none allowed)\n", "allocations of idle frames", allocations - before);
  }

  void MeasurePopup() {
    const auto folder = std::filesystem::temp_directory_path() / "stage_bench";
    std::filesystem::create_directories(folder);
    std::ofstream file{folder / "Popup.xml"};
    file << "<View>";
    for (int row = 0; row < 20; ++row) {
      file << "<Node box='0 0 800 80'><Image sprite='panel'/><Text style='body' content='Row'/></Node>";
    }
    file << "</View>";
    file.close();
    engine::ViewLoader loader{folder, widgets};
    std::vector<double> times;
    for (int round = 0; round < Rounds; ++round) {
      engine::Node* popup = nullptr;
      const double loading = Time([&] { popup = &loader.Load("Popup", stage.GetRoot()); });
      if (round > 0) times.push_back(loading);
      popup->Destroy();
      stage.RunFrame();
    }
    std::filesystem::remove_all(folder);
    std::printf("%-34s %.3f ms (under 2)\n", "a popup of 60 nodes loads in", Median(times) / 1000);
  }

 private:
  void MoveCards(int round) {
    for (int card = 0; card < CardCount; ++card) {
      const float turn = static_cast<float>(round + card * 7);
      cards[card]->SetLocalPosition({std::sin(turn / 20) * 800, std::cos(turn / 30) * 350});
      cards[card]->SetRotation(turn);
    }
  }
  static void Report(const char* what, double own, double bare) {
    std::printf("%-34s %.0f us, bare SDL %.0f us, ratio %.2f (at most 1.5)\n", what, own, bare, own / bare);
  }

  engine::Screen screen{"Benchmark", 1920, 1080};
  base::SteppedClock clock;
  base::MainLoop loop{clock};
  engine::Stage stage{screen, loop, "assets"};
  engine::WidgetRegistry widgets;
  std::vector<engine::Node*> cards;
};

}  // namespace

int main() {
  StageBench bench;
  SDL_RendererInfo renderer;
  SDL_GetRendererInfo(SDL_GetRenderer(SDL_GetWindowFromID(1)), &renderer);
  std::printf("Drawn by %s\n", renderer.name);
  bench.MeasureCards();
  bench.MeasureIdleFrame();
  bench.MeasurePopup();
}
