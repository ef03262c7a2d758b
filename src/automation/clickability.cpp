#include "automation/clickability.h"

#include "automation/run_time_tester.h"

namespace automation {
namespace {

// The rough distance between two grid points.
constexpr float GridStep = 0.1f * engine::Stage::UnitsPerWorldUnit;

std::string WhyNot(const ClickableResult& result) {
  if (result.Obscurer) return fmt::format("' is obscured by '{}'", GetObjectPath(*result.Obscurer));
  if (result.ButtonIsNull) return "' is not clickable: Button is null";
  if (!result.ButtonEnabled) return "' is not clickable: Button is not enabled";
  if (!result.ButtonInteractive) return "' is not clickable: Button is not interactable";
  if (!result.ButtonObjectActiveInHierarchy) {
    return "' is not clickable: Button or button parent is not active in hierarchy";
  }
  if (result.SizeIssue) return "' is not clickable: Button is too small / touchSize value is too big";
  return "' is not clickable";
}

// The pivot, then a grid without the edges; empty when the node is too small for one.
std::vector<engine::Vec2> PlacesToTry(engine::Vec2 pivot, const std::array<engine::Vec2, 4>& corners) {
  const engine::Vec2 size{corners[2].x - corners[0].x, corners[1].y - corners[0].y};
  const int columns = static_cast<int>(size.x / GridStep);
  const int rows = static_cast<int>(size.y / GridStep);
  if (columns < 2 || rows < 2) return {};
  std::vector<engine::Vec2> places{pivot};
  for (int column = 1; column < columns; ++column) {
    for (int row = 1; row < rows; ++row) {
      places.push_back(corners[0] + engine::Vec2{size.x * static_cast<float>(column) / static_cast<float>(columns),
                                                 size.y * static_cast<float>(row) / static_cast<float>(rows)});
    }
  }
  return places;
}

bool LiesBehind(const engine::Node& node, engine::Vec2 place) {
  const auto hits = node.GetStage().Raycast(place);
  return std::ranges::any_of(hits, [&](const auto& hit) { return hit.node->IsBelow(node); });
}

// Whether the obscurer hides the whole element, as a popup does. Then no other point of the grid needs to be tried.
bool CoversAll(const engine::Node& obscurer, const std::array<engine::Vec2, 4>& corners) {
  const auto containsAll = [&](const engine::Node& node) {
    return std::ranges::all_of(corners,
                               [&](engine::Vec2 corner) { return node.GetRect().Contains(node.ToLocal(corner)); });
  };
  for (const engine::Node* node = &obscurer; node; node = node->GetParent()) {
    if ((node == &obscurer || node->Get<engine::Mask>()) && !containsAll(*node)) return false;
  }
  return true;
}

}  // namespace

ClickableResult CheckIsButtonClickable(const engine::Button* button) {
  if (!button || button->IsDestroyed()) return {.ButtonIsNull = true};
  const engine::Node& node = button->GetNode();
  const ClickableResult state{.ButtonInteractive = button->IsInteractable() && node.AllowsInteraction(),
                              .ButtonEnabled = button->IsEnabled(),
                              .ButtonObjectActiveInHierarchy = node.IsActiveInHierarchy()};
  if (!state.ButtonInteractive || !state.ButtonEnabled || !state.ButtonObjectActiveInHierarchy) return state;
  return GetRaycastClickResult(*button);
}

ClickableResult TryPlaces(const engine::Node& node, const std::function<bool(const engine::Node& hit)>& isReached) {
  const auto corners = node.GetWorldCorners();
  const auto places = PlacesToTry(node.GetPosition(), corners);
  if (places.empty()) return {.SizeIssue = true};

  ClickableResult result;
  for (const engine::Vec2 place : places) {
    engine::Node* const hit = node.GetStage().RaycastFront(place).node;
    if (!hit) continue;
    if (isReached(*hit)) return {.IsClickable = true, .Place = place};
    if (result.Obscurer) continue;
    // Where the button takes no pointer itself, as near its edges, nothing is in its way.
    if (!LiesBehind(node, place)) continue;
    result.Obscurer = hit;
    if (CoversAll(*hit, corners)) return result;
  }
  return result;
}

std::string ExplainNotClickable(const engine::Node* node, const ClickableResult& result) {
  return "Element '" + (node ? GetObjectPath(*node) : "") + WhyNot(result);
}

void HandleResultIsNotClickable(const RunTimeTester& tester, const engine::Node* node, const ClickableResult& result) {
  tester.Log(ExplainNotClickable(node, result));
  throw base::Error("Element not clickable");
}

std::string GetObjectPath(const engine::Node& node) {
  return node.GetParent() ? GetObjectPath(*node.GetParent()) + "/" + node.GetName() : node.GetName();
}

}  // namespace automation
