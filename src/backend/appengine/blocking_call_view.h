#pragma once

#include <memory>
#include <string>

#include "base/container.h"
#include "foundation/ui_system.h"
#include "interfaces/interaction_block_service.h"
#include "shared/wire/backend_response.h"

namespace interfaces {
struct UiCatalog;
}

namespace backend {

// What a player sees of a call that he waits for.
class IBlockingCallView {
 public:
  virtual ~IBlockingCallView() = default;
  // Blocks the player's input until the returned object is destroyed.
  virtual std::shared_ptr<void> Block() = 0;
  // Shows nothing for the codes that callers handle themselves.
  virtual void ShowFailure(shared::RequestErrorCode errorCode, const std::string& message) = 0;
};

class BlockingCallView final : public IBlockingCallView {
 public:
  std::shared_ptr<void> Block() override;
  void ShowFailure(shared::RequestErrorCode errorCode, const std::string& message) override;

 private:
  base::Inject<interfaces::IInteractionBlockService> interactionBlockService;
  base::Inject<foundation::IUiSystem> uiSystem;
  base::Inject<interfaces::UiCatalog> uiCatalog;
};

}  // namespace backend
