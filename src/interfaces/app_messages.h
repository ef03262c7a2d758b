#pragma once

#include "foundation/message_bus.h"

namespace interfaces {

// What happens to the app as a whole.
struct AppMessages {
  struct OnApplicationFocus : foundation::IBusMessage {
    bool HasFocus = false;
  };
  struct OnApplicationPause : foundation::IBusMessage {
    bool PauseStatus = false;
  };
  struct OnApplicationQuit : foundation::IBusMessage {};
  struct PhoneBackButtonPressed : foundation::IBusMessage {};
};

}  // namespace interfaces
