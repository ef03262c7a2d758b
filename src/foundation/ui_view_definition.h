#pragma once

#include <string>
#include <vector>

namespace foundation {

// Modal: one instance, reused by every open. Stacked: a new instance for each open, destroyed when it closes.
enum class UiType { Modal, Stacked };
// Opaque: covers everything behind it.
enum class FillType { Transparent, Opaque };
// WhenNotOnTop: hidden while another view of its layer that isn't closing is in front of it.
enum class HideType { Normal, WhenNotOnTop };

// Names a view for the UI system. Two definitions are two views, even if their fields are equal.
class UiViewDefinition {
 public:
  explicit UiViewDefinition(const std::string& uiViewName) : AssetReference(uiViewName), UiViewName(uiViewName) {}
  UiViewDefinition(const UiViewDefinition&) = delete;
  UiViewDefinition& operator=(const UiViewDefinition&) = delete;

  std::string ToString() const { return UiViewName + " " + AssetReference; }

  // The view's file in assets/views, without its extension; by default the view's name. Empty: nothing to load.
  std::string AssetReference;
  foundation::UiType UiType = UiType::Modal;
  foundation::FillType FillType = FillType::Transparent;
  foundation::HideType HideType = HideType::Normal;
  // A free tag for the automation.
  std::string TestContext;
  std::string UiViewName;
};

using UiViewList = std::vector<const UiViewDefinition*>;

// Names a layer of views. The lower its ordinal, the nearer it is to the player.
class UiCanvasLayerDefinition {
 public:
  UiCanvasLayerDefinition(std::string name, int ordinal);
  UiCanvasLayerDefinition(const UiCanvasLayerDefinition&) = delete;
  UiCanvasLayerDefinition& operator=(const UiCanvasLayerDefinition&) = delete;

  std::string Name;
  int Ordinal;
};

using UiLayerList = std::vector<const UiCanvasLayerDefinition*>;

}  // namespace foundation
