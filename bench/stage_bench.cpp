// Times the engine alone: a card table in full play, compared with bare SDL draws of the same quads, frames in which
// nothing happens, and the loading of a popup. Run it from the project's folder.

#include <array>
#include <cmath>
#include <filesystem>
#include <fstream>

#include "engine/stage.h"
#include "engine/views/view_loader.h"
#include "engine/widgets/image.h"
#include "measured_frames.h"

namespace {

constexpr std::array HandCards{"heart_queen", "club_jack",  "spade_jack", "heart_ace",    "heart_10",
                               "heart_king",  "diamond_10", "club_7",     "diamond_jack", "spade_9"};

engine::Image& AddPicture(engine::Node& parent, const char* sprite, engine::Vec2 size) {
  engine::Node& node = parent.AddChild(sprite);
  node.SetSize(size);
  auto& image = node.Add<engine::Image>();
  image.SetSprite(sprite);
  return image;
}

// A table of Skat in its liveliest moment: the whole hand moves, two cards turn over, somebody speaks, a turn runs out.
class CardTable {
 public:
  explicit CardTable(engine::Node& parent) : table(parent.AddChild("Table")) {
    AddPicture(table, "felt/skat", {1920, 1080});
    for (const char* card : HandCards) hand.push_back(&AddCard(std::string{"cards/french/"} + card));
    for (const char* card : {"cards/french/spade_ace", "cards/french/club_10"}) turning.push_back(&AddCard(card));
    AddPicture(table, "notice", {420, 116}).GetNode().SetAnchoredPosition({-600, 300});
    AddText("Achtzehn!", {-600, 300});
    AddPicture(table, "icons/timer_ring", {148, 148}).GetNode().SetAnchoredPosition({0, 420});
    ring = table.GetChildren().back()->Get<engine::Image>();
    seconds = &AddText("", {0, 420});
  }
  ~CardTable() { table.Destroy(); }

  void Move(int frame) {
    const auto time = static_cast<float>(frame) / 60;
    for (std::size_t card = 0; card < hand.size(); ++card) {
      const float place = static_cast<float>(card) - 4.5f;
      hand[card]->SetAnchoredPosition({place * 108, -360 - place * place * 2 + 40 * std::sin(time * 4 + place)});
      hand[card]->SetRotation(place * -1.98f + 3 * std::sin(time * 3));
    }
    for (std::size_t card = 0; card < turning.size(); ++card) {
      const float turn = time * 5 + static_cast<float>(card);
      turning[card]->SetAnchoredPosition({card == 0 ? -140.0f : 140.0f, 60});
      turning[card]->SetScale({std::max(0.02f, std::abs(std::cos(turn))), 1});
      turning[card]->GetChildren().back()->Get<engine::Image>()->SetSprite(std::cos(turn) > 0 ? "cards/french/spade_ace"
                                                                                              : "cards/back/skat");
    }
    const float left = 10 - std::fmod(time, 10.0f);
    ring->SetFill(engine::Fill::Clockwise, left / 10);
    seconds->SetText(std::to_string(static_cast<int>(left)));
  }

 private:
  engine::Node& AddCard(const std::string& sprite) {
    engine::Node& card = table.AddChild("Card");
    AddPicture(card, "cards/back/shadow", {276, 406}).GetNode().SetAnchoredPosition({0, -6});
    AddPicture(card, sprite.c_str(), {240, 370});
    return card;
  }
  engine::Text& AddText(const char* content, engine::Vec2 place) {
    engine::Node& node = table.AddChild("Text");
    node.SetSize({400, 80});
    node.SetAnchoredPosition(place);
    auto& text = node.Add<engine::Text>();
    text.SetText(content);
    return text;
  }

  engine::Node& table;
  std::vector<engine::Node*> hand;
  std::vector<engine::Node*> turning;
  engine::Image* ring = nullptr;
  engine::Text* seconds = nullptr;
};

class StageBench {
 public:
  StageBench() {
    engine::AddEngineWidgets(widgets);
    clock.Step(std::chrono::seconds{1});
    stage.RunFrame();
  }

  void MeasureCardTable() {
    CardTable table{stage.GetRoot()};
    const auto showFrame = [&](int frame) {
      table.Move(frame);
      stage.RunFrame();
    };
    // Long enough to draw every picture before measuring.
    for (int frame = 0; frame < 120; ++frame) showFrame(frame);
    bench::MeasureFrames("A card table in full play", screen.GetRenderer(), screen.GetSize(), 300, showFrame);
    bench::MeasureStillFrames([&] { return stage.RunFrame(); });
  }

  void MeasurePopup() {
    constexpr int Rounds = 200;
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
      times.push_back(bench::Milliseconds([&] { popup = &loader.Load("Popup", stage.GetRoot()); }));
      popup->Destroy();
      stage.RunFrame();
    }
    std::filesystem::remove_all(folder);
    std::printf("A popup of 60 nodes loads in %.3f ms (under 2)\n", bench::At(times, 0.5));
  }

 private:
  engine::Screen screen{"Benchmark", 1920, 1080};
  base::SteppedClock clock;
  base::MainLoop loop{clock};
  engine::Stage stage{screen, loop, "assets"};
  engine::WidgetRegistry widgets;
};

}  // namespace

int main() {
  StageBench bench;
  SDL_RendererInfo renderer;
  SDL_GetRendererInfo(SDL_GetRenderer(SDL_GetWindowFromID(1)), &renderer);
  std::printf("Drawn by %s\n", renderer.name);
  bench.MeasureCardTable();
  bench.MeasurePopup();
}
