#include "meta_ui/rewards/flying_rewards_screen.h"

#include <cmath>
#include <numbers>

#include "engine/motion/node_tweens.h"
#include "shell/texts/text_format.h"

namespace meta_ui {
namespace {

constexpr float SpawnRadius = 75;
constexpr float IconDelay = 0.05f;
constexpr int IconsPerSound = 3;

struct StyleInfo {
  int Icons;
  bool WithText;
  float Scale;
};

StyleInfo InfoOf(interfaces::FlyingRewardsStyle style) {
  using enum interfaces::FlyingRewardsStyle;
  switch (style) {
    case SingleWithoutText:
      return {1, false, 1};
    case SingleWithText:
      return {1, true, 1};
    case MultipleFew:
      return {5, false, 1};
    case MultiplePlenty:
      return {11, false, 1};
    case SingleBigWithoutText:
      return {1, false, 2};
    case SingleBigWithText:
      return {1, true, 2};
  }
  return {0, false, 1};
}

engine::Vec2 PointInCircle(base::Random& random) {
  const auto angle = static_cast<float>(random.NextDouble() * 2 * std::numbers::pi);
  const auto radius = static_cast<float>(std::sqrt(random.NextDouble()));
  return {radius * std::cos(angle), radius * std::sin(angle)};
}

}  // namespace

void FlyingRewardsItemView::Init(const shared::Item& item, bool showAmount) {
  IconImage->SetItem(item);
  AmountText->SetText("+" + shell::GetFormattedNumber(item.Amount));
  AmountText->GetNode().SetActive(showAmount);
}

void FlyingRewardsScreenPresenter::OnBeforeOpen() {
  FlyingRewardTargets->HideAllTargets();
  messageBus->Subscribe<Messages::Show>(WhileOpen(), [this](const auto& message) {
    Show(message.Item, message.StartPos, message.EndPos, message.Style, nullptr);
  });
  messageBus->Subscribe<Messages::ShowTransforms>(WhileOpen(), [this](const auto& message) {
    if (!message.StartPos || !message.EndPos) return;
    Show(message.Item, message.StartPos->GetPosition(), message.EndPos->GetPosition(), message.Style, nullptr);
  });
  messageBus->Subscribe<Messages::ShowDefaultOnTargets>(WhileOpen(),
                                                        [this](const auto& message) { ShowOnTargets(message); });
  messageBus->Subscribe<Messages::ClearTargets>(WhileOpen(), [this](const auto&) {
    FlyingRewardTargets->HideAllTargets();
    FlyingRewardTargets->FillWithCurrentState();
  });
}

// Tickets have no counter to fly to.
void FlyingRewardsScreenPresenter::ShowOnTargets(const Messages::ShowDefaultOnTargets& message) {
  if (shared::ItemConstants::IsTableTicketId(message.Item.Id)) return;
  FlyingRewardTarget* target = FlyingRewardTargets->GetTarget(message.Item.Id);
  if (!target) return;
  std::optional<engine::Vec2> start;
  if (message.StartPos) start = message.StartPos->GetPosition();
  Show(message.Item, start, target->GetTargetTransform().GetPosition(), message.Style, target);
}

void FlyingRewardsScreenPresenter::Show(const shared::Item& item, std::optional<engine::Vec2> startPos,
                                        engine::Vec2 endPos, Style style, FlyingRewardTarget* target) {
  if (item.Amount == 0) return;
  const StyleInfo info = InfoOf(style);
  const Flight flight{startPos ? Container->ToLocal(*startPos) : Container->GetRect().Center(),
                      Container->ToLocal(endPos), target};
  for (int index = 0; index < info.Icons; ++index) {
    auto& icon = *viewLoader->Build("items/FlyingReward", *Container).Get<FlyingRewardsItemView>();
    icon.Init(item, info.WithText && item.Amount > 1);
    icon.GetNode().SetScale(info.Scale);
    Fly(icon, index, flight);
  }
}

void FlyingRewardsScreenPresenter::Fly(FlyingRewardsItemView& icon, int index, const Flight& flight) {
  engine::Node& node = icon.GetNode();
  node.SetLocalPosition(flight.spawn);
  node.SetActive(false);
  const bool leads = index == 0 && flight.rewardTarget;

  engine::Sequence way{icon};
  way.AppendInterval(IconDelay * static_cast<float>(index))
      .Append([this, &node, index] {
        node.SetActive(true);
        PlaySound(audioCatalog->FlyingRewardStart, index);
      })
      .Append(engine::JumpTo(node, flight.spawn + PointInCircle(random) * SpawnRadius, 1, 1, 0.5f)
                  .SetEase(engine::Ease::OutBounce))
      .AppendInterval(0.5f)
      .Append([this, &icon, index, leads, flight] {
        if (leads) flight.rewardTarget->OnStartFly();
        if (index == 0) audioService->PlaySfx(audioCatalog->FlyingRewardFly);
        icon.TrailFx->SetActive(true);
      })
      .Append(engine::JumpTo(node, flight.target, 10, 1, 0.6f).SetEase(engine::Ease::InCubic))
      .Append([this, &icon, index, flight] { Arrive(icon, index, flight); });
}

void FlyingRewardsScreenPresenter::Arrive(FlyingRewardsItemView& icon, int index, const Flight& flight) {
  const bool leads = index == 0 && flight.rewardTarget;
  icon.ArrivalFx->SetActive(true);
  icon.TrailFx->SetActive(false);
  if (leads) flight.rewardTarget->OnArrive();
  PlaySound(audioCatalog->FlyingRewardArrive, index);
  engine::ScaleTo(icon.GetNode(), 0.2f, 0.3f).OnComplete([&icon, leads, flight] {
    if (leads) flight.rewardTarget->OnOver();
    icon.GetNode().Destroy();
  });
}

void FlyingRewardsScreenPresenter::PlaySound(const interfaces::AudioClipDefinition& clip, int index) {
  if (index % IconsPerSound == 0) audioService->PlaySfx(clip);
}

}  // namespace meta_ui
