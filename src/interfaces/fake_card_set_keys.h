#pragma once

#include <string>
#include <vector>

namespace interfaces {

// The fixed deals that developers can request for a game's matches.
class IFakeCardSetKeys {
 public:
  virtual ~IFakeCardSetKeys() = default;
  virtual std::vector<std::string> GetKeys() const = 0;
};

}  // namespace interfaces
