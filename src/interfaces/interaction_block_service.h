#pragma once

#include "base/log.h"

namespace interfaces {

// Blocks the player's input while blocking work runs. Callers are counted: the view closes when the last one hides it.
class IInteractionBlockService {
 public:
  virtual ~IInteractionBlockService() = default;
  virtual void ShowBlocker() = 0;
  virtual void HideBlocker() = 0;
  // For all callers at once.
  virtual void Reset() = 0;
};

// Blocks for as long as it lives, however the work ends.
class InteractionBlock {
 public:
  explicit InteractionBlock(IInteractionBlockService& blockService) : service(blockService) { service.ShowBlocker(); }
  InteractionBlock(const InteractionBlock&) = delete;
  InteractionBlock& operator=(const InteractionBlock&) = delete;
  // Whoever hears that the view closes may throw.
  ~InteractionBlock() {
    base::RunLogged([this] { service.HideBlocker(); });
  }

 private:
  IInteractionBlockService& service;
};

}  // namespace interfaces
