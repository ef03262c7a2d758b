#pragma once

#include <cstdint>

#include "foundation/message_bus.h"

namespace interfaces {

// What developers ask of a running match.
struct CheatMessages {
  struct InstantFinishTable : foundation::IBusMessage {
    std::uint8_t FinishPlace = 0;
  };
  struct AutoPlay : foundation::IBusMessage {};
  struct DisableSendMessage : foundation::IBusMessage {
    bool IsDisabled = false;
  };
  struct UseFakeMessage : foundation::IBusMessage {
    bool IsFakeMessage = false;
  };
};

}  // namespace interfaces
