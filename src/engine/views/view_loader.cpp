#include "engine/views/view_loader.h"

#include <algorithm>
#include <charconv>
#include <fmt/format.h>
#include <sstream>

#include "engine/motion/animator.h"
#include "engine/nodes/canvas.h"
#include "engine/nodes/layout.h"
#include "engine/stage.h"
#include "engine/widgets/button.h"
#include "engine/widgets/dropdown.h"
#include "engine/widgets/image.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/layer_composition.h"
#include "engine/widgets/rotate.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/text.h"
#include "engine/widgets/toggle.h"

namespace engine {

// What is known while a view is built: its file, and what the view that uses it gave for its {names}.
struct ViewLoader::Context {
  const XmlFile& file;
  const base::Container* container;
  std::map<std::string, std::string, std::less<>> given;
  // From this, DrawnSizeOf() finds a node's size as the files have it. The boxes of child elements refer to that size,
  // but a node that stretches may have another one by now.
  struct Placement {
    Vec2 size;
    // How much of the parent's size is added to `size`: 1 where the node stretches, otherwise 0.
    Vec2 span;
  };
  std::unordered_map<const Node*, Placement>* placements;
  int depth = 0;

  void Remember(const Node& node) const {
    (*placements)[&node] = {node.GetSizeDelta(), node.GetAnchorMax() - node.GetAnchorMin()};
  }
  Vec2 DrawnSizeOf(const Node& node) const {
    const auto& [size, span] = placements->at(&node);
    return span == Vec2{} ? size : size + span * DrawnSizeOf(*node.GetParent());
  }

  [[noreturn]] void Fail(pugi::xml_node element, std::string_view problem) const { file.Fail(element, problem); }

  // "{name}" is replaced by what was given for it; "{name|text}" falls back to the text.
  std::string Fill(std::string_view value) const {
    std::string text;
    while (!value.empty()) {
      const std::size_t open = value.find('{');
      const std::size_t close = value.find('}', open);
      text += value.substr(0, open);
      if (open == std::string_view::npos || close == std::string_view::npos) break;
      const std::string_view name = value.substr(open + 1, close - open - 1);
      const std::size_t bar = name.find('|');
      const auto found = given.find(name.substr(0, bar));
      if (found != given.end()) {
        text += found->second;
      } else if (bar != std::string_view::npos) {
        text += name.substr(bar + 1);
      }
      value.remove_prefix(close + 1);
    }
    return text;
  }

