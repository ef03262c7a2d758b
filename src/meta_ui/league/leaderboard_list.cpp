#include "meta_ui/league/leaderboard_list.h"

#include <algorithm>

#include "engine/hits.h"
#include "engine/views/attributes.h"
#include "interfaces/ui_canvas_list.h"
#include "interfaces/ui_catalog.h"

namespace meta_ui {

using engine::VerticallyVisibleResult;
using interfaces::UiCanvasList;

void LeaderboardList::Configure(engine::Attributes& attributes) {
  isInFront = attributes.Flag("in-front");
}

void LeaderboardList::Clear() {
  ListScrollRect->GetContent().DestroyChildren();
  ownRow = {};
  keepsBottomRow = false;
  for (engine::Node* row : GetStickyRows()) row->SetActive(false);
}

std::vector<engine::Node*> LeaderboardList::GetStickyRows() const {
  std::vector<engine::Node*> rows;
  for (const auto* row : {&StickyRowTop, &StickyRowBottom})
    if (*row) rows.push_back(row->Get());
  return rows;
}

base::Routine LeaderboardList::ShowOwnRow() {
  co_await base::EndOfFrame();
  if (!isPlaced) ScrollToOwnRow();
  isPlaced = true;
  UpdateStickyRowVisibility();
}

void LeaderboardList::ScrollToOwnRow() {
  const float hidden = ListScrollRect->GetContent().GetSize().y - ListScrollRect->GetViewport().GetSize().y;
  if (!ownRow || hidden <= 0) return;
  const engine::Node& viewport = ListScrollRect->GetViewport();
  const float above = viewport.ToLocal(ownRow->GetPosition()).y - viewport.GetRect().Center().y;
  const float now = ListScrollRect->GetNormalizedPosition().y;
  ListScrollRect->SetNormalizedPosition({0, std::clamp(now + above / hidden, 0.0f, 1.0f)});
}

void LeaderboardList::UpdateStickyRowVisibility() {
  const auto side =
      ownRow ? engine::IsVerticallyVisible(*ownRow, ListScrollRect->GetViewport()) : VerticallyVisibleResult::Visible;
  if (StickyRowTop) StickyRowTop->SetActive(side == VerticallyVisibleResult::HiddenTop);
  if (StickyRowBottom) StickyRowBottom->SetActive(keepsBottomRow || side == VerticallyVisibleResult::HiddenBottom);
}

void LeaderboardRow::OnFirstFrame() {
  if (auto* button = GetNode().Get<engine::Button>()) button->Clicked.Subscribe(*this, [this] { OpenProfile(); });
}

void LeaderboardRow::OpenProfile() const {
  const bool isInFront = GetNode().GetInParents<LeaderboardList>()->IsInFront();
  interfaces::PlayerProfilePopupUiData profile;
  profile.Uid = userId;
  profile.OpenInViewMode = isInFront;
  uiSystem->Open(uiCatalog->PlayerProfilePopup, isInFront ? UiCanvasList::ForegroundPopups : UiCanvasList::Popups,
                 std::move(profile));
}

}  // namespace meta_ui
