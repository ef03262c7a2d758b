#include "engine/stage.h"

#include <algorithm>
#include <cmath>

#include "base/json_file.h"
#include "base/log.h"

namespace engine {
namespace {

// A style as written in styles.json in the view folder.
struct StyleRecord {
  Face Face = Face::Heavy;
  float Size = 32;
  std::string Color = "#4A2B1F";
  float Outline = 0;
  std::string OutlineColor = "#5E1610";
};
BOOST_DESCRIBE_STRUCT(StyleRecord, (), (Face, Size, Color, Outline, OutlineColor))

TextStyles ReadStyles(const std::filesystem::path& file) {
  TextStyles styles;
  for (const auto& [name, style] : base::ReadJsonFile<std::map<std::string, StyleRecord>>(file)) {
    styles[name] = {style.Face, style.Size, Color::FromHex(style.Color).value(), style.Outline,
                    Color::FromHex(style.OutlineColor).value()};
  }
  return styles;
}

}  // namespace

Stage::Stage(Screen& stageScreen, base::MainLoop& mainLoop, const std::filesystem::path& assets)
    : screen(stageScreen),
      loop(mainLoop),
      atlas(screen.GetRenderer()),
      sprites(assets / "art", atlas),
      fonts(assets / "fonts", atlas),
      animators(assets / "animators"),
      painter(screen.GetRenderer()),
      textStyles(ReadStyles(assets / "views" / "styles.json")),
      root(std::make_unique<Node>("Root")) {
  root->stage = this;
  screen.SetDrawing([this] {
    sprites.SetExact(true);
    CollectDrawing();
    sprites.SetExact(false);
    painter.Forget();
    painter.Show();
    // This frame only went into a picture file, so the window still has to show it.
    painter.Forget();
  });
  FitScreen();
  root->RefreshActive();
}

Stage::~Stage() {
  screen.SetDrawing(nullptr);
  root->EndAll();
  root.reset();
}

void Stage::ForgetPictures() {
  fonts.Forget();
  atlas.Clear();
  painter.Forget();
  texturesNeeded = 0;
  sprites.SetPixelsPerUnit(pixelsPerUnit);
}

void Stage::FitScreen() {
  const Vec2 size = screen.GetSize();
  if (size.x <= 0 || size.y <= 0) return;
  const bool isSteady = size == screenSize || sprites.GetPixelsPerUnit() == 0;
  if (size != screenSize) {
    screenSize = size;
    pixelsPerUnit = std::min(size.x / Reference.x, size.y / Reference.y);
    view = {pixelsPerUnit, 0, 0, -pixelsPerUnit, size.x / 2, size.y / 2};
    root->SetSizeDelta(size * (1 / pixelsPerUnit));
  }
  // While the window is being resized, the old pictures will do.
  const bool isBlurred = isSteady && sprites.GetPixelsPerUnit() != pixelsPerUnit;
  const bool isCrowded = texturesNeeded > 0 && atlas.CountTextures() > texturesNeeded + SpareTextures;
  if (isBlurred || isCrowded) ForgetPictures();
}

float Stage::GetRasterScale(float shownPixelsPerUnit) const {
  const float made = sprites.GetPixelsPerUnit();
  const float ratio = shownPixelsPerUnit / pixelsPerUnit;
  if (ratio <= 0.01f) return made;
  return made * std::exp2(std::round(std::log2(ratio) * 2) / 2);
}

Vec2 Stage::ToWorld(Vec2 pixel) const {
  return view.Inverse() * pixel;
}
Vec2 Stage::ToPixel(Vec2 world) const {
  return view * world;
}

Sprite* Stage::FindInlineSprite(std::string_view name) {
  return sprites.Find("icons/" + std::string{name});
}

Sprite* Stage::FindLetterSprite(char32_t letter) const {
  const auto found = letterSprites.find(letter);
  return found == letterSprites.end() ? nullptr : found->second;
}

void Stage::DestroyLater(Node& node) {
  dead.push_back(&node);
  if (dead.size() > 1) return;
  loop.AtEndOfFrame([stage = Handle<Stage>(*this)] {
    if (stage) stage->BuryDead();
  });
}

void Stage::BuryDead() {
  const auto buried = std::exchange(dead, {});
  // Hit tests use the layers of the last frame, so destroyed nodes must leave them now.
  std::erase_if(drawnLayers, [](const Layer& layer) { return layer.node->IsDestroyed(); });
  // All are taken off the tree before any is deleted: their destructors may still look at the tree.
  std::vector<std::unique_ptr<Node>> graves;
  for (Node* node : buried) {
    // Those below a dead node go with it.
    if (node->parent->IsDestroyed()) continue;
    auto& siblings = node->parent->children;
    const auto place = siblings.begin() + static_cast<std::ptrdiff_t>(node->GetSiblingIndex());
    graves.push_back(std::move(*place));
    siblings.erase(place);
  }
}

void Stage::StartNew() {
  base::Link now;
  now.TakeAll(starting);
  while (!now.IsAlone()) {
    auto* place = static_cast<Component::Place*>(now.After());
    place->Unlink();
    place->component.started = true;
    base::RunLogged([&] { place->component.OnFirstFrame(); });
  }
}

// A hook may destroy or disable any component, even its own, and add new ones.
void Stage::ForEachUpdating(void (Component::*hook)()) {
  base::Link now;
  now.TakeAll(updating);
  while (!now.IsAlone()) {
    auto* place = static_cast<Component::Place*>(now.After());
    place->LinkBefore(updating);
    base::RunLogged([&] { (place->component.*hook)(); });
  }
}

bool Stage::RunFrame() {
  FitScreen();
  loop.BeginFrame();
  StartNew();
  ForEachUpdating(&Component::OnUpdate);
  ForEachUpdating(&Component::OnLateUpdate);
  loop.EndFrame();
  if (!screen.DrawsEveryFrame()) {
    VisitLayers(false);
    return false;
  }
  CollectDrawing();
  return painter.Show();
}

// Keeps the layers sorted from back to front, equal ones in the order of the tree.
void Stage::AddLayer(const Layer& layer) {
  const auto place = std::upper_bound(layers.begin(), layers.end(), layer,
                                      [](const Layer& a, const Layer& b) { return a.order < b.order; });
  layers.insert(place, layer);
}

void Stage::CollectDrawing() {
  VisitLayers(true);
  // Pictures that are still missing are made together, and the frame is collected again.
  if (sprites.MakeRequested()) VisitLayers(true);
  if (texturesNeeded == 0) texturesNeeded = atlas.CountTextures();
}

void Stage::VisitLayers(bool isSeen) {
  if (isSeen) painter.Begin(view, screenSize);
  drawnLayers.clear();
  layers.clear();
  drawnLayers.push_back({root.get(), 0, 1, true});
  VisitNode(*root, 1, true, isSeen);
  // A canvas with an order may hold others, which are added to `layers` when it is visited.
  while (!layers.empty()) {
    const Layer layer = layers.front();
    layers.erase(layers.begin());
    drawnLayers.push_back(layer);
    VisitNode(*layer.node, layer.alpha, layer.takesPointer, isSeen);
  }
}

void Stage::VisitNode(Node& node, float alpha, bool takesPointer, bool isSeen) {
  if (!node.activeInHierarchy || node.IsDestroyed()) return;
  if (node.canvas && !node.canvas->IsEnabled()) return;
  if (node.group && node.group->IsEnabled()) {
    alpha *= node.group->Alpha;
    takesPointer = takesPointer && node.group->BlocksRaycasts;
  }
  if (node.canvas && node.canvas->GetSortingOrder() && &node != drawnLayers.back().node) {
    AddLayer({&node, *node.canvas->GetSortingOrder(), alpha, takesPointer});
    return;
  }
  if (alpha <= 0) return;
  const bool isOnePicture = isSeen && alpha < 1 && node.group && node.group->IsEnabled() && node.group->FadesAsOne &&
                            painter.BeginGroup(alpha);
  VisitContent(node, alpha, takesPointer, isSeen);
  if (isOnePicture) painter.EndGroup();
}

void Stage::VisitContent(Node& node, float alpha, bool takesPointer, bool isSeen) {
  const bool masked = isSeen && node.mask && node.mask->IsEnabled();
  if (masked) {
    painter.SetPlace(node.GetWorldMatrix(), alpha);
    painter.PushClip(node.GetRect());
  }
  if (isSeen && node.graphic && node.graphic->IsActiveAndEnabled()) {
    painter.SetPlace(node.GetWorldMatrix(), alpha);
    node.graphic->Draw(painter);
  }
  for (const auto& child : node.children) VisitNode(*child, alpha, takesPointer, isSeen);
  if (masked) painter.PopClip();
}

template <class Take>
bool Stage::VisitHits(Vec2 world, Take take) const {
  for (auto layer = drawnLayers.rbegin(); layer != drawnLayers.rend(); ++layer) {
    if (layer->takesPointer && !layer->node->IsDestroyed() && VisitHits(*layer->node, world, take)) return true;
  }
  return false;
}

template <class Take>
bool Stage::VisitHits(Node& node, Vec2 world, Take& take) {
  if (!node.activeInHierarchy || node.IsDestroyed()) return false;
  if (node.canvas && !node.canvas->IsEnabled()) return false;
  if (node.group && node.group->IsEnabled() && !node.group->BlocksRaycasts) return false;
  if (node.mask && node.mask->IsEnabled() && !node.GetRect().Contains(node.ToLocal(world))) return false;
  for (auto child = node.children.rbegin(); child != node.children.rend(); ++child) {
    // It has a layer of its own.
    if ((*child)->canvas && (*child)->canvas->GetSortingOrder()) continue;
    if (VisitHits(**child, world, take)) return true;
  }
  Graphic* graphic = node.graphic;
  if (!graphic || !graphic->IsActiveAndEnabled() || !graphic->TakesPointer()) return false;
  return node.GetRect().Contains(node.ToLocal(world)) && take({&node, graphic});
}

std::vector<Stage::Hit> Stage::Raycast(Vec2 world) const {
  std::vector<Hit> hits;
  VisitHits(world, [&](const Hit& hit) {
    hits.push_back(hit);
    return false;
  });
  return hits;
}

Stage::Hit Stage::RaycastFront(Vec2 world) const {
  Hit front;
  VisitHits(world, [&](const Hit& hit) {
    front = hit;
    return true;
  });
  return front;
}

}  // namespace engine
