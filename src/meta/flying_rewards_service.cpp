#include "meta/flying_rewards_service.h"

namespace meta {

using engine::Vec2;
using interfaces::FlyingRewardsStyle;

void FlyingRewardsService::QueueFeedback(const std::vector<shared::Item>& items, std::optional<Vec2> startPos,
                                         FlyingRewardsStyle style) {
  for (const shared::Item& item : items) QueueFeedback(item, startPos, style);
}

void FlyingRewardsService::QueueFeedback(const shared::Item& item, std::optional<Vec2> startPos,
                                         FlyingRewardsStyle style) {
  queuedFeedbacks[item.Id] = {item, startPos, style};
}

void FlyingRewardsService::QueueFeedbackAtTransform(const std::vector<shared::Item>& items, const engine::Node& start,
                                                    FlyingRewardsStyle style) {
  QueueFeedback(items, start.GetPosition(), style);
}

void FlyingRewardsService::QueueFeedbackAtTransform(const shared::Item& item, const engine::Node& start,
                                                    FlyingRewardsStyle style) {
  QueueFeedback(item, start.GetPosition(), style);
}

// Nothing flies to a count that doesn't grow.
bool FlyingRewardsService::ResolveFeedback(const std::string& itemId, Vec2 endPos, int delta) {
  const auto queued = queuedFeedbacks.find(itemId);
  if (queued == queuedFeedbacks.end() || delta <= 0) return false;
  QueuedFeedback feedback = std::move(queued->second);
  queuedFeedbacks.erase(queued);
  if (feedback.Item.Amount == 0) feedback.Item.Amount = delta;
  messageBus->Publish(
      interfaces::FlyingRewardsMessages::Show{{}, feedback.Item, feedback.StartPos, endPos, feedback.Style});
  return true;
}

bool FlyingRewardsService::ResolveFeedbackTransform(const std::string& itemId, const engine::Node& end, int delta) {
  return ResolveFeedback(itemId, end.GetPosition(), delta);
}

}  // namespace meta
