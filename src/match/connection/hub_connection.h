#pragma once

#include <string>
#include <vector>

#include "base/json.h"
#include "base/task.h"

namespace match {

// The sending side of an open connection to a match.
class IHubConnection {
 public:
  virtual ~IHubConnection() = default;
  // Ends when the service has taken the call; fails when it refused it or the connection was lost before.
  virtual base::Task<> Send(std::string method, std::vector<base::FreeValue> arguments) = 0;
  // Says goodbye after all that was sent, and ends when the connection is closed.
  virtual base::Task<> Close() = 0;
};

}  // namespace match
