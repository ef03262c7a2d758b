#pragma once

#include "base/container.h"
#include "foundation/message_bus.h"
#include "shell/texts/localization.h"

namespace shell {

// Tells the player that this part of the game isn't open yet.
class ComingSoon {
 public:
  void Tell() const;

 private:
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<L10N> l10n;
};

}  // namespace shell
