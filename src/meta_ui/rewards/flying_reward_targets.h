#pragma once

#include "interfaces/inventory.h"
#include "meta_ui/widgets/items.h"

namespace meta_ui {

// A display that appears only while something flies to it, and counts up when it lands.
class FlyingRewardTarget final : public engine::Component {
 public:
  static constexpr const char* Default = "default";

  void OnStartFly() { Show(); }
  void OnArrive();
  void OnOver();
  void Show();
  void Hide();
  // At once, without counting.
  void FillWithCurrentState();

  // The item that lands here, or "default" for those that no other target takes.
  const std::string& GetItemId() const { return itemId; }
  bool MatchesPattern(const std::string& id) const;
  engine::Node& GetTargetTransform() const;
  void Configure(engine::Attributes& attributes);

 private:
  static constexpr float HideDelay = 1;
  static constexpr float FadeTime = 0.15f;

  void OnCreated() override { group = &GetNode().Add<engine::CanvasGroup>(); }

  std::string itemId;
  std::string itemIdPattern;
  engine::CanvasGroup* group = nullptr;
  engine::Tween punch, hideTween;
  engine::OptionalChild<meta_ui::ItemWidget> ItemWidget;
  base::Inject<interfaces::IInventoryService> inventoryService;
  BOOST_DESCRIBE_CLASS(FlyingRewardTarget, (), (), (), (ItemWidget))
};

// Knows where each item lands.
class FlyingRewardTargets final : public engine::Component {
 public:
  void Collect();
  // Null when no target takes the item.
  FlyingRewardTarget* GetTarget(const std::string& itemId) const;
  void HideAllTargets();
  void FillWithCurrentState();

 private:
  std::vector<FlyingRewardTarget*> rewardTargets;
  engine::Child<engine::Node> RewardTargetsContainer;
  BOOST_DESCRIBE_CLASS(FlyingRewardTargets, (), (), (), (RewardTargetsContainer))
};

}  // namespace meta_ui
