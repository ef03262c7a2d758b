#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/container.h"
#include "base/record.h"
#include "engine/nodes/node.h"
#include "engine/views/attributes.h"
#include "engine/views/parts.h"
#include "engine/views/xml_file.h"

namespace engine {

// The kinds of elements and presenters that view files may name. Each library adds its own in one function.
class WidgetRegistry {
 public:
  // T is a component. View files name it by its class, unless `name` says otherwise. If it has Configure(Attributes&),
  // that is called before its children are built. The parts that it lists in BOOST_DESCRIBE_CLASS are found afterwards.
  template <class T>
  void Add(std::string name = base::BareName(typeid(T))) {
    Kind& kind = kinds[std::move(name)];
    kind.make = &PartBinder::Make<T>;
    kind.find = [](Node& node) -> Component* { return node.Get<T>(); };
    if constexpr (requires(T& widget, Attributes& attributes) { widget.Configure(attributes); })
      kind.configure = [](Component& component, Attributes& attributes) {
        static_cast<T&>(component).Configure(attributes);
      };
    if constexpr (PartBinder::MayHaveParts<T>)
      kind.bindParts = [](Component& component) { PartBinder::Bind(static_cast<T&>(component), component.GetNode()); };
  }

  // Only what differs from kind to kind. Anything else here would be compiled once for each of the hundreds of kinds.
  struct Kind {
    std::unique_ptr<Component> (*make)() = nullptr;
    Component* (*find)(Node& node) = nullptr;
    // Null where there is nothing to do.
    void (*configure)(Component& component, Attributes& attributes) = nullptr;
    void (*bindParts)(Component& component) = nullptr;
  };
  const Kind* Find(std::string_view name) const;

 private:
  std::map<std::string, Kind, std::less<>> kinds;
};

// Adds the widgets of this library.
void AddEngineWidgets(WidgetRegistry& registry);

// Builds nodes from the files in the view folder.
//   <View presenter="Name" box="...">      the root of a file
//   <Use view="kit/Popup" title="...">     another file in this place; its own {title} is replaced by the attribute.
//                                          A child with the id of a node in there changes that node, others are added
//                                          to the node "Content", or to the root where there is none
//   <Node>, <Image>, <Text>, ...           any registered widget
//   <Text with="SimpleTimerTextWidget">    and further ones on the same node
// Common attributes: id, box="x y width height", anchor (left, center, right, stretch, and top, middle, bottom, stretch
// or a height such as 0.65), pivot, active, alpha, scale, rotation, mask, ignore-layout. A box counts from the parent's
// upper left corner, at the size that the parent has in its view file.
class ViewLoader {
 public:
  ViewLoader(std::filesystem::path viewFolder, const WidgetRegistry& widgetRegistry);
  ~ViewLoader();

  // A game's own view, in the sub-folder of this name, replaces the common one. Views know the name as {game}.
  void SetGameFolder(std::string name) { Give("game", gameFolder = std::move(name)); }
  // `text` replaces {name} in every view that is loaded from now on.
  void Give(std::string name, std::string text) { given[std::move(name)] = std::move(text); }

  bool Exists(std::string_view view) const;
  // Errors name the view, the line and what is wrong; no nodes are left behind then.
  Node& Load(std::string_view view, Node& parent, const base::Container* container = nullptr);

 private:
  struct Context;

  const XmlFile& Read(std::string_view view);
  std::filesystem::path PathOf(std::string_view view) const;
  void Build(pugi::xml_node element, Node& parent, Vec2 drawnSize, const Context& context);
  void Fill(pugi::xml_node element, Node& node, bool isNew, Vec2 drawnSize, const Context& context);
  void BuildChildren(pugi::xml_node element, Node& node, Vec2 drawnSize, const Context& context);
  Node& Use(pugi::xml_node element, Node& parent, Vec2 drawnSize, const Context& context);
  static Vec2 DrawnSize(pugi::xml_node root, Vec2 place, const Context& context);
  static std::optional<Vec2> Place(Node& node, bool isNew, Attributes& attributes, Vec2 drawnSize);

  std::filesystem::path folder;
  std::string gameFolder;
  std::map<std::string, std::string, std::less<>> given;
  const WidgetRegistry& registry;
  std::unordered_map<std::string, std::unique_ptr<XmlFile>> files;
};

}  // namespace engine
