#pragma once

#include <string>

#include "foundation/message_bus.h"

namespace interfaces {

// Short notices that float in and leave by themselves.
struct BlimpMessages {
  struct Show : foundation::IBusMessage {
    enum class Position { Center, Top };
    // In the player's language.
    std::string Text;
    Position TextPosition = Position::Center;
  };
};

}  // namespace interfaces
