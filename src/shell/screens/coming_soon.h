#pragma once

#include "base/container.h"
#include "foundation/message_bus.h"
#include "shell/texts/localization.h"

namespace shell {

// Tells a player who knocks at a place that is not open yet to come back.
class ComingSoon {
 public:
  void Tell() const;

 private:
  base::Inject<foundation::IMessageBus> messageBus;
  base::Inject<L10N> l10n;
};

}  // namespace shell
