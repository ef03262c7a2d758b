#pragma once

#include <map>

#include "base/container.h"
#include "interfaces/flying_rewards.h"

namespace meta {

class FlyingRewardsService final : public interfaces::IFlyingRewardsService {
 public:
  const std::vector<shared::Item>& DefaultItems() const override { return defaultItems; }
  void QueueFeedback(const std::vector<shared::Item>& items, std::optional<engine::Vec2> startPos,
                     interfaces::FlyingRewardsStyle style) override;
  void QueueFeedback(const shared::Item& item, std::optional<engine::Vec2> startPos,
                     interfaces::FlyingRewardsStyle style) override;
  void QueueFeedbackAtTransform(const std::vector<shared::Item>& items, const engine::Node& start,
                                interfaces::FlyingRewardsStyle style) override;
  void QueueFeedbackAtTransform(const shared::Item& item, const engine::Node& start,
                                interfaces::FlyingRewardsStyle style) override;
  void ClearQueue() override { queuedFeedbacks.clear(); }
  bool ResolveFeedback(const std::string& itemId, engine::Vec2 endPos, int delta) override;
  bool ResolveFeedbackTransform(const std::string& itemId, const engine::Node& end, int delta) override;

 private:
  struct QueuedFeedback {
    shared::Item Item;
    std::optional<engine::Vec2> StartPos;
    interfaces::FlyingRewardsStyle Style;
  };

  const std::vector<shared::Item> defaultItems{
      {"item_sc", 0}, {"item_hc", 0}, {"item_league_point", 0}, {"item_vip", 0}, {"item_xp", 0}};
  std::map<std::string, QueuedFeedback> queuedFeedbacks;
  base::Inject<foundation::IMessageBus> messageBus;
};

}  // namespace meta
