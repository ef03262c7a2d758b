#pragma once

#include "engine/widgets/scroll_view.h"
#include "engine/widgets/text.h"
#include "foundation/view_loader.h"
#include "shared/design/profile.h"

namespace meta_ui {

// One figure of a player. In another player's profile, the viewer's own is shown beside it.
class PlayerProfilePopupStatItemView final : public engine::Component {
 public:
  void Init(const std::string& name, const std::string& value, const std::string& compareValue);
  // What sets the row apart from its neighbours: a line above it, or a shade behind it.
  void ShowDivider(bool isShown) { Divider->SetActive(isShown); }

 private:
  engine::Child<engine::Text> StatNameText, StatCountText;
  engine::OptionalChild<engine::Text> CompareStatCountText;
  engine::Child<engine::Node> Divider;
  BOOST_DESCRIBE_CLASS(PlayerProfilePopupStatItemView, (), (), (),
                       (StatNameText, StatCountText, CompareStatCountText, Divider))
};

// The figures of a player, in a short list and a full one. The game decides which there are.
class PlayerProfilePopupStats : public engine::Component {
 public:
  virtual void FillStats(bool isOwnProfile, const shared::PublicProfile& publicProfile,
                         const shared::PublicProfile& myPublicProfile) = 0;

 protected:
  // With two decimals; a share of nothing is 0.
  static float GetPercentageValue(float value, float whole);

  // Empties both lists. Another player's name is shown above his figures.
  void ClearStats(bool isOwnProfile, const std::string& playerName);
  void AddHighlightStat(bool isOwnProfile, const std::string& name, const std::string& value,
                        const std::string& compareValue);
  void AddFullStatStat(bool isOwnProfile, const std::string& name, const std::string& value,
                       const std::string& compareValue);

 private:
  PlayerProfilePopupStatItemView& AddStat(engine::Node& list, const std::string& view, const std::string& name,
                                          const std::string& value, const std::string& compareValue);

  engine::Child<engine::Node> HighlightedStatList, HighlightedStatCompareHeader, FullStatCompareHeader;
  engine::Child<engine::ScrollView> FullStatList;
  engine::Children<engine::Text> ComparedNameText;
  base::Inject<foundation::IViewLoader> viewLoader;
  BOOST_DESCRIBE_CLASS(PlayerProfilePopupStats, (), (), (),
                       (HighlightedStatList, HighlightedStatCompareHeader, FullStatCompareHeader, FullStatList,
                        ComparedNameText))
};

}  // namespace meta_ui
