#pragma once

#include "engine/views/parts.h"
#include "engine/widgets/button.h"
#include "engine/widgets/scroll_view.h"
#include "foundation/ui_system.h"
#include "foundation/view_loader.h"
#include "interfaces/player_profile.h"

namespace interfaces {
struct UiCatalog;
}

namespace meta_ui {

// A list of players by rank. When the player's own row is scrolled out of view, a copy of it sticks to the edge.
class LeaderboardList : public engine::Component {
 public:
  LeaderboardList() { UpdateEveryFrame(); }
  void Clear();
  // in-front="true" if the list itself is in front of popups.
  void Configure(engine::Attributes& attributes);
  bool IsInFront() const { return isInFront; }

 protected:
  engine::Node& AddRow(const std::string& view) { return viewLoader->Build(view, ListScrollRect->GetContent()); }
  void SetOwnRow(engine::Node& row) { ownRow = row; }
  // Scrolls to the player's own row when the rows are laid out. Later boards leave the list where the player has it.
  base::Routine ShowOwnRow();
  // The copies of the player's own row; a view can do without them.
  std::vector<engine::Node*> GetStickyRows() const;
  // For a player who has no row in the list.
  void KeepBottomRow() { keepsBottomRow = true; }

 private:
  // Scrolling moves the player's own row, and so does resizing the window.
  void OnLateUpdate() override {
    if (isPlaced) UpdateStickyRowVisibility();
  }
  void OnDisabled() override { isPlaced = false; }
  void ScrollToOwnRow();
  void UpdateStickyRowVisibility();

  engine::Handle<engine::Node> ownRow;
  bool isPlaced = false;
  bool keepsBottomRow = false;
  bool isInFront = false;
  engine::Child<engine::ScrollView> ListScrollRect;
  engine::OptionalChild<engine::Node> StickyRowTop, StickyRowBottom;
  base::Inject<foundation::IViewLoader> viewLoader;
  BOOST_DESCRIBE_CLASS(LeaderboardList, (), (), (), (ListScrollRect, StickyRowTop, StickyRowBottom))
};

// A row that shows a player; a press opens his profile.
class LeaderboardRow : public engine::Component {
 protected:
  std::string userId;

 private:
  void OnFirstFrame() override;
  void OpenProfile() const;

  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
  BOOST_DESCRIBE_CLASS(LeaderboardRow, (), (), (), ())
};

}  // namespace meta_ui
