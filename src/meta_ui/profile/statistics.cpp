#include "meta_ui/profile/statistics.h"

#include <algorithm>
#include <cmath>

namespace meta_ui {
namespace {

constexpr float GapBelowHeader = 8;

std::ptrdiff_t CountRows(const engine::Node& list) {
  return std::count_if(list.GetChildren().begin(), list.GetChildren().end(),
                       [](const auto& row) { return !row->IsDestroyed(); });
}

// Without a header, the list takes its place.
void PlaceBelow(engine::Node& header, engine::Node& list, bool hasHeader) {
  header.SetActive(hasHeader);
  list.Stretch({.top = hasHeader ? header.GetSize().y + GapBelowHeader : 0});
}

}  // namespace

void PlayerProfilePopupStatItemView::Init(const std::string& name, const std::string& value,
                                          const std::string& compareValue) {
  StatNameText->SetText(name);
  StatCountText->SetText(value);
  if (CompareStatCountText) CompareStatCountText->SetText(compareValue);
}

float PlayerProfilePopupStats::GetPercentageValue(float value, float whole) {
  const double share = static_cast<double>(value) / static_cast<double>(whole);
  // Halves go to the even number, as in the default rounding mode.
  return !std::isfinite(share) ? 0 : static_cast<float>(std::nearbyint(share * 100 * 100) / 100);
}

void PlayerProfilePopupStats::ClearStats(bool isOwnProfile, const std::string& playerName) {
  HighlightedStatList->DestroyChildren();
  FullStatList->GetContent().DestroyChildren();
  PlaceBelow(*HighlightedStatCompareHeader, *HighlightedStatList, !isOwnProfile);
  PlaceBelow(*FullStatCompareHeader, FullStatList->GetNode(), !isOwnProfile);
  for (engine::Text* name : ComparedNameText) name->SetText(playerName);
}

void PlayerProfilePopupStats::AddHighlightStat(bool isOwnProfile, const std::string& name, const std::string& value,
                                               const std::string& compareValue) {
  const bool isFirst = CountRows(*HighlightedStatList) == 0;
  AddStat(*HighlightedStatList, isOwnProfile ? "profile/Highlight" : "profile/HighlightCompared", name, value,
          compareValue)
      .ShowDivider(!isFirst);
}

void PlayerProfilePopupStats::AddFullStatStat(bool isOwnProfile, const std::string& name, const std::string& value,
                                              const std::string& compareValue) {
  engine::Node& list = FullStatList->GetContent();
  const bool isShaded = CountRows(list) % 2 == 0;
  AddStat(list, isOwnProfile ? "profile/Stat" : "profile/StatCompared", name, value, compareValue)
      .ShowDivider(isShaded);
}

PlayerProfilePopupStatItemView& PlayerProfilePopupStats::AddStat(engine::Node& list, const std::string& view,
                                                                 const std::string& name, const std::string& value,
                                                                 const std::string& compareValue) {
  auto& item = *viewLoader->Build(view, list).Get<PlayerProfilePopupStatItemView>();
  item.Init(name, value, compareValue);
  return item;
}

}  // namespace meta_ui
