#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/nodes/geometry.h"
#include "engine/nodes/handle.h"
#include "engine/nodes/node.h"
#include "foundation/message_bus.h"
#include "shared/design/item.h"

namespace interfaces {

// How many icons fly, how large, and whether the amount is shown beside them.
enum class FlyingRewardsStyle {
  SingleWithoutText,
  SingleWithText,
  MultipleFew,
  MultiplePlenty,
  SingleBigWithoutText,
  SingleBigWithText
};

struct FlyingRewardsStyleHelper {
  // Many chips are many icons; a pack of stickers is one large one.
  static FlyingRewardsStyle GetStyleForItem(const shared::Item& item) {
    if (shared::ItemConstants::IsStickerPackId(item.Id)) return FlyingRewardsStyle::SingleBigWithoutText;
    const bool isLarge = item.Id == shared::ItemConstants::SC && item.Amount > 1000;
    return isLarge ? FlyingRewardsStyle::MultiplePlenty : FlyingRewardsStyle::MultipleFew;
  }
};

// Requests for a flight. Positions are in canvas units of the stage.
struct FlyingRewardsMessages {
  struct Show : foundation::IBusMessage {
    shared::Item Item;
    // None: from the middle of the screen.
    std::optional<engine::Vec2> StartPos;
    engine::Vec2 EndPos;
    FlyingRewardsStyle Style = FlyingRewardsStyle::SingleWithoutText;
  };
  struct ShowTransforms : foundation::IBusMessage {
    shared::Item Item;
    engine::Handle<engine::Node> StartPos;
    engine::Handle<engine::Node> EndPos;
    FlyingRewardsStyle Style = FlyingRewardsStyle::SingleWithoutText;
  };
  // To the place that the screen has for such items.
  struct ShowDefaultOnTargets : foundation::IBusMessage {
    shared::Item Item;
    engine::Handle<engine::Node> StartPos;
    FlyingRewardsStyle Style = FlyingRewardsStyle::SingleWithoutText;
  };
  // Sets the screen's own displays to what the player holds now. Publish it before a credit, so that they count up to
  // the new amount.
  struct ClearTargets : foundation::IBusMessage {};
};

struct FlyingRewardsConstants {
  // Seconds from the start of a flight until its first icon lands.
  static constexpr float Duration = 1.6f;
};

// Connects a reward on the screen with the display whose amount grows later, when the service has booked it.
class IFlyingRewardsService {
 public:
  virtual ~IFlyingRewardsService() = default;
  virtual const std::vector<shared::Item>& DefaultItems() const = 0;
  // The last one for an item id counts.
  virtual void QueueFeedback(const std::vector<shared::Item>& items, std::optional<engine::Vec2> startPos,
                             FlyingRewardsStyle style) = 0;
  virtual void QueueFeedback(const shared::Item& item, std::optional<engine::Vec2> startPos,
                             FlyingRewardsStyle style) = 0;
  virtual void QueueFeedbackAtTransform(const std::vector<shared::Item>& items, const engine::Node& start,
                                        FlyingRewardsStyle style) = 0;
  virtual void QueueFeedbackAtTransform(const shared::Item& item, const engine::Node& start,
                                        FlyingRewardsStyle style) = 0;
  virtual void ClearQueue() = 0;
  // True when something now flies to the place; the display then waits for it before it counts.
  virtual bool ResolveFeedback(const std::string& itemId, engine::Vec2 endPos, int delta) = 0;
  virtual bool ResolveFeedbackTransform(const std::string& itemId, const engine::Node& end, int delta) = 0;
};

}  // namespace interfaces
