#pragma once

#include <optional>
#include <string>

#include "base/task.h"

namespace platform {

// The phone's own games account.
class IPlayGames {
 public:
  virtual ~IPlayGames() = default;
  // Asks the player on a screen of its own. Gives the code that proves his account to a server; none when he declines
  // or it fails.
  virtual base::Task<std::optional<std::string>> SignIn() = 0;
};

}  // namespace platform