  // An attribute that consists of one unset name is left out, as if it were not there.
  Attributes Read(pugi::xml_node element) const {
    Attributes attributes;
    for (const pugi::xml_attribute& attribute : element.attributes()) {
      const std::string_view value = attribute.value();
      std::string text = Fill(value);
      if (text.empty() && value.starts_with('{') && value.find('|') == std::string_view::npos) continue;
      attributes.Set(attribute.name(), std::move(text));
    }
    return attributes;
  }
};

const WidgetRegistry::Kind* WidgetRegistry::Find(std::string_view name) const {
  const auto found = kinds.find(name);
  return found == kinds.end() ? nullptr : &found->second;
}

ViewLoader::ViewLoader(std::filesystem::path viewFolder, const WidgetRegistry& widgetRegistry)
    : folder(std::move(viewFolder)), registry(widgetRegistry) {}

ViewLoader::~ViewLoader() = default;

std::filesystem::path ViewLoader::PathOf(std::string_view view) const {
  const std::string name = std::string{view} + ".xml";
  if (!gameFolder.empty() && std::filesystem::exists(folder / gameFolder / name)) return folder / gameFolder / name;
  return folder / name;
}

bool ViewLoader::Exists(std::string_view view) const {
  return std::filesystem::exists(PathOf(view));
}

const XmlFile& ViewLoader::Read(std::string_view view) {
  auto& file = files[std::string{view}];
  if (!file) file = std::make_unique<XmlFile>(fmt::format("View {}", view), PathOf(view));
  return *file;
}

Node& ViewLoader::Load(std::string_view view, Node& parent, const base::Container* container) {
  std::unordered_map<const Node*, Context::Placement> placements;
  const Context context{Read(view), container, given, &placements};
  const pugi::xml_node root = context.file.GetRoot();
  placements[&parent] = {DrawnSize(root, Stage::Reference, context), {}};
  Node& node = parent.AddChild(std::string{view.substr(view.rfind('/') + 1)});
  // No component is enabled before all parts are there.
  node.SetActive(false);
  try {
    Fill(root, node, true, context.DrawnSizeOf(parent), context);
    node.SetActive(context.Read(root).Flag("active", true));
  } catch (...) {
    node.Destroy();
    throw;
  }
  return node;
}

void ViewLoader::Build(pugi::xml_node element, Node& parent, Vec2 drawnSize, const Context& context) {
  if (std::string_view{element.name()} == "Use") {
    Use(element, parent, drawnSize, context);
    return;
  }
  Fill(element, parent.AddChild(element.name()), true, drawnSize, context);
}

// Gives a node what the element says: its place, its widget, its children.
void ViewLoader::Fill(pugi::xml_node element, Node& node, bool isNew, Vec2 drawnSize, const Context& context) {
  Attributes attributes = context.Read(element);
  const std::string_view name = element.name();
  std::istringstream kindNames{
      (name == "View" ? attributes.Text("presenter") : std::string{name == "Node" ? "" : name}) + " " +
      attributes.Text("with")};
  std::vector<std::pair<const WidgetRegistry::Kind*, Component*>> made;
  try {
    const std::optional<Vec2> placed = Place(node, isNew, attributes, drawnSize);
    if (placed) context.Remember(node);
    const Vec2 size = placed ? *placed : context.DrawnSizeOf(node);
    for (std::string kindName; kindNames >> kindName;) {
      const WidgetRegistry::Kind* kind = registry.Find(kindName);
      if (!kind) throw base::Error(fmt::format("nobody registers \"{}\"", kindName));
      Component* component = isNew ? nullptr : kind->find(node);
      if (!component) component = &node.Add(context.container ? context.container->Filled(kind->make) : kind->make());
      if (kind->configure) kind->configure(*component, attributes);
      made.emplace_back(kind, component);
    }
    BuildChildren(element, node, size, context);
    for (const auto& [kind, component] : made)
      if (kind->bindParts) kind->bindParts(*component);
  } catch (const base::Error& error) {
    // An error from further inside already says where it is.
    if (std::string_view{error.what()}.starts_with("View ")) throw;
    context.Fail(element, error.what());
  }
  if (const auto unused = attributes.GetUnused(); !unused.empty()) {
    context.Fail(element, fmt::format("unknown attribute \"{}\"", unused.front()));
  }
}

void ViewLoader::BuildChildren(pugi::xml_node element, Node& node, Vec2 drawnSize, const Context& context) {
  for (const pugi::xml_node& child : element.children()) {
    if (child.type() == pugi::node_element) Build(child, node, drawnSize, context);
  }
}

Node& ViewLoader::Use(pugi::xml_node element, Node& parent, Vec2 drawnSize, const Context& context) {
  if (context.depth > 16) context.Fail(element, "a view uses itself");
  Attributes attributes = context.Read(element);
  const std::string view = attributes.Text("view");
  Context inner{Read(view), context.container, given, context.placements, context.depth + 1};
  for (const pugi::xml_attribute& attribute : element.attributes()) {
    inner.given[attribute.name()] = context.Fill(attribute.value());
  }

  const pugi::xml_node root = inner.file.GetRoot();
  Node& node = parent.AddChild(view.substr(view.rfind('/') + 1));
  // The box in the used file is the size that its parts were laid out for. The box of this element says where it goes.
  Fill(root, node, true, DrawnSize(root, drawnSize, inner), inner);
  if (attributes.Has("box") && Place(node, false, attributes, drawnSize)) context.Remember(node);
  if (attributes.Has("id")) node.SetName(attributes.Text("id"));
  if (attributes.Has("active")) node.SetActive(attributes.Flag("active"));

  Node* const innerContent = node.FindBelow("Content");
  Node& content = innerContent ? *innerContent : node;
  for (const pugi::xml_node& child : element.children()) {
    if (child.type() != pugi::node_element) continue;
    const std::string id = context.Fill(child.attribute("id").value());
    Node* known = id.empty() || std::string_view{child.name()} == "Use" ? nullptr : node.FindBelow(id);
    if (known) {
      Fill(child, *known, false, context.DrawnSizeOf(*known->GetParent()), context);
    } else {
      Build(child, content, context.DrawnSizeOf(content), context);
    }
  }
  return node;
}

// The size that a view was drawn for: its own box or, without one, the place where it is used.
Vec2 ViewLoader::DrawnSize(pugi::xml_node root, Vec2 place, const Context& context) {
  const auto box = context.Read(root).Numbers("box", 4);
  return box.empty() ? place : Vec2{box[2], box[3]};
}

// Sets the rectangle and returns the element's size as its file has it, or none if the node already existed and stays
// where it is.
std::optional<Vec2> ViewLoader::Place(Node& node, bool isNew, Attributes& attributes, Vec2 drawnSize) {
  if (attributes.Has("id")) node.SetName(attributes.Text("id"));
  if (attributes.Has("pivot")) node.SetPivot(attributes.GetVec2("pivot"));

  struct Span {
    float low, high;
  };
  const std::string anchor = attributes.Text("anchor");
  const std::size_t blank = anchor.find(' ');
  const std::map<std::string_view, Span> across{
      {"left", {0, 0}}, {"center", {0.5f, 0.5f}}, {"right", {1, 1}}, {"stretch", {0, 1}}, {"", {0.5f, 0.5f}}};
  const std::map<std::string_view, Span> along{
      {"bottom", {0, 0}}, {"middle", {0.5f, 0.5f}}, {"top", {1, 1}}, {"stretch", {0, 1}}, {"", {0.5f, 0.5f}}};
  const std::string_view first = std::string_view{anchor}.substr(0, blank);
  const std::string_view second =
      blank == std::string::npos ? first == "stretch" ? "stretch" : "" : std::string_view{anchor}.substr(blank + 1);
  // Instead of a word, the height may be a share of the way from the lower to the upper edge.
  float share = 0;
  std::from_chars(second.data(), second.data() + second.size(), share);
  if (!across.contains(first) || (!along.contains(second) && share <= 0))
    throw base::Error(fmt::format("anchor=\"{}\" can't be read", anchor));
  const Span x = across.at(first);
  const Span y = share > 0 ? Span{share, share} : along.at(second);

  auto box = attributes.Numbers("box", 4);
  const bool placed = !box.empty() || !anchor.empty();
  if (box.empty()) box = {0, 0, drawnSize.x, drawnSize.y};
  const Vec2 size{box[2], box[3]};
  if (placed || isNew) {
    // No box and no anchor: fills the parent.
    const Vec2 low = placed ? Vec2{x.low, y.low} : Vec2{0, 0};
    const Vec2 high = placed ? Vec2{x.high, y.high} : Vec2{1, 1};
    node.SetAnchors(low, high);
    node.SetSizeDelta(size - (high - low) * drawnSize);
    const Vec2 pivotPlace{box[0] + size.x * node.GetPivot().x, drawnSize.y - box[1] - size.y * (1 - node.GetPivot().y)};
    node.SetAnchoredPosition(pivotPlace - (low + (high - low) * node.GetPivot()) * drawnSize);
  }

  if (attributes.Has("rotation")) node.SetRotation(attributes.Number("rotation"));
  if (attributes.Has("scale")) node.SetScale(attributes.Number("scale"));
  if (attributes.Has("alpha")) node.Add<CanvasGroup>().Alpha = attributes.Number("alpha");
  if (attributes.Has("active")) node.SetActive(attributes.Flag("active"));
  if (attributes.Flag("mask")) node.Add<Mask>();
  if (attributes.Flag("ignore-layout")) node.Add<LayoutElement>().Ignore = true;
  return placed || isNew ? std::optional{size} : std::nullopt;
}

void AddEngineWidgets(WidgetRegistry& registry) {
  registry.Add<Image>();
  registry.Add<Text>();
  registry.Add<PointerArea>();
  registry.Add<Button>();
  registry.Add<Canvas>();
  registry.Add<CanvasGroup>();
  registry.Add<Animator>();
  registry.Add<ClipPlayer>();
  registry.Add<LayoutGroup>("Layout");
  registry.Add<LayoutElement>();
  registry.Add<SizeLimit>();
  registry.Add<TextFitter>();
  registry.Add<ScrollView>();
  registry.Add<PagedScroll>();
  registry.Add<Toggle>();
  registry.Add<ToggleGroup>();
  registry.Add<Slider>();
  registry.Add<InputField>();
  registry.Add<Dropdown>();
  registry.Add<LayerComposition>();
  registry.Add<Rotate>();
}

}  // namespace engine
