#pragma once

#include <vector>

#include "base/task.h"
#include "foundation/message_bus.h"
#include "shared/design/item.h"

namespace interfaces {

struct InventoryMessages {
  // What the player holds has changed.
  struct Updated : foundation::IBusMessage {};
};

// What the player holds, as the service books it.
class IInventoryService {
 public:
  virtual ~IInventoryService() = default;
  // Ends with the first answer from the service.
  virtual base::Task<> InventoryStartListen() = 0;
  virtual const std::vector<shared::Item>& Inventory() const = 0;
  // For something that the player can't afford.
  virtual void ShowOutOfCurrencyPopup(const shared::Item& missingItem) = 0;
};

}  // namespace interfaces
