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
  // Keeps his hands off until the result is gone.
  virtual std::shared_ptr<void> Block() = 0;
  // Nothing for the codes that the caller handles himself.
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
