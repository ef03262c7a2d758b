#include "meta_ui/rewards/flying_reward_targets.h"

#include <algorithm>

#include "engine/motion/node_tweens.h"
#include "engine/views/attributes.h"
#include "shared/design/item_list.h"

namespace meta_ui {

using shared::ItemListExtensions;

void FlyingRewardTarget::Configure(engine::Attributes& attributes) {
  itemId = attributes.Text("item");
  itemIdPattern = attributes.Text("pattern");
}

bool FlyingRewardTarget::MatchesPattern(const std::string& id) const {
  return !itemIdPattern.empty() && id.find(itemIdPattern) != std::string::npos;
}

engine::Node& FlyingRewardTarget::GetTargetTransform() const {
  return ItemWidget ? ItemWidget->GetIconNode() : GetNode();
}

void FlyingRewardTarget::Show() {
  hideTween.Kill();
  if (!GetNode().IsActive()) group->Alpha = 0;
  GetNode().SetActive(true);
  engine::FadeTo(*group, 1, FadeTime);
}

void FlyingRewardTarget::Hide() {
  hideTween.Kill();
  GetNode().SetActive(false);
}

void FlyingRewardTarget::OnArrive() {
  // Another reward may have landed just now. Its punch would end this one at the wrong size.
  punch.Complete();
  punch = engine::PunchScale(GetTargetTransform(), {1.005f, 1.005f}, 0.3f, 20, 1);
  const shared::Item* held = ItemListExtensions::GetItem(inventoryService->Inventory(), itemId);
  if (ItemWidget && held) ItemWidget->UpdateItem(*held);
}

void FlyingRewardTarget::OnOver() {
  hideTween.Kill();
  engine::Sequence wait{*this};
  wait.AppendInterval(HideDelay).Append(engine::FadeTo(*group, 0, FadeTime)).Append([this] { Hide(); });
  hideTween = wait;
}

void FlyingRewardTarget::FillWithCurrentState() {
  if (ItemWidget) ItemWidget->SetItem({itemId, ItemListExtensions::GetAmount(inventoryService->Inventory(), itemId)});
}

void FlyingRewardTargets::Collect() {
  rewardTargets = RewardTargetsContainer->GetAllInChildren<FlyingRewardTarget>(true);
  HideAllTargets();
}

FlyingRewardTarget* FlyingRewardTargets::GetTarget(const std::string& itemId) const {
  const auto find = [&](auto fits) -> FlyingRewardTarget* {
    const auto found = std::find_if(rewardTargets.begin(), rewardTargets.end(), fits);
    return found == rewardTargets.end() ? nullptr : *found;
  };
  if (auto* exact = find([&](auto* target) { return target->GetItemId() == itemId; })) return exact;
  if (auto* similar = find([&](auto* target) { return target->MatchesPattern(itemId); })) return similar;
  return find([](auto* target) { return target->GetItemId() == FlyingRewardTarget::Default; });
}

void FlyingRewardTargets::HideAllTargets() {
  for (FlyingRewardTarget* target : rewardTargets) target->Hide();
}

void FlyingRewardTargets::FillWithCurrentState() {
  for (FlyingRewardTarget* target : rewardTargets) target->FillWithCurrentState();
}

}  // namespace meta_ui
